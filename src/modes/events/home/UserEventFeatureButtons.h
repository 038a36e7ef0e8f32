#pragma once

#include <memory>

#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/BaseFeatureButton.h"

class GachaBoxConfig;

class UserEventLeaderboardFeatureButton : public BaseFeatureButton {
 public:
  void OnFeatureButtonClick() override;
  void OnLockButtonClick() override;

  BOOST_DESCRIBE_CLASS(UserEventLeaderboardFeatureButton, (BaseFeatureButton), (), (), ())

 private:
  bool IsUnlocked() const override;
  void DisplayComingSoonAlert() const;
  void TrackClick() const;
};

/// For an event with a gacha box. It learns of its box in a refresh, and shows from the next one on.
class UserEventGachaBoxFeatureButton : public BaseFeatureButton {
 public:
  int gachaBoxIndex = 0;  ///< among the configured boxes

  void OnActivated() override;
  void Refresh() override;
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(UserEventGachaBoxFeatureButton, (BaseFeatureButton), (gachaBoxIndex), (), ())

 private:
  bool IsVisible() const override;

  std::shared_ptr<GachaBoxConfig> m_gachaBoxConfig;
};

/// For an event with recipes.
class UserEventCraftingFeatureButton : public BaseFeatureButton {
 public:
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(UserEventCraftingFeatureButton, (BaseFeatureButton), (), (), ())

 private:
  bool IsVisible() const override;
};

/// Nothing waits behind an event's info button.
class UserEventInfoFeatureBadge : public BaseFeatureBadge {
  BOOST_DESCRIBE_CLASS(UserEventInfoFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
};
