#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"
#include "foundation/util/ICellData.h"

class ICost;
class IEffect;
class Sprite;

enum class ItemType { None, Simple, EventBadge, Crafted, GachaBox };
BOOST_DESCRIBE_ENUM(ItemType, None, Simple, EventBadge, Crafted, GachaBox)

class ItemConfig : public ICellData {
 public:
  std::string name;
  ItemType type = ItemType::None;
  int limit = 0;                   ///< 0 for none, but then neither the shop nor crafting offers the item
  int applicationLimit = 0;        ///< how many of them count for the effects; below 1 for all
  bool alwaysVisible = false;      ///< in the inventory, also while none is owned
  bool forceApplyOnly = false;     ///< owning it does not apply its effects
  std::string screenMechanicName;  ///< what it does in a level
  Prerequisites prereqs;           ///< for being available
  std::vector<std::shared_ptr<IEffect>> effects;
  std::shared_ptr<ICost> purchaseCost;  ///< on the item bar; none when it can't be bought there

  std::string GetId() const override { return name; }
  std::shared_ptr<Sprite> LoadIcon() const;
  std::string LocalizeName() const;
  std::string LocalizeDescription() const;

  BOOST_DESCRIBE_CLASS(ItemConfig, (),
                       (name, type, limit, applicationLimit, alwaysVisible, forceApplyOnly,
                        screenMechanicName, prereqs, effects, purchaseCost),
                       (), ())
};

struct ItemsConfig {
  std::vector<std::shared_ptr<ItemConfig>> items;

  BOOST_DESCRIBE_CLASS(ItemsConfig, (), (items), (), ())
};
