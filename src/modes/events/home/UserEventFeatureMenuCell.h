#pragma once

#include "modes/common/BaseModeMenuCell.h"
#include "modes/common/MilestoneRewardCell.h"
#include "ui/features/FeatureLockPanel.h"

class Button;
class UserEventLeaderboardFeatureButton;
class UserEventScheduleConfig;

/// The milestones of the activated event, and which of them the player's run has reached.
class UserEventMilestoneRewardPanel : public MilestoneRewardsCellLayout {
 public:
  void Populate(const MilestoneRewards& milestoneRewards);

  BOOST_DESCRIBE_CLASS(UserEventMilestoneRewardPanel, (MilestoneRewardsCellLayout), (), (), ())
};

/// The card of the activated event: a countdown to it, or the way into it. The page fills it anew whenever
/// another one is activated.
class UserEventFeatureMenuCell : public BaseModeMenuCell {
 public:
  Ref<Label> highLevelLabel, totalScoreLabel;
  Ref<Image> scoreCollectionIcon;
  Ref<UserEventMilestoneRewardPanel> milestonePanel;
  Ref<UserEventLeaderboardFeatureButton> leaderboardButton;
  Ref<Image> bannerIcon;
  Ref<Button> featureButton;
  Ref<SceneObject> inactivePanel;  ///< shown while the event can't be played

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  void OnInfoButtonClick();
  void OnFeatureMenuButtonClick();

  BOOST_DESCRIBE_CLASS(UserEventFeatureMenuCell, (BaseModeMenuCell),
                       (highLevelLabel, totalScoreLabel, scoreCollectionIcon, milestonePanel,
                        leaderboardButton, bannerIcon, featureButton, inactivePanel, OnInfoButtonClick,
                        OnFeatureMenuButtonClick),
                       (), ())

 private:
  void PopulateTheme();
  void RefreshLevelAndScore();

  std::shared_ptr<UserEventScheduleConfig> m_schedule;
};

class UserEventFeatureMenuCellLockPanel : public FeatureLockPanel {
 public:
  FeatureLockHelper::Config GetFeatureLockConfig() const override;

  BOOST_DESCRIBE_CLASS(UserEventFeatureMenuCellLockPanel, (FeatureLockPanel), (), (), ())
};
