/*
 * Declares the blitz card for the mode menu, with its milestone panel and its lock panel. The card
 * passes the milestone rewards to its panel, which adds the player's high level itself; the lock
 * panel only supplies the lock configuration. The classes hold no progress of their own and ask
 * BlitzManager each time.
 */
#pragma once

#include "modes/common/BaseModeMenuCell.h"
#include "modes/common/MilestoneRewardCell.h"
#include "ui/features/FeatureLockPanel.h"

class BlitzLeaderboardFeatureButton;

class BlitzMilestoneRewardPanel : public MilestoneRewardsCellLayout {
 public:
  void Populate(const MilestoneRewards& milestoneRewards);  ///< as far as the current period has come

  BOOST_DESCRIBE_CLASS(BlitzMilestoneRewardPanel, (MilestoneRewardsCellLayout), (), (), ())
};

class BlitzFeatureMenuCellLockPanel : public FeatureLockPanel {
 public:
  FeatureLockHelper::Config GetFeatureLockConfig() const override;

  BOOST_DESCRIBE_CLASS(BlitzFeatureMenuCellLockPanel, (FeatureLockPanel), (), (), ())
};

/// The card of the blitz: how long the period lasts, and what the player has reached in it.
class BlitzFeatureMenuCell : public BaseModeMenuCell {
 public:
  // Either label may be unset; each is tested before it is written.
  Ref<Label> highLevelLabel, totalScoreLabel;
  Ref<Image> scoreCollectionIcon;
  // May be unset too, and the milestones are then skipped.
  Ref<BlitzMilestoneRewardPanel> milestonePanel;
  Ref<BlitzLeaderboardFeatureButton> leaderboardButton;

  void OnCreate() override;
  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  void OnInfoButtonClick();
  void OnFeatureMenuButtonClick();

  BOOST_DESCRIBE_CLASS(BlitzFeatureMenuCell, (BaseModeMenuCell),
                       (highLevelLabel, totalScoreLabel, scoreCollectionIcon, milestonePanel,
                        leaderboardButton, OnInfoButtonClick, OnFeatureMenuButtonClick),
                       (), ())

 private:
  // Also the handler of the period event, which passes no arguments.
  void PopulateMilestones();
  void RefreshLevelAndScore();
};
