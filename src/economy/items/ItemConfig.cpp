/*
 * Finds an item's icon, name and description from its config name alone. That name is thus also
 * part of asset and text keys, and renaming an item means renaming those as well.
 */
#include "economy/items/ItemConfig.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/costs/ICost.h"
#include "economy/effects/IEffect.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ItemConfig)
REGISTER_TYPE(ItemsConfig)

std::shared_ptr<Sprite> ItemConfig::LoadIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("ItemIcon_", name);
}

std::string ItemConfig::LocalizeName() const {
  return LocalizationManager::instance().GetItemName(name);
}

std::string ItemConfig::LocalizeDescription() const {
  return LocalizationManager::instance().GetPrefixedText("ItemDescription_", name);
}
