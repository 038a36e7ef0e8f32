#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"

class IPurchasableItemConfig;
class ShopItemConfig;
class StartEndPrerequisite;

/// Counts purchases in the player save: against the purchase limit, which begins anew with each sale window,
/// and against the refill limit, whose period begins with its first purchase. An item without a purchase name
/// has no keys: it reads 0 and nothing is written.
namespace PurchasableItemConfigHelper {

using Item = IPurchasableItemConfig;

std::string GetPurchaseCounterKey(const Item& item);
std::string GetLastPurchaseTimerKey(const Item& item);
std::string GetFirstPurchaseTimerKey(const Item& item);
std::string GetPurchaseRefillCounterKey(const Item& item);

int GetPurchaseCounter(const Item& item);
void SetPurchaseCounter(const Item& item, int value);
void IncrementPurchaseCounter(const Item& item);
int64_t GetLastPurchaseTimer(const Item& item);
void SetLastPurchaseTimer(const Item& item, int64_t value);

int GetPurchaseRefillCounter(const Item& item);
void SetPurchaseRefillCounter(const Item& item, int value);
void IncrementPurchaseRefillCounter(const Item& item);
int64_t GetFirstPurchaseTimer(const Item& item);  ///< 0 while no refill period runs
void SetFirstPurchaseTimer(const Item& item, int64_t value);
int64_t GetTimeSinceFirstPurchase(const Item& item);
int64_t GetTimeRemainingUntilRefill(const Item& item);  ///< below 0 until the upkeep has noticed

void TryIncrementPurchaseCounters(const Item& item);
/// Whether another purchase would still be possible after the next one.
bool CanRepurchasePurchaseItem(const Item& item);

// --- the upkeep

/// Clears the purchase counter when its purchases belong to an earlier sale window.
bool TryResetPurchaseCounter(Item& item);
void RefillPurchaseItemCounter(const Item& item, bool forceReset);
/// Mind that a refill limit binds only for an item with a condition that can be validated.
void ResetShopItemPurchaseCounters(const std::vector<std::shared_ptr<ShopItemConfig>>& items);

// --- sale windows: conditions of the list, or the alternatives of an "or" that holds nothing else

std::shared_ptr<StartEndPrerequisite> FindOpenWindow(const Prerequisites& prereqs);
int64_t FindEndOfSale(const Prerequisites& prereqs);  ///< server time; 0 when none is in sight

}  // namespace PurchasableItemConfigHelper
