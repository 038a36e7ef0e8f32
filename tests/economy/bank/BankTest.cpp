/*
 * Checks how bank accounts take deposits from watched videos and pay them out as Coin. The
 * accounts are provided before the game starts, while the manager is started by hand, as deposits
 * before that must be ignored.
 */
#include "economy/EconomyFixture.h"
#include "economy/bank/BankManager.h"
#include "services/ads/AdPlatformManager.h"
#include "stage/Expect.h"

namespace {

struct Bank : EconomyFixture {
  Bank() {
    Provide("BanksConfig", R"({ "accounts": [
      { "name": "Capped", "resourceName": "Coin", "limit": 25, "deposits": [{ "type": "AdViewSuccess", "amount": 10 }] },
      { "name": "Open", "resourceName": "Coin", "deposits": [{ "type": "AdViewSuccess", "amount": 40 }] },
      { "name": "Closed", "resourceName": "Coin", "prereqs": [{ "$type": "DisabledPrerequisite" }],
        "deposits": [{ "type": "AdViewSuccess", "amount": 1 }] } ] })");
    Start();
  }
  static int Balance(const std::string& account) {
    return BankManager::instance().GetBankAccountAmount(account);
  }
};

}  // namespace

TEST_F(Bank, VideosFillItOnceItHasBeenStarted) {
  EXPECT_FALSE(BankManager::instance().IsEnabled());
  AdPlatformManager::rewardVideoViewCompleteEvent("Any", true);
  EXPECT_TRUE(Apply(R"(BankAccountDepositReward "accountName": "Open", "amount": 5)").empty());

  StartByHand<BankManager>(stage);
  // Three of the four views succeed. Capped goes 10, 20, 25 and stops at its limit; Open gets 3
  // times 40.
  for (const bool success : {true, false, true, true})
    AdPlatformManager::rewardVideoViewCompleteEvent("Any", success);
  EXPECT_EQ(Balance("Capped"), 25);
  EXPECT_EQ(Balance("Open"), 120);
  EXPECT_EQ(Balance("Closed"), 0);

  // The count of 3 is ignored: a single 5 turns 120 into 125.
  EXPECT_EQ(Apply(R"(BankAccountDepositReward "accountName": "Open", "amount": 5)", 3).size(), 1);
  EXPECT_TRUE(HasLogged("does not support applicationCount parameter."));
  EXPECT_EQ(Balance("Open"), 125);
}

TEST_F(Bank, KeepsWhatThePlayerHasNoRoomFor) {
  auto& bank = StartByHand<BankManager>(stage);
  const char* withdrawal = R"(BankAccountWithdrawalReward "accountName": "Open")";
  bank.SetBankAccountAmount("Capped", 20);
  // Pays out no more than the balance. These 20 Coin leave room for 80 of the limit of 100, so
  // Open pays 80 of its 120 and keeps 40.
  EXPECT_EQ(bank.ProcessWithdrawal("Capped", 30), 20);
  bank.SetBankAccountAmount("Open", 120);
  EXPECT_EQ(Apply(withdrawal).size(), 1);
  EXPECT_TRUE(Apply(withdrawal).empty());
  EXPECT_EQ(AmountOf("Coin"), 100);
  EXPECT_EQ(Balance("Open"), 40);
}
