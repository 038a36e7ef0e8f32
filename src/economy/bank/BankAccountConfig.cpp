/*
 * Answers questions about a bank account's configuration: whether its prerequisites hold, which
 * purchase bundle belongs to it and which rule covers a kind of deposit.
 */
#include "economy/bank/BankAccountConfig.h"

#include "economy/Entries.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "shop/core/IAPManager.h"

REGISTER_TYPE(BankDepositConfig)
REGISTER_TYPE(BankAccountConfig)
REGISTER_TYPE(BanksConfig)

bool BankAccountConfig::IsActive() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

std::shared_ptr<IAPBundleConfig> BankAccountConfig::GetIAPBundleConfig() const {
  return iapBundleName.empty() ? nullptr : IAPManager::instance().GetBundleConfig(iapBundleName);
}

std::shared_ptr<BankDepositConfig> BankAccountConfig::GetBankDepositConfig(
    BankDepositType depositType) const {
  // Null when no rule has this type; of several, the first in the list counts.
  return Entries::FirstOf<BankDepositConfig>(
      deposits, [&](const BankDepositConfig& rule) { return rule.type == depositType; });
}
