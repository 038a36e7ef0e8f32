#pragma once

#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/BaseFeatureButton.h"

class MapFeatureButton : public BaseFeatureButton {
 public:
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(MapFeatureButton, (BaseFeatureButton), (), (), ())

 private:
  Routine OpenMap();

  RoutineHandle m_opening;
};

/// Beckons while the map has yet to show some of the player's way.
class MapFeatureBadge : public BaseFeatureBadge {
  BOOST_DESCRIBE_CLASS(MapFeatureBadge, (BaseFeatureBadge), (), (), ())

  Routine RefreshBadgeCount() override;
};
