#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/rewards/IReward.h"

/// Base of all rewards: without an icon, a name or an amount.
class BaseReward : public IReward {
 public:
  std::string localizationKey;  ///< of the description; empty for the class's name
  std::string messageKey;       ///< of what the narrator says once it is applied
  std::string iconKey, iconName;
  bool isInAppPurchase = false;  ///< paid for with real money

  std::shared_ptr<Sprite> GetIcon() const override { return nullptr; }
  std::string LocalizeAmount(int applicationCount) const override { return ""; }
  std::string LocalizeName() const override { return ""; }
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override { return {}; }
  std::string Localize(int applicationCount) const final;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override { return {}; }
  void SetIsInAppPurchase(bool value) override { isInAppPurchase = value; }
  int CompareTo(const IReward& other) const override { return 0; }
  std::string GetId() const final { return ""; }

  virtual void DisplayMessage() const;

  BOOST_DESCRIBE_CLASS(BaseReward, (IReward),
                       (localizationKey, messageKey, iconKey, iconName, isInAppPurchase), (), ())

 protected:
  /// Passes `isSet` on, and warns that the reward can't be applied when it is false.
  bool Require(bool isSet, const char* field) const;
  /// For rewards that are given once, whatever is asked for.
  void WarnOfApplicationCount(int applicationCount) const;
  static int LargerFirst(int amount, int otherAmount) {
    return (amount < otherAmount) - (amount > otherAmount);
  }
};
