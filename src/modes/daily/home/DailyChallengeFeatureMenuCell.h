#pragma once

#include "engine/core/DateTime.h"
#include "modes/common/BaseModeMenuCell.h"
#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/FeatureLockPanel.h"

class Button;
class DailyChallengeDatePanel;

/// Today's levels in the menu of modes. It starts the next one, or offers to replay a finished day; the first
/// refresh after midnight turns it to the new day.
class DailyChallengeFeatureMenuCell : public BaseModeMenuCell {
 public:
  Ref<DailyChallengeDatePanel> datePanel;
  Ref<Label> completeText;        ///< for a finished day that can't be replayed
  Ref<Button> leaderboardButton;  ///< only says that results are posted: there is no board to open
  Ref<Button> playButton, replayButton;
  Ref<Image> replayCostIcon;
  Ref<Label> replayCostText;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  void OnInfoButtonClick();
  void OnPlayButtonClick();
  void OnReplayButtonClick();

  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(DailyChallengeFeatureMenuCell, (BaseModeMenuCell),
                       (datePanel, completeText, leaderboardButton, playButton, replayButton, replayCostIcon,
                        replayCostText, OnInfoButtonClick, OnPlayButtonClick, OnReplayButtonClick),
                       (), ())

 private:
  void RefreshPlayButton();
  void OnDayModified(DateTime date);

  DateTime m_date;  // the day that it shows
};

class DailyChallengeFeatureMenuCellLockPanel : public FeatureLockPanel {
 public:
  FeatureLockHelper::Config GetFeatureLockConfig() const override;

  BOOST_DESCRIBE_CLASS(DailyChallengeFeatureMenuCellLockPanel, (FeatureLockPanel), (), (), ())
};

/// The levels that are left today.
class DailyChallengeFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(DailyChallengeFeatureBadge, (BaseFeatureBadge), (), (), ())

 protected:
  Routine RefreshBadgeCount() override;

 private:
  void OnDayModified(DateTime) { ForceRefreshOnNextUpdate(); }
};
