#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/conditions/IPrerequisite.h"

class ShopChannelConfig;
class ShopItemConfig;
class Sprite;

/// An item of the shop as one of a channel's timed offers.
class ShopChannelItemConfig {
 public:
  std::string name;
  std::string shopItemName;
  int duration = 0;  ///< seconds from its activation
  Prerequisites prereqs;

  bool CheckPrerequisites() const;
  std::shared_ptr<ShopItemConfig> GetShopItemConfig() const;
  std::shared_ptr<ShopChannelConfig> GetShopChannelConfig() const;  ///< the one that lists this very offer
  std::shared_ptr<Sprite> LoadIcon() const;
  std::string LocalizeName() const;

  BOOST_DESCRIBE_CLASS(ShopChannelItemConfig, (), (name, shopItemName, duration, prereqs), (), ())
};

/// Offers that take turns.
class ShopChannelConfig {
 public:
  std::string name;
  Prerequisites prereqs;
  std::optional<Prerequisites> interstitialPrereqs;  ///< without a list, its offers never come unasked
  std::vector<std::shared_ptr<ShopChannelItemConfig>> items;
  /// With so many seconds left the countdown changes its look; 0 for never.
  int expectantThreshold = 0, imminentThreshold = 0;

  bool CheckPrerequisites() const;
  std::shared_ptr<ShopChannelItemConfig> GetShopChannelItemConfig(const std::string& itemName) const;

  BOOST_DESCRIBE_CLASS(ShopChannelConfig, (),
                       (name, prereqs, interstitialPrereqs, items, expectantThreshold, imminentThreshold), (),
                       ())
};
