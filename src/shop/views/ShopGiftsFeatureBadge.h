#pragma once

#include "ui/features/BaseFeatureBadge.h"

/// Counts the gifts that can be collected in the shop right now. Nothing that costs anything calls for
/// attention.
class ShopGiftsFeatureBadge : public BaseFeatureBadge {
  BOOST_DESCRIBE_CLASS(ShopGiftsFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
};
