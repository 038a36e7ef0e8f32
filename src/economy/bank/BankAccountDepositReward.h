/*
 * Declares a reward that deposits into a named bank account and takes its icon and name from that
 * account's resource.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/rewards/BaseReward.h"

class BankAccountConfig;

/// An amount for one of the bank's accounts.
class BankAccountDepositReward : public BaseReward {
 public:
  std::string accountName;
  int amount = 0;

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  std::shared_ptr<BankAccountConfig> GetBankAccountConfig() const;

  std::shared_ptr<Sprite> GetIcon() const override;
  // The same for each count, in line with Apply, which makes a single deposit of `amount`.
  std::string LocalizeAmount(int applicationCount) const override { return std::to_string(amount); }
  std::string LocalizeName() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;
  std::string Summarize() const override;

  BOOST_DESCRIBE_CLASS(BankAccountDepositReward, (BaseReward), (accountName, amount), (), ())
};
