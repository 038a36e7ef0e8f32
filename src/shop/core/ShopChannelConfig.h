#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "shop/core/ShopOfferConfig.h"

class ShopChannelConfig;
class Sprite;

/// An item of the shop as one of a channel's timed offers.
class ShopChannelItemConfig : public ShopOfferConfig {
 public:
  int duration = 0;  ///< seconds from its activation

  std::shared_ptr<ShopChannelConfig> GetShopChannelConfig() const;  ///< the one that lists this very offer
  std::shared_ptr<Sprite> LoadIcon() const;
  std::string LocalizeName() const { return ShopOfferConfig::LocalizeName("ShopChannelItemName_"); }

  BOOST_DESCRIBE_CLASS(ShopChannelItemConfig, (ShopOfferConfig), (duration), (), ())
};

/// Offers that take turns.
class ShopChannelConfig : public ConditionalConfig {
 public:
  std::string name;
  std::optional<Prerequisites> interstitialPrereqs;  ///< without a list, its offers never come unasked
  std::vector<std::shared_ptr<ShopChannelItemConfig>> items;
  /// With so many seconds left the countdown changes its look; 0 for never.
  int expectantThreshold = 0, imminentThreshold = 0;

  std::shared_ptr<ShopChannelItemConfig> GetShopChannelItemConfig(const std::string& itemName) const;

  BOOST_DESCRIBE_CLASS(ShopChannelConfig, (ConditionalConfig),
                       (name, interstitialPrereqs, items, expectantThreshold, imminentThreshold), (), ())
};
