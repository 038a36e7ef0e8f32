#pragma once

#include "ui/dialogs/BaseDialog.h"

class ExperimentDialogCellLayout;

/// Lets a tester choose the variant of each experiment, and restarts the game with them.
class ExperimentDialog : public BaseDialog {
 public:
  Ref<Label> infoText;
  Ref<ExperimentDialogCellLayout> experimentCellLayout;

  void Populate();
  void OnUpdateButtonClick() { SaveUserAndRestart(); }
  void OnResetButtonClick();

  BOOST_DESCRIBE_CLASS(ExperimentDialog, (BaseDialog),
                       (infoText, experimentCellLayout, OnUpdateButtonClick, OnResetButtonClick), (), ())

 private:
  void PopulateInfoText();
  void PopulateCells();
  void SaveUserAndRestart();
};
