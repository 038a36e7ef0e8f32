/*
 * Grants a number of one item through ItemManager and describes that gift for display and
 * analytics. Apply returns what was really given, which may differ from what is configured.
 * TryValidate and TryInvalidate change the owned count so that the reward does or does not fit
 * under the limit.
 */
#include "economy/items/ItemReward.h"

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(ItemReward)

Rewards ItemReward::Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) {
  if (!Require(!name.empty(), "name") || !Require(count > 0, "count")) return {};
  auto& items = ItemManager::instance();
  int total = Amounts::Product(count, applicationCount);
  // A purchase of 5 with room for 3 gives 3. With no room the total stays as it is and AddItem
  // refuses it, as it does for an unpaid reward that does not fit whole.
  if (const int room = items.GetItemRoom(name); isInAppPurchase && room > 0)
    total = std::min(total, room);  // of what was paid for, a part is better than nothing
  if (total < 1 || !items.AddItem(name, total, dooberOrigin)) return {};

  if (displayMessage) DisplayMessage();
  // A different total needs a new object: count 2 applied 3 times is reported as one reward of 6,
  // and the configured reward stays unchanged.
  if (total == count) return {shared_from_this()};
  return {std::make_shared<ItemReward>(name, total)};
}

std::shared_ptr<Sprite> ItemReward::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("ItemIcon_", name);
}

std::string ItemReward::LocalizeName() const {
  return LocalizationManager::instance().GetItemName(name);
}

auto ItemReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"item", LocalizeName()}, {"amount", LocalizeAmount(applicationCount)}};
}

std::optional<Quorvane::ResourceAnalyticsEntry> ItemReward::GetResourceAnalyticsEntry() const {
  return {{"Item", name, count, GetCurrentCount()}};
}

int ItemReward::GetLimit() const {
  return name.empty() ? 0 : ItemManager::instance().GetItemLimit(name);
}

int ItemReward::GetCurrentCount() const {
  return name.empty() ? 0 : ItemManager::instance().GetItemCount(name);
}

bool ItemReward::IsWithinLimit(int applicationCount) const {
  // Widened to 64 bits so that a large count times applicationCount does not overflow.
  return GetCurrentCount() + int64_t(count) * applicationCount <= GetLimit();
}

bool ItemReward::TryValidate() {
  if (GetLimit() < 1 || IsWithinLimit(1)) return false;
  // Lowers the count just enough for one application: with a limit of 10, a count of 3 and 9
  // owned, it becomes 7.
  ItemManager::instance().SetItemCount(name, Amounts::Room(count, GetLimit()));
  return true;
}

bool ItemReward::TryInvalidate() {
  if (GetLimit() < 1) return false;
  // At the limit no positive count fits any more. Without a limit there is nothing to fill, hence
  // the false above.
  ItemManager::instance().SetItemCount(name, GetLimit());
  return true;
}
