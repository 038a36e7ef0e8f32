#pragma once

#include <string>

#include "economy/rewards/BaseReward.h"

/// Pays out all that is in one of the bank's accounts.
class BankAccountWithdrawalReward : public BaseReward {
 public:
  std::string accountName;

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  std::string Summarize() const override { return "BankAccountWithdrawal " + accountName; }

  BOOST_DESCRIBE_CLASS(BankAccountWithdrawalReward, (BaseReward), (accountName), (), ())
};
