/*
 * Declares a cost that is paid from an energy's current amount. Deducting is private here and
 * reached through the base class, while the other overrides answer questions without changing the
 * cost.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/costs/BaseCost.h"

/// A price in units of an energy.
class EnergyCost : public BaseCost {
 public:
  std::string energyName;
  // Units for one deduction. It must be above 0, so a default-constructed cost is invalid until
  // both fields are filled.
  int amount = 0;

  EnergyCost() = default;
  EnergyCost(std::string energyName, int amount) : energyName(std::move(energyName)), amount(amount) {}

  bool Check(int deductionCount) const override;
  int GetPurchasableCount() const override;
  std::shared_ptr<IReward> GetAllowanceReward(int deductionCount) const override;
  std::optional<Charge> GetCharge() const override;
  bool IsValid(bool suppressDebugLog) const override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeName() const override;
  std::string LocalizeAmount(int deductionCount) const override;
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int deductionCount) const override;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;

  BOOST_DESCRIBE_CLASS(EnergyCost, (BaseCost), (energyName, amount), (), ())

 private:
  // Returns a cost that covers all the deductions made, or null when the cost is invalid.
  std::shared_ptr<ICost> DeductInternal(int deductionCount) override;
  // Has no validity test of its own; the name goes to the manager as it is.
  int GetOwnedAmount() const;
};
