#include "shop/core/ShopItemConfig.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/conditions/DisabledPrerequisite.h"
#include "economy/conditions/counters/CounterPrerequisite.h"
#include "economy/conditions/features/ShopItemActivePrerequisite.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "economy/costs/ResourceCost.h"
#include "economy/traits/Trait.h"
#include "economy/traits/TraitManager.h"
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
  return bundle ? std::invoke(getter, *bundle) : Answer();
}

// --- conditions

Prerequisites& ShopItemConfig::GetPrerequisites() {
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
  if (purchaseCountLimit < 1 || key.empty()) {
    m_purchaseLimit = listed;
    return;
  }

  m_purchaseLimit = std::make_shared<CounterPrerequisite>();
  m_purchaseLimit->key = key;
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
  const auto saysSo = [&](const auto& prereq) { return prereq.name == shopItemName && prereq.active; };
  if (Entries::FirstOf<ShopItemActivePrerequisite>(prereqs, saysSo)) return;

  auto isActive = std::make_shared<ShopItemActivePrerequisite>();
  isActive->name = shopItemName;
  prereqs.push_back(std::move(isActive));
}

// --- rewards and limits

const Rewards& ShopItemConfig::GetRewards() {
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

// --- the price

bool ShopItemConfig::HasCost(const char* action) const {
  if (!resourceCost) Log::Warning(fmt::format(R"(Cannot {} "{}"; resourceCost is null.)", action, name));
  return bool(resourceCost);
}

std::shared_ptr<Sprite> ShopItemConfig::GetResourceCostIcon() const {
  return HasCost("get resource cost icon for") ? resourceCost->GetIcon() : nullptr;
}

bool ShopItemConfig::CheckResourceCost() const {
  return HasCost("check resource cost for") && resourceCost->Check(1);
}

std::shared_ptr<ICost> ShopItemConfig::TryDeductResourceCost(bool skipCheck) {
  return HasCost("deduct resource cost for") ? resourceCost->TryDeduct(1, skipCheck) : nullptr;
}

std::string ShopItemConfig::LocalizeResourceCostName() const {
  return HasCost("localize resource cost type") ? resourceCost->LocalizeName() : "";
}

std::string ShopItemConfig::LocalizeResourceCostAmount() const {
  return HasCost("localize resource cost amount") ? resourceCost->LocalizeAmount(1) : "";
}

void ShopItemConfig::SetResourceCostMultiplierTrait(double value) const {
  if (!resourceCost || resourceCost->costMultiplierTrait.empty()) return;
  auto& traits = TraitManager::instance();
  if (const auto trait = traits.GetTrait(resourceCost->costMultiplierTrait))
    trait->SetBaseValue(value);
  else
    traits.AddTrait(std::make_shared<Trait>(resourceCost->costMultiplierTrait, value));
}

void ShopItemConfig::SetRebuyDiscountTier(int tier) {
  m_rebuyDiscountTier = std::clamp(tier, 0, int(rebuyDiscountTiers.size()));
  SetResourceCostMultiplierTrait(m_rebuyDiscountTier == 0 ? 1
                                                          : 1 - rebuyDiscountTiers[m_rebuyDiscountTier - 1]);
}

// --- texts and pictures

std::string ShopItemConfig::LocalizeName() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemName_", name);
}

std::string ShopItemConfig::LocalizeDescription() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemDescription_", name);
}

bool ShopItemConfig::HasBadge() const {
  return LocalizationManager::instance().HasPrefixedText("ShopItemBadge_", name);
}

std::string ShopItemConfig::LocalizeBadge() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemBadge_", name);
}

bool ShopItemConfig::HasInfo() const {
  return LocalizationManager::instance().HasPrefixedText("ShopItemInfo_", name);
}

std::string ShopItemConfig::LocalizeInfo() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemInfo_", name);
}

std::shared_ptr<Sprite> ShopItemConfig::LoadIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("ShopItemIcon_", name);
}

std::shared_ptr<Sprite> ShopItemConfig::LoadBackground() const {
  constexpr const char* PREFIX = "ShopItemBackground_";
  auto& sprites = SpriteManager::instance();
  return sprites.HasPrefixedSprite(PREFIX, name) ? sprites.LoadPrefixedSprite(PREFIX, name) : nullptr;
}
