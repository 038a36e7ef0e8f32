/*
 * Pays out the whole balance of a bank account through BankManager, and reports no reward when the
 * name is empty or nothing was withdrawn.
 */
#include "economy/bank/BankAccountWithdrawalReward.h"

#include "economy/bank/BankManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BankAccountWithdrawalReward)

Rewards BankAccountWithdrawalReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  WarnOfApplicationCount(applicationCount);
  if (!Require(!accountName.empty(), "accountName")) return {};
  if (BankManager::instance().ProcessWithdrawal(accountName, BankManager::WHOLE_BALANCE) == 0) return {};
  if (displayMessage) DisplayMessage();
  return {shared_from_this()};
}
