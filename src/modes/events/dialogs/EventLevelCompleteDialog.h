/*
 * Declares the end screen of a rage run and the options that feed it. The run's owner supplies the
 * figures and the callbacks, and the scene supplies the parts to fill.
 */
#pragma once

#include "plate/level/BaseLevelCompleteDialog.h"

struct EventLevelCompleteOptions : LevelCompleteOptions {
  int highestLevel = 0;
  int mechanicCollected = 0;
  std::string eventTheme;
  int nextMilestoneLevel = 0;  ///< 0 for none
  // Either may be empty; the dialog checks before calling and closes in both cases.
  std::function<void()> onHomeButtonClick, onReplayButtonClick;
};

/// Ends a rage run: how far the player got, and the ways on.
class EventLevelCompleteDialog : public BaseLevelCompleteDialog<EventLevelCompleteOptions> {
 public:
  Ref<SceneObject> backgroundContainer;  ///< gets the theme's picture
  Ref<SceneObject> infoContainer;
  // The score label shows mechanicCollected, and the level label highestLevel.
  Ref<Label> levelLabel, scoreLabel;
  Ref<Image> scoreIcon;
  Ref<SceneObject> nextRewardPanel;
  Ref<Label> nextRewardText;

  void OnHomeButtonClick() override;
  void OnReplayButton();

  BOOST_DESCRIBE_CLASS(EventLevelCompleteDialog, (BaseLevelCompleteDialog),
                       (backgroundContainer, infoContainer, levelLabel, scoreLabel, scoreIcon,
                        nextRewardPanel, nextRewardText, OnReplayButton),
                       (), ())

 private:
  Routine Populate(std::shared_ptr<Options> options) override;
  bool GetShowHomeButton() const override { return true; }
  bool GetShowNextLevelButton() const override { return true; }
  Routine AnimateProgress() override;
  void OnAdWatchRewardsApplied() override;

  // Looks up this dialog's own text for the key and puts the formatted number in its "level"
  // placeholder.
  std::string LocalizeLevel(const std::string& key, int level) const;
};
