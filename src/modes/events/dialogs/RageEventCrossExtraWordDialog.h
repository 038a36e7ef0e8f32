#pragma once

#include "crossword/extrawords/BaseExtraWordDialog.h"

/// A class of its own for the sake of its template.
class RageEventCrossExtraWordDialog : public BaseExtraWordDialog {
  BOOST_DESCRIBE_CLASS(RageEventCrossExtraWordDialog, (BaseExtraWordDialog), (), (), ())
};
