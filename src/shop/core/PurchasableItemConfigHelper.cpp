/*
 * Keeps an item's purchase counts and times in the player save, and clears them once their sale
 * window or refill period is over. TryIncrementPurchaseCounters records a purchase, writing only
 * for the limits that the item has. ResetShopItemPurchaseCounters is the counterpart for upkeep:
 * it goes through the items and clears what has run out. No state is held here, so both sides meet
 * only through the save keys. The last two functions read sale windows out of a list of conditions
 * and don't touch the save.
 */
#include "shop/core/PurchasableItemConfigHelper.h"

#include "economy/conditions/ComplexPrerequisite.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/time/EndPrerequisite.h"
#include "economy/conditions/time/StartEndPrerequisite.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "shop/core/ShopItemConfig.h"

namespace PurchasableItemConfigHelper {
namespace {

// The key is the purchase name plus a suffix, so items with the same purchase name share their
// counts. Changing a suffix would orphan what players have already saved.
std::string GetKey(const Item& item, const char* suffix) {
  const std::string name = item.GetPurchaseItemName();
  return name.empty() ? "" : name + suffix;
}

int GetCounter(const std::string& key) {
  return key.empty() ? 0 : UserManager::instance().GetCounter(key);
}

void SetCounter(const std::string& key, int value) {
  if (!key.empty()) UserManager::instance().SetCounter(key, value);
}

int64_t GetTimer(const std::string& key) {
  return key.empty() ? 0 : UserManager::instance().GetTimer(key);
}

void SetTimer(const std::string& key, int64_t value) {
  if (!key.empty()) UserManager::instance().SetTimer(key, value);
}

// Every alternative must be a sale window: an "or" of two windows and a timer has 2 of 3 and is no
// choice. The check for empty is needed because 0 of 0 would pass.
bool IsChoiceOfWindows(const ComplexPrerequisite& complex) {
  return complex.operatorType == "or" && !complex.prereqs.empty() &&
         Entries::AllOf<StartEndPrerequisite>(complex.prereqs).size() == complex.prereqs.size();
}

}  // namespace

std::string GetPurchaseCounterKey(const Item& item) {
  return GetKey(item, "_purchase_counter");
}

std::string GetLastPurchaseTimerKey(const Item& item) {
  return GetKey(item, "_last_purchase");
}

std::string GetFirstPurchaseTimerKey(const Item& item) {
  return GetKey(item, "_first_purchased");
}

std::string GetPurchaseRefillCounterKey(const Item& item) {
  return GetKey(item, "_purchase_refill_counter");
}

// --- the purchase limit

int GetPurchaseCounter(const Item& item) {
  return GetCounter(GetPurchaseCounterKey(item));
}

void SetPurchaseCounter(const Item& item, int value) {
  SetCounter(GetPurchaseCounterKey(item), value);
}

void IncrementPurchaseCounter(const Item& item) {
  SetPurchaseCounter(item, GetPurchaseCounter(item) + 1);
}

int64_t GetLastPurchaseTimer(const Item& item) {
  return GetTimer(GetLastPurchaseTimerKey(item));
}

void SetLastPurchaseTimer(const Item& item, int64_t value) {
  SetTimer(GetLastPurchaseTimerKey(item), value);
}

// --- the refill limit

int GetPurchaseRefillCounter(const Item& item) {
  return GetCounter(GetPurchaseRefillCounterKey(item));
}

void SetPurchaseRefillCounter(const Item& item, int value) {
  SetCounter(GetPurchaseRefillCounterKey(item), value);
}

void IncrementPurchaseRefillCounter(const Item& item) {
  SetPurchaseRefillCounter(item, GetPurchaseRefillCounter(item) + 1);
}

int64_t GetFirstPurchaseTimer(const Item& item) {
  return GetTimer(GetFirstPurchaseTimerKey(item));
}

void SetFirstPurchaseTimer(const Item& item, int64_t value) {
  SetTimer(GetFirstPurchaseTimerKey(item), value);
}

// Gives 0 when no period runs, which RefillPurchaseItemCounter can't tell from a period that has
// just begun.
int64_t GetTimeSinceFirstPurchase(const Item& item) {
  const int64_t first = GetFirstPurchaseTimer(item);
  return first > 0 ? TimeHelper::GetTimeElapsedSinceEvent(first) : 0;
}

// With a first purchase at 1000 and a period of 3600, this counts down to 4600.
int64_t GetTimeRemainingUntilRefill(const Item& item) {
  const int64_t first = GetFirstPurchaseTimer(item);
  return first > 0 ? TimeHelper::GetTimeRemainingUntilEvent(first + item.GetPurchaseRefillPeriod()) : 0;
}

// --- both

void TryIncrementPurchaseCounters(const Item& item) {
  const int64_t now = TimeManager::instance().GetServerTime();
  if (item.GetPurchaseLimit() > 0) {
    IncrementPurchaseCounter(item);
    SetLastPurchaseTimer(item, now);
  }
  if (item.GetPurchaseCountRefillLimit() > 0) {
    IncrementPurchaseRefillCounter(item);
    // Read after the increment, so 1 means the first purchase since the last reset. Later
    // purchases leave the start alone and so can't prolong the period.
    if (GetPurchaseRefillCounter(item) == 1) SetFirstPurchaseTimer(item, now);
  }
}

bool CanRepurchasePurchaseItem(const Item& item) {
  // The next purchase is counted in advance. With a limit of 3, a count of 1 passes (1 < 2), but 2
  // doesn't, as the next one uses up the limit. A limit of 1 never passes.
  const auto leavesTwo = [](int limit, int count) { return limit < 1 || count < limit - 1; };
  return leavesTwo(item.GetPurchaseLimit(), GetPurchaseCounter(item)) &&
         leavesTwo(item.GetPurchaseCountRefillLimit(), GetPurchaseRefillCounter(item));
}

// --- the upkeep

bool TryResetPurchaseCounter(Item& item) {
  if (GetPurchaseCounter(item) <= 0) return false;
  const auto window = item.GetValidStartEndPrerequisite();
  // Without an open window the count stands. With one, it is cleared only if the last purchase
  // lies outside: for a window from 1000 to 2000, a purchase at 900 is cleared and one at 1500 is
  // kept.
  if (!window || window->IsWithinStartEndTimestamps(GetLastPurchaseTimer(item))) return false;

  SetPurchaseCounter(item, 0);
  return true;
}

void RefillPurchaseItemCounter(const Item& item, bool forceReset) {
  if (item.GetPurchaseCountRefillLimit() <= 0) return;
  const int period = item.GetPurchaseRefillPeriod();
  // With a period of 3600 it still runs at 3599 seconds and is over at 3600.
  const bool isRunning = GetTimeSinceFirstPurchase(item) < period &&
                         !TimeHelper::IsFarAhead(GetFirstPurchaseTimer(item), period);
  if (isRunning && !forceReset) return;
  // Each write puts the queued save off, and this runs every second.
  if (GetFirstPurchaseTimer(item) == 0 && GetPurchaseRefillCounter(item) == 0) return;

  // Both must go together: a counter left above 0 would never come to 1 at the next purchase, so
  // no new period would start.
  SetFirstPurchaseTimer(item, 0);
  SetPurchaseRefillCounter(item, 0);
}

void ResetShopItemPurchaseCounters(const ShopItemConfigs& items) {
  for (const auto& item : items) {
    if (!item) continue;
    // A purchase counter cleared for a new sale window ends the refill period early as well, so
    // both limits begin afresh.
    const bool forceReset = !PrerequisiteHelper::HasValidatablePrerequisites(item->GetPrerequisites()) ||
                            TryResetPurchaseCounter(*item);
    RefillPurchaseItemCounter(*item, forceReset);
  }
}

// --- sale windows

std::shared_ptr<StartEndPrerequisite> FindOpenWindow(const Prerequisites& prereqs) {
  // Once a choice of windows is found, only its alternatives are searched, and windows beside it
  // in the list are passed over.
  const auto choice = Entries::FirstOf<ComplexPrerequisite>(prereqs, IsChoiceOfWindows);
  return PrerequisiteHelper::GetFirstPrerequisite<StartEndPrerequisite>(choice ? choice->prereqs : prereqs,
                                                                        /*valid=*/true);
}

int64_t FindEndOfSale(const Prerequisites& prereqs) {
  // An open window takes precedence; an end condition is looked at only when there is none.
  if (const auto window = FindOpenWindow(prereqs)) return window->GetEndTimestamp();
  const auto end = PrerequisiteHelper::GetFirstPrerequisite<EndPrerequisite>(prereqs, /*valid=*/true);
  return end ? end->GetTimestamp() : 0;
}

}  // namespace PurchasableItemConfigHelper
