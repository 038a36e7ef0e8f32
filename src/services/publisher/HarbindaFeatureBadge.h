#pragma once

#include "ui/features/BaseFeatureBadge.h"

/// Invites the player to sign in.
class HarbindaFeatureBadge : public BaseFeatureBadge {
  BOOST_DESCRIBE_CLASS(HarbindaFeatureBadge, (BaseFeatureBadge), (), (), ())

 protected:
  Routine RefreshBadgeCount() override;
};
