/*
 * Pays an amount into a bank account through BankManager and describes that deposit to the player.
 * The account's configuration leads to the resource whose icon and name are shown, so both depend
 * on the account being found. The texts also name the account itself.
 */
#include "economy/bank/BankAccountDepositReward.h"

#include <fmt/format.h>

#include "content/texts/LocalizationManager.h"
#include "economy/bank/BankAccountConfig.h"
#include "economy/bank/BankManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BankAccountDepositReward)

Rewards BankAccountDepositReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  WarnOfApplicationCount(applicationCount);
  if (!Require(!accountName.empty(), "accountName") || !Require(amount != 0, "amount")) return {};
  // A result of 0 means that nothing was deposited, so there is no message and no reward to
  // report.
  if (BankManager::instance().ProcessDeposit(accountName, amount) == 0) return {};
  if (displayMessage) DisplayMessage();
  return {shared_from_this()};
}

std::shared_ptr<BankAccountConfig> BankAccountDepositReward::GetBankAccountConfig() const {
  // An empty name gives null without a lookup; the icon and name below then come out null and
  // empty.
  return accountName.empty() ? nullptr : BankManager::instance().GetBankAccountConfig(accountName);
}

std::shared_ptr<Sprite> BankAccountDepositReward::GetIcon() const {
  const auto account = GetBankAccountConfig();
  return account ? ResourceManager::instance().LoadResourceIcon(account->resourceName) : nullptr;
}

std::string BankAccountDepositReward::LocalizeName() const {
  // An account has no name of its own here: this is the name of the resource into which it is paid
  // out.
  const auto account = GetBankAccountConfig();
  return account ? ResourceManager::instance().LocalizeResourceName(account->resourceName) : "";
}

auto BankAccountDepositReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"account", LocalizationManager::instance().GetPrefixedText("BankAccountName_", accountName)},
          {"amount", LocalizeAmount(applicationCount)}};
}

std::string BankAccountDepositReward::Summarize() const {
  return fmt::format("BankAccountDeposit {} {}", accountName, amount);
}
