/*
 * Declares the league's win dialog and its options, which add a score to those of other levels.
 */
#pragma once

#include "plate/level/BaseLevelCompleteDialog.h"

struct LeagueCrossLevelCompleteOptions : LevelCompleteOptions {
  int score = 0;  ///< the league points of the level
};

// The options type goes to the base class as a parameter, so options() gives the score without a
// cast.
class LeagueCrossLevelCompleteDialog : public BaseLevelCompleteDialog<LeagueCrossLevelCompleteOptions> {
 public:
  // Stays hidden until AnimateProgress has set the label.
  Ref<SceneObject> infoContainer;
  Ref<Label> scoreLabel;
  Ref<Image> scoreIcon;

  BOOST_DESCRIBE_CLASS(LeagueCrossLevelCompleteDialog, (BaseLevelCompleteDialog),
                       (infoContainer, scoreLabel, scoreIcon), (), ())

 protected:
  Routine Populate(std::shared_ptr<Options> options) override;
  bool GetShowHomeButton() const override { return true; }
  bool GetShowNextLevelButton() const override { return true; }
  Routine AnimateProgress() override;
};
