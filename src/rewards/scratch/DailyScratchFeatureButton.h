/*
 * Declares the button that opens the scratch cards and its badge, which counts again when the
 * manager reports that a card may have become playable or stopped being so.
 */
#pragma once

#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/BaseTimerFeatureButton.h"

/// Counts down to the next card.
class DailyScratchFeatureButton : public BaseTimerFeatureButton {
 public:
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(DailyScratchFeatureButton, (BaseTimerFeatureButton), (), (), ())

 private:
  bool IsVisible() const override;
  int64_t GetTimer() const override;
};

/// 1 while today's card can be played.
class DailyScratchFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(DailyScratchFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
  // The event brings no count with it, so the badge has to ask the manager again through
  // RefreshBadgeCount.
  void OnClaimableEvent() { ForceRefreshOnNextUpdate(); }
};
