#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "economy/bank/BankAccountConfig.h"
#include "foundation/managers/BaseManager.h"

/// Piggy banks: accounts that fill a little at a time and are paid out into a resource. No start-up list
/// names it; until its steps have run it is disabled.
class BankManager : public BaseManager<BankManager> {
 public:
  using Account = std::shared_ptr<BankAccountConfig>;

  static constexpr int WHOLE_BALANCE = 0;

  void OnCreate() override;
  Routine PreInitialize();
  Routine Initialize();
  Routine Reset();
  Routine PreSwitchMode();
  Routine SwitchMode() { return Reset(); }

  bool IsEnabled() const;
  std::vector<Account> GetBankAccountConfigs() const;
  Account GetBankAccountConfig(const std::string& accountName) const;

  Amounts::ByName* GetBankAccounts() const;  ///< null without a save
  int GetBankAccountAmount(const Account& account) const;
  int GetBankAccountAmount(const std::string& accountName) const;
  /// Up to its limit. Queues no save.
  void SetBankAccountAmount(const Account& account, int amount);
  void SetBankAccountAmount(const std::string& accountName, int amount);

  void ProcessDeposits(BankDepositType depositType);  ///< into every account that has a rule for it
  void ProcessDeposit(const Account& account, BankDepositType depositType);
  /// These give how much has really moved.
  int ProcessDeposit(const Account& account, int depositAmount);
  int ProcessDeposit(const std::string& accountName, int depositAmount);
  /// What the resource has no room for stays in the account.
  int ProcessWithdrawal(const Account& account, int withdrawalAmount);
  int ProcessWithdrawal(const std::string& accountName, int withdrawalAmount);

  BOOST_DESCRIBE_CLASS(BankManager, (BaseManager),
                       (PreInitialize, Initialize, Reset, PreSwitchMode, SwitchMode), (), ())

 private:
  void RewardVideoViewCompleteDeposit(const std::string& rewardVideoName, bool success);
  int Refuse(const char* action, const char* missing) const;
  static void DisplayToaster(const BankAccountConfig& account);

  std::shared_ptr<BanksConfig> m_config;
};
