/*
 * Checks, charges and describes a price in one energy, with the energy manager as the single
 * source of what the player owns. Totals for several deductions are computed first and cut to the
 * int range only where an int is needed. Checking and deducting are separate steps: the deduction
 * itself doesn't look at whether enough is owned, so Check has to come first.
 */
#include "economy/energy/EnergyCost.h"

#include <fmt/format.h>

#include "economy/Amounts.h"
#include "economy/Reporting.h"
#include "economy/costs/ICost.h"
#include "economy/energy/EnergyManager.h"
#include "economy/energy/EnergyReward.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(EnergyCost)

bool EnergyCost::IsValid(bool suppressDebugLog) const {
  // The name is tested first, and a failure there skips the test of the amount, so one call
  // reports one problem at most.
  return Require(!energyName.empty(), "energyName", suppressDebugLog) &&
         Require(amount > 0, "amount", suppressDebugLog);
}

bool EnergyCost::Check(int deductionCount) const {
  return IsValid(/*suppressDebugLog=*/false) && GetOwnedAmount() >= Total(amount, deductionCount);
}

std::shared_ptr<ICost> EnergyCost::DeductInternal(int deductionCount) {
  if (!IsValid(/*suppressDebugLog=*/false)) return nullptr;
  const int total = Amounts::Saturate(Total(amount, deductionCount));
  EnergyManager::instance().ModifyAmount(energyName, -total);
  // The result stands for all that was taken: 3 deductions of 5 return a new cost of 15, while a
  // single one returns this object, which must therefore be owned by a shared_ptr.
  return deductionCount <= 1 ? shared_from_this() : std::make_shared<EnergyCost>(energyName, total);
}

int EnergyCost::GetPurchasableCount() const {
  // Rounds down, so 17 owned at a price of 5 gives 3. The validity test also keeps an amount of 0
  // from being a divisor.
  return IsValid(/*suppressDebugLog=*/true) ? GetOwnedAmount() / amount : 0;
}

std::shared_ptr<IReward> EnergyCost::GetAllowanceReward(int deductionCount) const {
  // Just the shortfall: 3 deductions of 5 with 11 owned lack 4. When enough is owned, the result
  // is below 1 and there is no reward.
  const int lacking = Amounts::Saturate(Total(amount, deductionCount) - GetOwnedAmount());
  return lacking < 1 ? nullptr : std::make_shared<EnergyReward>(energyName, lacking);
}

auto EnergyCost::GetCharge() const -> std::optional<Charge> {
  if (!IsValid(/*suppressDebugLog=*/true)) return {};
  return Charge{"Energy " + energyName, GetOwnedAmount(), amount};
}

int EnergyCost::GetOwnedAmount() const {
  return EnergyManager::instance().GetAmount(energyName);
}

std::shared_ptr<Sprite> EnergyCost::GetIcon() const {
  return EnergyManager::instance().LoadEnergyIcon(energyName);
}

std::string EnergyCost::LocalizeName() const {
  return EnergyManager::instance().LocalizeEnergyName(energyName);
}

std::string EnergyCost::LocalizeAmount(int deductionCount) const {
  return IsValid(/*suppressDebugLog=*/true) ? std::to_string(Total(amount, deductionCount)) : "";
}

std::string EnergyCost::GetLocalizationKey() const {
  return Reporting::GetDescriptionKey(*this, EnergyManager::instance().HasLocalizedEnergyIcon(energyName));
}

auto EnergyCost::GetLocalizationReplacements(int deductionCount) const -> Replacements {
  Replacements replacements = EnergyManager::instance().GetReplacements(energyName);
  replacements["amount"] = LocalizeAmount(deductionCount);
  return replacements;
}

std::string EnergyCost::Summarize() const {
  return fmt::format("-{} {}", amount, energyName);
}

std::optional<Quorvane::ResourceAnalyticsEntry> EnergyCost::GetResourceAnalyticsEntry() const {
  // The change is negative because it is a cost; the owned amount is read at the time of this
  // call.
  return {{"Energy", energyName, Amounts::Product(amount, -1), GetOwnedAmount()}};
}
