#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "economy/costs/ICost.h"
#include "engine/core/OrderedMap.h"

/// Base of all costs.
class BaseCost : public ICost {
 public:
  using Replacements = OrderedMap<std::string, std::string>;

  std::string localizationKey;  ///< of the description; empty for the class's name

  std::shared_ptr<ICost> TryDeduct(int deductionCount, bool skipCheck) final;
  int GetPurchasableCount() const override { return 0; }
  std::shared_ptr<IReward> GetAllowanceReward(int deductionCount) const override { return nullptr; }
  std::optional<Charge> GetCharge() const override { return {}; }
  virtual bool IsValid(bool suppressDebugLog) const = 0;  ///< whether it has all its fields

  std::shared_ptr<Sprite> GetIcon() const override { return nullptr; }
  double GetMultiplier() const override { return 1; }
  std::string LocalizeName() const override { return ""; }
  std::string LocalizeAmount(int deductionCount) const override { return ""; }
  std::string Localize(int deductionCount) const final;
  virtual std::string GetLocalizationKey() const;
  virtual Replacements GetLocalizationReplacements(int deductionCount) const { return {}; }

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override { return {}; }
  std::string GetId() const final { return ""; }

  BOOST_DESCRIBE_CLASS(BaseCost, (ICost), (localizationKey), (), ())

 protected:
  virtual std::shared_ptr<ICost> DeductInternal(int deductionCount) = 0;

  /// Passes `isSet` on, and warns that the cost is not valid when it is false.
  bool Require(bool isSet, const char* field, bool suppressDebugLog) const;
  /// Exact, so that what no balance can hold is also what nobody can pay.
  static int64_t Total(int price, int deductionCount) { return int64_t(price) * std::max(1, deductionCount); }
};
