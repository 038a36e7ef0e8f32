#pragma once

#include <memory>

#include "ui/features/BaseFeatureBadge.h"

class GachaBoxConfig;

/// Marks the button of a box from which the player could draw.
class GachaBoxFeatureBadge : public BaseFeatureBadge {
 public:
  std::shared_ptr<GachaBoxConfig> gachaBoxConfig;  ///< set by the button

  BOOST_DESCRIBE_CLASS(GachaBoxFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
};
