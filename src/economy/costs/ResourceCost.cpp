/*
 * Charges an amount of one resource, whose balance ResourceManager keeps. The price of one payment
 * is the configured amount times the value of an optional trait, read anew at each call, so it can
 * change between two calls. Checks and texts use the exact 64-bit total, while deductions and
 * allowances need an int and use the saturated one. Invalid costs are refused, with a warning when
 * checking or paying and silently when only counting or showing.
 */
#include "economy/costs/ResourceCost.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Amounts.h"
#include "economy/Reporting.h"
#include "economy/costs/ICost.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/IReward.h"
#include "economy/traits/Trait.h"
#include "economy/traits/TraitManager.h"
#include "engine/core/Describe.h"
#include "foundation/text/Numbers.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(ResourceCost)

int ResourceCost::GetActualAmount() const {
  // Discounts are decimal fractions: 25 × (1 - 0.2 - 0.2 - 0.2 - 0.2) is 5, and must not be cut to 4.
  constexpr double ROUNDING_ERROR = 1e-6;
  // The conversion cuts off decimals, hence the small addition. The lower bound catches discounts
  // that add up to more than the whole price.
  return std::max(0, ToInt(amount * GetMultiplier() + ROUNDING_ERROR));
}

int ResourceCost::GetTotalAmount(int deductionCount) const {
  // A price of 1000000 paid 3000 times is 3000000000, which no int holds.
  return Amounts::Saturate(Total(GetActualAmount(), deductionCount));
}

std::shared_ptr<ResourceCost> ResourceCost::Clone() const {
  return std::make_shared<ResourceCost>(resourceName, amount);
}

bool ResourceCost::IsValid(bool suppressDebugLog) const {
  return Require(!resourceName.empty(), "resourceName", suppressDebugLog) &&
         Require(amount > 0, "amount", suppressDebugLog);
}

bool ResourceCost::Check(int deductionCount) const {
  // Compares with the exact total, not the saturated one; otherwise a full balance could seem to
  // cover a price beyond the int range.
  return IsValid(/*suppressDebugLog=*/false) && GetOwnedAmount() >= Total(GetActualAmount(), deductionCount);
}

std::shared_ptr<ICost> ResourceCost::DeductInternal(int deductionCount) {
  if (!IsValid(/*suppressDebugLog=*/false)) return nullptr;
  const int total = GetTotalAmount(deductionCount);
  ResourceManager::instance().ModifyResourceAmount(resourceName, -total);
  // For several payments the result is a new cost over the whole sum. At an amount of 10, a
  // multiplier of 0.5 and 3 payments it holds 15, and it carries no trait that would discount the
  // 15 again.
  return deductionCount <= 1 ? shared_from_this() : std::make_shared<ResourceCost>(resourceName, total);
}

int ResourceCost::GetPurchasableCount() const {
  if (!IsValid(/*suppressDebugLog=*/true)) return 0;
  const int price = GetActualAmount();
  // A price of 0 can't be divided by. Otherwise 70 owned at a price of 30 gives 2.
  return price == 0 ? 1 : GetOwnedAmount() / price;
}

std::shared_ptr<IReward> ResourceCost::GetAllowanceReward(int deductionCount) const {
  const int total = GetTotalAmount(deductionCount), owned = GetOwnedAmount();
  // For 3 payments of 30 with 70 owned, the reward is the missing 20.
  return owned >= total ? nullptr : std::make_shared<ResourceReward>(resourceName, total - owned);
}

auto ResourceCost::GetCharge() const -> std::optional<Charge> {
  if (!IsValid(/*suppressDebugLog=*/true)) return {};
  // The prefix keeps a resource apart from a balance of another kind with the same name. The price
  // is the discounted one, so list checks agree with Check.
  return Charge{"Resource " + resourceName, GetOwnedAmount(), GetActualAmount()};
}

int ResourceCost::GetOwnedAmount() const {
  return ResourceManager::instance().GetResourceAmount(resourceName);
}

std::shared_ptr<Sprite> ResourceCost::GetIcon() const {
  return ResourceManager::instance().LoadResourceIcon(resourceName);
}

double ResourceCost::GetMultiplier() const {
  // Without a trait the price stays as configured.
  const auto trait = TraitManager::instance().GetTrait(costMultiplierTrait);
  return trait ? trait->traitValue() : 1;
}

std::string ResourceCost::LocalizeName() const {
  return ResourceManager::instance().LocalizeResourceName(resourceName);
}

std::string ResourceCost::LocalizeAmount(int deductionCount) const {
  return IsValid(/*suppressDebugLog=*/true) ? std::to_string(Total(GetActualAmount(), deductionCount)) : "";
}

std::string ResourceCost::GetLocalizationKey() const {
  return Reporting::GetDescriptionKey(*this,
                                      ResourceManager::instance().HasLocalizedResourceIcon(resourceName));
}

auto ResourceCost::GetLocalizationReplacements(int deductionCount) const -> Replacements {
  return {{"resourceIcon", ResourceManager::instance().LocalizeResourceIcon(resourceName)},
          {"resourceName", LocalizeName()},
          {"amount", LocalizeAmount(deductionCount)}};
}

std::string ResourceCost::Summarize() const {
  // Uses the configured amount, without the discount.
  return fmt::format("-{} {}", amount, resourceName);
}

std::optional<Quorvane::ResourceAnalyticsEntry> ResourceCost::GetResourceAnalyticsEntry() const {
  // The balance is read at the time of the call, so after a deduction it is what is left.
  return {{"Resource", resourceName, Amounts::Product(amount, -1), GetOwnedAmount()}};
}
