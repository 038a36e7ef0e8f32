#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"

class IAPBundleConfig;

enum class BankDepositType { None, AdViewSuccess };
BOOST_DESCRIBE_ENUM(BankDepositType, None, AdViewSuccess)

/// What an account gets each time that something happens.
struct BankDepositConfig {
  BankDepositType type = BankDepositType::None;
  int amount = 0;

  BOOST_DESCRIBE_CLASS(BankDepositConfig, (), (type, amount), (), ())
};

class BankAccountConfig {
 public:
  std::string name;
  std::string resourceName;  ///< into which it is paid out
  int limit = 0;             ///< below 1 for none
  bool showToaster = false;  ///< at each deposit
  std::string iapBundleName;
  Prerequisites prereqs;  ///< for taking deposits
  std::vector<std::shared_ptr<BankDepositConfig>> deposits;

  bool IsActive() const;
  std::shared_ptr<IAPBundleConfig> GetIAPBundleConfig() const;
  std::shared_ptr<BankDepositConfig> GetBankDepositConfig(BankDepositType depositType) const;

  BOOST_DESCRIBE_CLASS(BankAccountConfig, (),
                       (name, resourceName, limit, showToaster, iapBundleName, prereqs, deposits), (), ())
};

struct BanksConfig {
  Prerequisites prereqs;
  std::vector<std::shared_ptr<BankAccountConfig>> accounts;

  BOOST_DESCRIBE_CLASS(BanksConfig, (), (prereqs, accounts), (), ())
};
