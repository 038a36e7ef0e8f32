// The conditions that ask other features, against those features as they run.

#include "economy/Economy.h"
#include "economy/conditions/IValidatable.h"
#include "economy/statistics/StatisticManager.h"
#include "modes/events/Events.h"
#include "rewards/trophies/Trophies.h"
#include "rewards/trophies/TrophyManager.h"
#include "shop/Shop.h"
#include "stage/Expect.h"
#include "ui/home/Home.h"

namespace {

struct FeatureConditions : testing::Test {
  Stage stage;

  // The text goes through ReadCondition on every call, so no test holds on to a condition while
  // the features change under it.
  static bool Check(const std::string& condition) { return ReadCondition(condition)->Check(); }
  // The condition must implement IValidatable, since the result of the cast is used at once. True
  // means that the change was reported as done and that a condition read afterwards from the same
  // text agrees.
  static bool Force(const std::string& condition, bool passes) {
    const auto forced = std::dynamic_pointer_cast<IValidatable>(ReadCondition(condition));
    return (passes ? forced->TryValidate() : forced->TryInvalidate()) && Check(condition) == passes;
  }
};

TEST_F(FeatureConditions, FollowALockAndTheCalendarOfEvents) {
  // isAnother is not the opposite of isKites: it needs an event to be active and that event not to
  // be Kites. Between events both are false.
  const char *isOpen = R"(FeatureLockedPrerequisite "name": "EventMode")",
             *hasEvent = "HasEligibleEventPrerequisite",
             *isKites = R"(ActivatedTemplateFilePrerequisite "templateFile": "Kites")",
             *isAnother = R"(ActivatedTemplateFilePrerequisite "templateFile": "Kites", "activated": false)";
  Home::Start(stage);
  EXPECT_FALSE(Check(isOpen));

  Events::GoTo(stage, Events::FIREFLIES);
  EXPECT_TRUE(Check(isOpen) && Check(hasEvent) && Check(isAnother));
  EXPECT_FALSE(Check(isKites));

  Events::SetTime(Events::BETWEEN);
  // A little more than a second lets the features notice that the clock was moved.
  stage.Wait(1.1f);
  EXPECT_FALSE(Check(hasEvent) || Check(isKites) || Check(isAnother));

  Events::SetTime(Events::KITES);
  stage.Wait(1.1f);
  EXPECT_TRUE(Check(hasEvent) && Check(isKites));
  EXPECT_FALSE(Check(isAnother));
}

TEST_F(FeatureConditions, CountATrophyByTheTiersThatWereClaimed) {
  // Reaching a tier is not enough for either condition. With tiers at 1 and 2 jumps, the first
  // claim meets tier 1, but the whole trophy counts only once the second jump is claimed too.
  const char *firstTier = R"(TrophyClaimedPrerequisite "name": "Jumper", "tier": 1)",
             *anyWhole = R"(TrophiesClaimedPrerequisite "trophyCategory": "Default", "count": 1)";
  Trophies::Provide(stage, {Trophies::Category("Default", {Trophies::Counting("Jumper", "Jumps", {1, 2})})});
  Home::Start(stage);
  const auto jump = [&] {
    StatisticManager::instance().IncrementStatistic("Jumps");
    stage.Wait(1.1f);
  };
  const auto claim = [] { TrophyManager::instance().ClaimTrophyRewards("Default", "Jumper"); };

  jump();
  EXPECT_FALSE(Check(firstTier));
  claim();
  EXPECT_TRUE(Check(firstTier));
  EXPECT_FALSE(Check(anyWhole));
  jump();
  claim();
  EXPECT_TRUE(Check(anyWhole));

  EXPECT_TRUE(Force(firstTier, /*passes=*/false));
  // Even tier 0 fails for a trophy without a config.
  EXPECT_FALSE(Check(R"(TrophyClaimedPrerequisite "name": "Unknown", "tier": 0)"));
  EXPECT_TRUE(HasLogged("Cannot find trophy config for Unknown."));
}

TEST_F(FeatureConditions, SeeWhatIsOnSaleAndHowOftenItWasBought) {
  const char *isOnSale = R"(IAPBundleActivePrerequisite "name": "Once")",
             *wasBought = R"(IAPPurchaseCountPrerequisite "name": "Once", "count": 1)",
             *isOffered = R"(ShopItemActivePrerequisite "name": "Later")";
  // Parcel sells the bundle Once, which may be bought a single time. Later waits for a flag that
  // this test does not set, so its condition is forced below.
  Shop::Provide(stage, R"(
      { "name": "Parcel", "category": "Hints", "purchaseType": "IAP", "iapBundleName": "Once" },
      { "name": "Later", "category": "Hints", "prereqs": [{ "$type": "FlagPrerequisite", "key": "A", "value": true }] })",
                R"(
      { "name": "Once", "type": "Consumable", "androidProductId": "a", "purchaseCountLimit": 1,
        "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 1 }] })");
  Home::Start(stage);
  EXPECT_TRUE(Check(isOnSale));
  EXPECT_FALSE(Check(wasBought));

  // The purchase is left in the store and delivered by the next start. It uses up the limit of 1,
  // so the bundle goes off sale.
  Shop::LeaveInStore("a");
  stage.Quit().Start().Wait(1);
  EXPECT_TRUE(Check(wasBought));
  EXPECT_FALSE(Check(isOnSale));

  // Taking the purchase back brings the count below the limit, which puts the bundle on sale
  // again.
  EXPECT_TRUE(Force(wasBought, /*passes=*/false));
  EXPECT_TRUE(Check(isOnSale));
  EXPECT_FALSE(Force(R"(IAPPurchaseCountPrerequisite "name": "Unknown", "count": 1)", /*passes=*/true));
  EXPECT_TRUE(Force(isOffered, /*passes=*/true));
  EXPECT_TRUE(Force(isOffered, /*passes=*/false));
}

}  // namespace
