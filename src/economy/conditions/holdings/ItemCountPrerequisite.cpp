/*
 * Feeds the player's item count to the comparison base class, writes it when a value is forced,
 * and puts the item's name and the required count into the condition's text.
 */
#include "economy/conditions/holdings/ItemCountPrerequisite.h"

#include "content/texts/LocalizationManager.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Describe.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(ItemCountPrerequisite)

auto ItemCountPrerequisite::GetLocalizationReplacements() const -> Replacements {
  return {{"item", LocalizationManager::instance().GetItemName(name)},
          {"count", Quorvane::StringUtil::FormatInt(count)}};
}

std::optional<int> ItemCountPrerequisite::GetCurrentValue() const {
  return ItemManager::instance().GetItemCount(name);
}

bool ItemCountPrerequisite::SetCurrentValue(int value) {
  auto& items = ItemManager::instance();
  const auto item = items.GetItemConfig(name);
  items.SetItemCount(item, value);
  // The result says only whether the name has an item config.
  return bool(item);
}
