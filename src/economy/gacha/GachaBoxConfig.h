#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/costs/ICost.h"
#include "economy/rewards/IReward.h"
#include "foundation/config/IPrerequisite.h"

enum class GachaBoxItemRarity { None, Common, Rare, Epic, Legendary };
BOOST_DESCRIBE_ENUM(GachaBoxItemRarity, None, Common, Rare, Epic, Legendary)

class GachaBoxItemConfig : public ICellData {
 public:
  std::string name;
  GachaBoxItemRarity rarity = GachaBoxItemRarity::None;
  int count = 0;    ///< copies in a full box
  Rewards rewards;  ///< for each copy

  std::string GetId() const override { return name; }
  bool IsCommon() const { return rarity == GachaBoxItemRarity::Common; }
  std::shared_ptr<IReward> GetDisplayedReward() const;
  std::string GetGrantedItemName() const;  ///< of its first item reward; empty without one
  std::shared_ptr<Sprite> GetRarityBackground() const;

  BOOST_DESCRIBE_CLASS(GachaBoxItemConfig, (), (name, rarity, count, rewards), (), ())
};

/// What a pull has brought, in the order in which it was first drawn.
using GachaBoxItemAmounts = OrderedMap<std::shared_ptr<GachaBoxItemConfig>, int>;

class GachaBoxConfig {
 public:
  using Item = std::shared_ptr<GachaBoxItemConfig>;

  std::string name;
  Costs costs;                 ///< of one pull
  int forceNonCommonPull = 0;  ///< after so many common draws in a row the next one is not; below 1 never
  Item completionItem;         ///< for emptying the box
  std::vector<Item> boxItems;

  Item GetBoxItemConfig(const std::string& boxItemName) const;
  Item GetBoxItemConfigByItemRewardName(const std::string& itemName) const;

  BOOST_DESCRIBE_CLASS(GachaBoxConfig, (), (name, costs, forceNonCommonPull, completionItem, boxItems), (),
                       ())
};

struct GachaBoxesAdConfig {
  Prerequisites prereqs;
  int cooldown = 0;  ///< seconds, for each box

  BOOST_DESCRIBE_CLASS(GachaBoxesAdConfig, (), (prereqs, cooldown), (), ())
};

struct GachaBoxesConfig {
  Prerequisites prereqs;
  std::vector<std::shared_ptr<GachaBoxConfig>> gachaBoxes;
  std::shared_ptr<GachaBoxesAdConfig> nonCommonPullAd;  ///< none when no video makes a pull better

  BOOST_DESCRIBE_CLASS(GachaBoxesConfig, (), (prereqs, gachaBoxes, nonCommonPullAd), (), ())
};
