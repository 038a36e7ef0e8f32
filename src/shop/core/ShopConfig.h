#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "shop/core/ShopItemConfig.h"

class ShopChannelConfig;

/// A file of items.
class ShopItemsConfig {
 public:
  /// Fills what the items leave unset, and puts its conditions before theirs. When it has conditions, it
  /// can't give the items their purchase limit or their bundle: their lists are built before those are
  /// filled.
  std::shared_ptr<ShopItemConfig> commonValues;
  ShopItemConfigs items;

  const ShopItemConfigs& GetShopItemConfigs();

  BOOST_DESCRIBE_CLASS(ShopItemsConfig, (), (commonValues, items), (), ())

 private:
  bool m_commonValuesApplied = false;
};

class ShopConfig {
 public:
  /// In the order in which the home screen shows them. One with the name of a resource sells that resource.
  std::vector<std::string> categories;
  std::vector<std::string> dialogCategories;  ///< those that a level's gem counter opens
  std::vector<std::shared_ptr<ShopChannelConfig>> channels;
  /// For each file, whether it needs all content packs.
  std::optional<OrderedMap<std::string, bool>> itemsFileNames;

  const ShopItemConfigs& GetShopItemConfigs();  ///< of all files; read at the first call

  BOOST_DESCRIBE_CLASS(ShopConfig, (), (categories, dialogCategories, channels, itemsFileNames), (), ())

 private:
  std::optional<ShopItemConfigs> m_shopItemConfigs;
};

struct ShopCarouselConfig {
  int interactionDelay = 0;         ///< real seconds for which a touch holds the next page back
  float scrollDelay = 0;            ///< real seconds that a page stays; 0 for ever
  std::string defaultShopItemName;  ///< shown when the carousel has nothing else
  std::vector<std::string> shopItemNames;

  BOOST_DESCRIBE_CLASS(ShopCarouselConfig, (),
                       (interactionDelay, scrollDelay, defaultShopItemName, shopItemNames), (), ())
};
