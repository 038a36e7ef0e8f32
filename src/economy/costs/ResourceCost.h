#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/costs/BaseCost.h"

/// A price in one resource.
class ResourceCost : public BaseCost {
 public:
  std::string resourceName;
  int amount = 0;                   ///< before any discount
  std::string costMultiplierTrait;  ///< the trait, if any, whose value multiplies it

  ResourceCost() = default;
  ResourceCost(std::string resourceName, int amount)
      : resourceName(std::move(resourceName)), amount(amount) {}

  int GetActualAmount() const;  ///< of one payment; discounts can make it 0, but not less
  int GetTotalAmount(int deductionCount) const;
  std::shared_ptr<ResourceCost> Clone() const;  ///< without its trait and its key

  bool Check(int deductionCount) const override;
  int GetPurchasableCount() const override;  ///< 1 of what is free
  std::shared_ptr<IReward> GetAllowanceReward(int deductionCount) const override;
  std::optional<Charge> GetCharge() const override;
  bool IsValid(bool suppressDebugLog) const override;

  std::shared_ptr<Sprite> GetIcon() const override;
  double GetMultiplier() const override;
  std::string LocalizeName() const override;
  std::string LocalizeAmount(int deductionCount) const override;
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int deductionCount) const override;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;

  BOOST_DESCRIBE_CLASS(ResourceCost, (BaseCost), (resourceName, amount, costMultiplierTrait), (), ())

 private:
  std::shared_ptr<ICost> DeductInternal(int deductionCount) override;
  int GetOwnedAmount() const;
};
