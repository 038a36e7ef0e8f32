#pragma once

#include <memory>
#include <string>

#include "economy/conditions/ConditionalConfig.h"

class ShopItemConfig;

/// An item of the shop, offered for a while.
class ShopOfferConfig : public ConditionalConfig {
 public:
  std::string name;
  std::string shopItemName;

  std::shared_ptr<ShopItemConfig> GetShopItemConfig() const;

  BOOST_DESCRIBE_CLASS(ShopOfferConfig, (ConditionalConfig), (name, shopItemName), (), ())

 protected:
  /// The item's name unless the offer has one.
  std::string LocalizeName(const std::string& ownNamePrefix) const;
};
