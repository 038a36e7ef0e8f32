/*
 * Keeps the player's item counts in the user save and the effects of owned items in step with
 * them. Count changes made through AddItem and SubtractItem end in SetItemCount, which writes the
 * count, renews the effects, adjusts the seen counter, saves and notifies listeners. Definitions
 * are indexed by name from the config; effect applicators are held by item name so that they can
 * be taken back.
 */
#include "economy/items/ItemManager.h"

#include <algorithm>
#include <utility>

#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/effects/EffectManager.h"
#include "economy/items/ItemConfig.h"
#include "engine/core/Log.h"
#include "foundation/util/Lists.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"

REGISTER_FEATURE(ItemManager)

void ItemManager::ReadConfig() {
  // Cleared so that a second read drops removed items. Of two items with the same name, the later
  // one wins.
  m_itemConfigsByName.clear();
  for (const Config& item : m_config->items)
    if (item) m_itemConfigsByName[item->name] = item;
}

void ItemManager::BuildState() {
  // Items that are not owned need no filter here, since ApplyItemEffects leaves when the count is
  // 0.
  for (const Config& item : GetAvailableItemConfigs()) ApplyItemEffects(item, /*forceApply=*/false);
}

void ItemManager::ClearState() {
  RemoveAllItemEffects();
}

// --- definitions

auto ItemManager::GetItemConfigs() const -> Configs {
  return Entries::Values(m_itemConfigsByName);
}

auto ItemManager::GetItemConfig(const std::string& itemName) const -> Config {
  Config item = Entries::Find(m_itemConfigsByName, itemName);
  if (!item) Log::Warning("Cannot find item config for " + itemName + ".", this);
  return item;
}

auto ItemManager::GetAvailableItemConfigs(const std::optional<std::vector<ItemType>>& filterTypes) const
    -> Configs {
  Configs available;
  for (const auto& [name, item] : m_itemConfigsByName) {
    if (filterTypes && !Contains(*filterTypes, item->type)) continue;
    if (PrerequisiteHelper::CheckPrerequisites(item->prereqs)) available.push_back(item);
  }
  return available;
}

int ItemManager::GetItemLimit(const Config& itemConfig) const {
  return itemConfig ? itemConfig->limit : 0;
}

// Without its own value of at least 1 this falls back to the ownership limit: 0 with a limit of 5
// gives 5. If both are 0 the result is 0, which ApplyItemEffects reads as no cap.
int ItemManager::GetItemApplicationLimit(const Config& itemConfig) const {
  return itemConfig && itemConfig->applicationLimit >= 1 ? itemConfig->applicationLimit
                                                         : GetItemLimit(itemConfig);
}

// --- counts

Amounts::ByName* ItemManager::GetItems() const {
  return SavedModels::GetField(&UserModel::items);
}

int ItemManager::GetItemCount(const Config& itemConfig) const {
  const Amounts::ByName* items = itemConfig ? GetItems() : nullptr;
  return items ? Entries::Find(*items, itemConfig->name) : 0;
}

int ItemManager::GetItemRoom(const std::string& itemName) const {
  const Config item = GetItemConfig(itemName);
  // A limit of 0 means no limit, so it is replaced before the subtraction. With a limit of 10 and
  // 7 owned, 3 more fit.
  return item ? Amounts::Room(GetItemCount(item), item->limit == 0 ? Amounts::UNLIMITED : item->limit) : 0;
}

bool ItemManager::AddItem(const std::string& itemName, int count, SceneObject* dooberOrigin) {
  const Config item = GetItemConfig(itemName);
  if (!item || !GetItems()) return false;
  // With a limit of 10 and 8 owned, adding 3 is refused whole and the count stays at 8.
  if (count > GetItemRoom(itemName)) {
    Log::Error("New count exceeds item limit.", this);
    return false;
  }

  SetItemCount(item, Amounts::Sum(GetItemCount(item), count));
  if (dooberOrigin) DisplayDoobers(*item, count, *dooberOrigin);
  return true;
}

void ItemManager::SubtractItem(const std::string& itemName, int count, ValueMap analyticsContext) {
  if (count < 1) return Log::Warning("Cannot subtract item, count is not a positive integer.", this);
  const Config item = GetItemConfig(itemName);
  if (!item) return;

  // Owning 5 and subtracting 2 leaves Room(2, 5) = 3. Asking for more than is owned warns and
  // leaves 0.
  const int owned = GetItemCount(item), left = Amounts::Room(count, owned);
  if (owned < count) Log::Warning("New count is less than zero.", this);
  SetItemCount(item, left);

  analyticsContext["itemName"] = itemName;
  analyticsContext["itemCount"] = left;
  analyticsContext["delta"] = count;
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "SubtractItem";
  row.context = std::move(analyticsContext);
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

void ItemManager::SetItemCount(const Config& itemConfig, int count) {
  Amounts::ByName* items = itemConfig ? GetItems() : nullptr;
  if (!items) return;

  const std::string& name = itemConfig->name;
  count = std::max(0, count);
  // A count of 0 removes the entry, so the save lists only items that are owned.
  if (count > 0)
    (*items)[name] = count;
  else
    items->erase(name);
  // Has to follow the write, because the number of applications is read back from the saved count.
  RefreshItemEffects(name);
  // Keeps later gains visible as new. If 5 were seen and the count drops to 2, the counter drops
  // to 2, and one more item then shows as 1 unseen; left at 5, it would show none.
  if (count < GetSeenCounter(name)) SetSeenCounter(name, count);

  SessionManager::instance().SaveUser();
  // Comes last, so listeners find the count, effects and seen counter already updated.
  itemCountModifiedCallbacks(name, count);
}

// --- what the player has seen

int ItemManager::GetSeenCounter(const std::string& itemName) const {
  return UserManager::instance().GetCounter(SEEN_COUNTER_PREFIX + itemName);
}

bool ItemManager::SetSeenCounter(const std::string& itemName, int value) {
  return UserManager::instance().SetCounter(SEEN_COUNTER_PREFIX + itemName, value);
}

int ItemManager::GetUnseenCount(const Config& itemConfig) const {
  const int owned = GetItemCount(itemConfig);
  // With 5 owned and 3 seen, 2 are unseen. A null config counts as 0 owned, so the first test also
  // guards the name lookup.
  return owned < 1 ? 0 : std::min(owned, Amounts::Room(GetSeenCounter(itemConfig->name), owned));
}

void ItemManager::MarkItemAsSeen(const Config& itemConfig) {
  if (itemConfig) SetSeenCounter(itemConfig->name, GetItemCount(itemConfig));
}

// --- effects

void ItemManager::ApplyItemEffects(const Config& itemConfig, bool forceApply) {
  if (!itemConfig || itemConfig->effects.empty() || (itemConfig->forceApplyOnly && !forceApply)) return;
  const int owned = GetItemCount(itemConfig), limit = GetItemApplicationLimit(itemConfig);
  // With 7 owned and a limit of 3, the effects count three times; a limit of 0 lets all 7 count.
  const int applicationCount = limit > 0 ? std::min(owned, limit) : owned;
  if (applicationCount < 1) return;

  RemoveItemEffects(itemConfig->name);  // an item that arrived during start-up has them in force already
  // The applicators are kept because RemoveEffects needs them to undo exactly these effects.
  m_effectApplicatorsByItemName[itemConfig->name] = EffectManager::instance().ApplyEffects(
      itemConfig->effects, "Item-" + itemConfig->name, applicationCount);
}

void ItemManager::ApplyItemEffects(const std::string& itemName, bool forceApply) {
  ApplyItemEffects(GetItemConfig(itemName), forceApply);
}

void ItemManager::RemoveItemEffects(const std::string& itemName) {
  EffectManager::instance().RemoveEffects(Entries::Find(m_effectApplicatorsByItemName, itemName));
  m_effectApplicatorsByItemName.erase(itemName);
}

void ItemManager::RemoveAllItemEffects() {
  // The exchange empties the member first, so the loop runs over a map of its own that no call can
  // change underneath it.
  for (const auto& [name, applicators] : std::exchange(m_effectApplicatorsByItemName, {}))
    EffectManager::instance().RemoveEffects(applicators);
}

void ItemManager::RefreshItemEffects(const std::string& itemName) {
  // Removing cannot be left to ApplyItemEffects, which returns early when none are owned. Forced
  // effects of a forceApplyOnly item end here too, as they are not applied again.
  RemoveItemEffects(itemName);
  ApplyItemEffects(itemName, /*forceApply=*/false);
}
