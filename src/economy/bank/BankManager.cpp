/*
 * Moves amounts between the bank accounts in the player save and the resources they pay into.
 * Finished reward videos and direct calls lead to ProcessDeposit, while ProcessWithdrawal is
 * called directly; both read and write balances through GetBankAccountAmount and
 * SetBankAccountAmount, then ask SessionManager to save the user. PreInitialize has to load the
 * config before anything can move, and deposits by type also wait until Initialize has set
 * `initialized`. Balances are kept under the account's name, so renaming an account in the config
 * parts it from its saved balance.
 */
#include "economy/bank/BankManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/config/ConfigManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_TYPE(BankManager)

void BankManager::OnCreate() {
  // A video that finishes while `initialized` is false deposits nothing, because ProcessDeposit by
  // type checks that flag.
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*this, &BankManager::RewardVideoViewCompleteDeposit);
}

Routine BankManager::PreInitialize() {
  // The document is optional: when it is null, IsEnabled answers false and the account list is
  // empty.
  m_config =
      ConfigManager::instance().GetConfig<BanksConfig>("config", "BanksConfig", /*suppressError=*/true);
  if (!m_config) Log::Warning("Unable to load banks config.", this);
  co_await NextFrame();
}

Routine BankManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  initialized = true;
  co_await NextFrame();
}

Routine BankManager::Reset() {
  // Cleared first, so that Initialize doesn't take the manager for one that is already set up. The
  // config in use is kept.
  initialized = false;
  co_await Initialize();
}

Routine BankManager::PreSwitchMode() {
  // Stops deposits by type while the config is replaced. SwitchMode opens them again through
  // Reset.
  initialized = false;
  co_await PreInitialize();
}

bool BankManager::IsEnabled() const {
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->prereqs);
}

auto BankManager::GetBankAccountConfigs() const -> std::vector<Account> {
  return m_config ? m_config->accounts : std::vector<Account>();
}

auto BankManager::GetBankAccountConfig(const std::string& accountName) const -> Account {
  return Entries::Named(GetBankAccountConfigs(), accountName);
}

// --- balances

Amounts::ByName* BankManager::GetBankAccounts() const {
  return SavedModels::GetField(&UserModel::bankAccounts);
}

// A null account and a missing save both count as a balance of 0.
int BankManager::GetBankAccountAmount(const Account& account) const {
  const Amounts::ByName* balances = account ? GetBankAccounts() : nullptr;
  return balances ? Entries::Find(*balances, account->name) : 0;
}

int BankManager::GetBankAccountAmount(const std::string& accountName) const {
  return GetBankAccountAmount(GetBankAccountConfig(accountName));
}

// Holds the amount between 0 and the limit: with a limit of 100, 130 becomes 100 and -5 becomes 0.
// A limit below 1 means that Amounts::UNLIMITED is the ceiling.
void BankManager::SetBankAccountAmount(const Account& account, int amount) {
  Amounts::ByName* balances = account ? GetBankAccounts() : nullptr;
  if (!balances) return;
  (*balances)[account->name] =
      std::clamp(amount, 0, account->limit >= 1 ? account->limit : Amounts::UNLIMITED);
}

void BankManager::SetBankAccountAmount(const std::string& accountName, int amount) {
  SetBankAccountAmount(GetBankAccountConfig(accountName), amount);
}

// --- deposits and withdrawals

void BankManager::RewardVideoViewCompleteDeposit(const std::string&, bool success) {
  if (success) ProcessDeposits(BankDepositType::AdViewSuccess);
}

void BankManager::ProcessDeposits(BankDepositType depositType) {
  for (const Account& account : GetBankAccountConfigs()) ProcessDeposit(account, depositType);
}

void BankManager::ProcessDeposit(const Account& account, BankDepositType depositType) {
  const auto rule = initialized && account ? account->GetBankDepositConfig(depositType) : nullptr;
  // A rule with amount 0 is passed over here, since the overload below would log it as a missing
  // amount.
  if (rule && rule->amount != 0) ProcessDeposit(account, rule->amount);
}

// A disabled bank or an inactive account gives 0 quietly, while a null account or a zero amount is
// logged.
int BankManager::ProcessDeposit(const Account& account, int depositAmount) {
  if (!IsEnabled()) return 0;
  if (!account) return Refuse("deposit", "bank account config");
  if (depositAmount == 0) return Refuse("deposit", "amount to deposit");
  if (!account->IsActive()) return 0;

  // The limit can cut a deposit, so the result comes from the balances before and after: at 80
  // with a limit of 100, depositing 50 stores 100 and returns 20.
  const int before = GetBankAccountAmount(account);
  SetBankAccountAmount(account, Amounts::Sum(before, depositAmount));
  if (account->showToaster) DisplayToaster(*account);
  SessionManager::instance().SaveUser();
  return GetBankAccountAmount(account) - before;
}

int BankManager::ProcessDeposit(const std::string& accountName, int depositAmount) {
  return ProcessDeposit(GetBankAccountConfig(accountName), depositAmount);
}

// Unlike a deposit, this doesn't ask IsActive, so an inactive account can still be paid out.
int BankManager::ProcessWithdrawal(const Account& account, int withdrawalAmount) {
  if (!IsEnabled()) return 0;
  if (!account) return Refuse("withdrawal", "bank account config");
  if (account->resourceName.empty()) return Refuse("withdrawal", "resource type");

  auto& resources = ResourceManager::instance();
  const int balance = GetBankAccountAmount(account);
  // Zero or less asks for the whole balance. With 120 in the account, a request of 0 and room for
  // 50, the resource is offered 50 and, once it has taken them, 70 stays.
  const int wanted = withdrawalAmount > 0 ? std::min(withdrawalAmount, balance) : balance;
  const int paid = resources.ModifyResourceAmount(
      account->resourceName, std::min(wanted, resources.GetResourceRoom(account->resourceName)));
  // The resource is paid first, because its answer decides how much leaves the account.
  SetBankAccountAmount(account, balance - paid);
  SessionManager::instance().SaveUser();
  return paid;
}

int BankManager::ProcessWithdrawal(const std::string& accountName, int withdrawalAmount) {
  const Account account = GetBankAccountConfig(accountName);
  // A name without an account gives 0 here without the warning that the other overload would log.
  return account ? ProcessWithdrawal(account, withdrawalAmount) : 0;
}

// Returns 0 so that callers can pass the result on as the amount moved.
int BankManager::Refuse(const char* action, const char* missing) const {
  Log::Warning(fmt::format("BankManager: Unable to process {}, {} is null.", action, missing), this);
  return 0;
}
