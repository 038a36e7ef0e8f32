#pragma once

#include "ui/tutorials/BaseTutorial.h"

class GameHelpDialog;

/// Shows the help page that is named like the tutorial.
class GameHelpTutorial : public BaseTutorial {
 public:
  bool IsInescapable() const override;

  BOOST_DESCRIBE_CLASS(GameHelpTutorial, (BaseTutorial), (), (), ())

 protected:
  Routine Initialize() override;
  virtual void OnDialogClose();

 private:
  void DisplayDialog();

  Ref<GameHelpDialog> m_dialog;
};
