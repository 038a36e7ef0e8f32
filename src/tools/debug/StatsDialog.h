#pragma once

#include "ui/dialogs/BaseDialog.h"

/// Says which build is running.
class StatsDialog : public BaseDialog {
 public:
  Ref<Label> statsText;

  void Populate();

  BOOST_DESCRIBE_CLASS(StatsDialog, (BaseDialog), (statsText), (), ())
};
