#pragma once

#include "crossword/screen/BaseCrossProgressPanel.h"

/// Its score is the gems of the run.
class TimedCrossProgressPanel : public BaseCrossProgressPanel {
  BOOST_DESCRIBE_CLASS(TimedCrossProgressPanel, (BaseCrossProgressPanel), (), (), ())
};
