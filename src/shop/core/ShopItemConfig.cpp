/*
 * Answers what an item demands, gives and allows, from its own fields or, for the type IAP, from
 * the bundle that IAPManager has under iapBundleName. The condition list is settled on the first
 * call of GetPrerequisites, which also sets up the counter behind purchaseCountLimit; the checks
 * and the timer lookup go through that call. The getters of the purchase limit and its count read
 * that counter without setting it up, so for an item that isn't IAP they answer 0 until
 * GetPrerequisites has run. Rewards are settled on the first request too, and then kept.
 */
#include "shop/core/ShopItemConfig.h"

#include <fmt/format.h>

#include "economy/conditions/DisabledPrerequisite.h"
#include "economy/conditions/counters/CounterPrerequisite.h"
#include "economy/conditions/features/ShopItemActivePrerequisite.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "economy/costs/ResourceCost.h"
#include "engine/core/Describe.h"
#include "shop/core/IAPManager.h"
#include "shop/core/PurchasableItemConfigHelper.h"
#include "ui/cells/IconizedListItemConfig.h"

REGISTER_TYPE(ShopItemConfig)

// --- the bundle

std::shared_ptr<IAPBundleConfig> ShopItemConfig::FindBundle(const char* wanted) const {
  auto bundle = IAPManager::instance().GetBundleConfig(iapBundleName);
  if (!bundle)
    Log::Warning(fmt::format(R"(Cannot get shop item "{}" {}; bundle "{}" config not found.)", name, wanted,
                             iapBundleName));
  return bundle;
}

/// 0, none or empty when the bundle is missing.
template <class Getter>
auto ShopItemConfig::AskBundle(const char* wanted, Getter getter) const {
  const auto bundle = FindBundle(wanted);
  using Answer = std::remove_cvref_t<std::invoke_result_t<Getter, IAPBundleConfig&>>;
  // The getter may be a method or a data member, as `rewards` is, because std::invoke takes both.
  // Answer drops const and reference, so the caller gets a value of its own and not a reference
  // into the bundle.
  return bundle ? std::invoke(getter, *bundle) : Answer();
}

// --- conditions

Prerequisites& ShopItemConfig::GetPrerequisites() {
  // The flag goes up on the first call, so the limit isn't added twice. An IAP item whose bundle
  // isn't found then warns once here and keeps an empty list, even if the bundle turns up later.
  if (!std::exchange(m_hasBuiltConditions, true)) {
    if (!IsIAP())
      AddPurchaseLimit();
    else if (!(m_conditionsBundle = FindBundle("prerequisites")))
      prereqs.clear();
  }
  return m_conditionsBundle ? m_conditionsBundle->GetPrerequisites() : prereqs;
}

void ShopItemConfig::AddPurchaseLimit() {
  const std::string key = PurchasableItemConfigHelper::GetPurchaseCounterKey(*this);
  const auto listed = Entries::FirstOf<CounterPrerequisite>(
      prereqs, [&](const auto& counter) { return counter.key == key && counter.comparisonType == "lt"; });
  // With no limit of its own, or no key to count under, the item takes over the "lt" counter that
  // its list already has for this key. If there is none, the limit stays null and reads as 0.
  if (purchaseCountLimit < 1 || key.empty()) {
    m_purchaseLimit = listed;
    return;
  }

  m_purchaseLimit = std::make_shared<CounterPrerequisite>();
  m_purchaseLimit->key = key;
  // With purchaseCountLimit 3 the condition asks for a count below 3, so it holds at 0, 1 and 2
  // and fails at 3.
  m_purchaseLimit->value = purchaseCountLimit;
  m_purchaseLimit->comparisonType = "lt";
  if (!listed) prereqs.push_back(m_purchaseLimit);
}

bool ShopItemConfig::CanBeActive() {
  return CheckPrerequisites({typeid(DisabledPrerequisite)});
}

bool ShopItemConfig::CheckPrerequisites() {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites());
}

bool ShopItemConfig::CheckPrerequisites(const PrerequisiteHelper::Types& types) {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites(), types);
}

std::shared_ptr<TimerPrerequisite> ShopItemConfig::GetCountdownTimerPrerequisite() {
  // Needs no branch for IAP, since GetPrerequisites hands out the bundle's list for such an item.
  return PrerequisiteHelper::GetTimerPrerequisite(GetPrerequisites(), TimerEvaluationType::NotExpired);
}

std::shared_ptr<StartEndPrerequisite> ShopItemConfig::GetValidStartEndPrerequisite() {
  if (IsIAP())
    return AskBundle("valid start end prerequisite", &IAPBundleConfig::GetValidStartEndPrerequisite);
  return PurchasableItemConfigHelper::FindOpenWindow(GetPrerequisites());
}

int64_t ShopItemConfig::GetEndPeriodTimestamp() {
  if (IsIAP()) return AskBundle("end period timestamp", &IAPBundleConfig::GetEndPeriodTimestamp);
  return PurchasableItemConfigHelper::FindEndOfSale(GetPrerequisites());
}

void RequireActiveShopItem(Prerequisites& prereqs, const std::string& shopItemName) {
  // An entry for the same item whose `active` is false doesn't count, so a new condition still
  // joins the list.
  const auto saysSo = [&](const auto& prereq) { return prereq.name == shopItemName && prereq.active; };
  if (Entries::FirstOf<ShopItemActivePrerequisite>(prereqs, saysSo)) return;

  auto isActive = std::make_shared<ShopItemActivePrerequisite>();
  isActive->name = shopItemName;
  prereqs.push_back(std::move(isActive));
}

// --- rewards and limits

const Rewards& ShopItemConfig::GetRewards() {
  // The answer is a copy made once: later changes to `rewards` or to the bundle don't show, and a
  // bundle that wasn't found leaves an empty list for good.
  if (!m_cachedRewards) m_cachedRewards = IsIAP() ? AskBundle("rewards", &IAPBundleConfig::rewards) : rewards;
  return *m_cachedRewards;
}

std::string ShopItemConfig::GetPurchaseItemName() const {
  return IsIAP() ? AskBundle("name", &IAPBundleConfig::GetPurchaseItemName) : name;
}

int ShopItemConfig::GetPurchaseLimit() const {
  if (IsIAP()) return AskBundle("purchase limit", &IAPBundleConfig::GetPurchaseLimit);
  return m_purchaseLimit ? m_purchaseLimit->value : 0;
}

int ShopItemConfig::GetPurchaseLimitCount() const {
  if (IsIAP()) return AskBundle("purchase count", &IAPBundleConfig::GetPurchaseLimitCount);
  return m_purchaseLimit ? m_purchaseLimit->GetCounter() : 0;
}

int ShopItemConfig::GetPurchaseCountRefillLimit() const {
  return IsIAP() ? AskBundle("resetPurchaseCounter", &IAPBundleConfig::GetPurchaseCountRefillLimit)
                 : purchaseCountRefillLimit;
}

int ShopItemConfig::GetPurchaseRefillPeriod() const {
  return IsIAP() ? AskBundle("period", &IAPBundleConfig::GetPurchaseRefillPeriod) : period;
}
