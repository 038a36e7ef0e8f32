#pragma once

#include "ui/features/BaseFeatureBadge.h"

/// Counts the articles that the player has not seen.
class GameNewsFeatureBadge : public BaseFeatureBadge {
  BOOST_DESCRIBE_CLASS(GameNewsFeatureBadge, (BaseFeatureBadge), (), (), ())

 protected:
  Routine RefreshBadgeCount() override;
};
