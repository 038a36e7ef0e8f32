/*
 * Checks the shop from its configuration files to the player's purchases: merging and filtering of
 * items, payment, rebuy discounts, and the limits that sale windows and refill periods restore.
 * Most tests start the shop with a few items written as JSON, in which shorthands such as GEMS(5)
 * are expanded, then buy by name and move the clock. Effects are read from the player's gems,
 * hints and counters and from the logged rows. A few tests run over the game's own catalogue
 * instead, to catch mistakes in its content.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/conditions/counters/CounterPrerequisite.h"
#include "economy/conditions/counters/FlagPrerequisite.h"
#include "economy/conditions/time/StartEndPrerequisite.h"
#include "economy/costs/ResourceCost.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemReward.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/traits/TraitManager.h"
#include "shop/ShopFixture.h"
#include "shop/core/PurchasableItemConfigHelper.h"
#include "shop/core/ShopChannelConfig.h"
#include "shop/core/ShopConfig.h"
#include "shop/views/ShopDialog.h"
#include "shop/views/ShopHomeScreenPanel.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/HomeScreenPanelGroup.h"

using namespace PurchasableItemConfigHelper;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::Gt, testing::HasSubstr,
    testing::IsEmpty, testing::Lt, testing::Not, testing::SizeIs;

namespace {

using ShopCatalogue = ShopFixture;
using ShopBuying = ShopFixture;
using ShopLimits = ShopFixture;

// Keeps the order of the conditions, which the caller checks. Conditions of other kinds have no
// key here and are skipped.
std::vector<std::string> KeysOf(const Prerequisites& prereqs) {
  std::vector<std::string> keys;
  for (const auto& prereq : prereqs) {
    if (const auto* flag = dynamic_cast<FlagPrerequisite*>(prereq.get())) keys.push_back(flag->key);
    if (const auto* counter = dynamic_cast<CounterPrerequisite*>(prereq.get())) keys.push_back(counter->key);
  }
  return keys;
}

TEST_F(ShopCatalogue, CommonValuesFillWhatIsUnsetAndTheirConditionsComeFirst) {
  const auto file = ReadJson<ShopItemsConfig>(Expand(R"({
    "commonValues": { "category": "Gifts", "period": 60, "canRebuy": true, "purchaseCountLimit": 9,
                      "prereqs": [UNTIL(First), UNTIL(Second)], "rewards": [GEMS(1)] },
    "items": [ { "name": "Own", "period": 5, "canRebuy": false, "purchaseCountLimit": 3, "prereqs": [UNTIL(Own)] },
               null, { "name": "Plain" } ] })"));
  // The list is fetched twice on purpose: merging a second time would repeat the common conditions
  // in the keys below.
  file->GetShopItemConfigs();
  // The raw list keeps its null entry, so Plain sits at index 2.
  ShopItemConfig &own = *file->GetShopItemConfigs()[0], &plain = *file->items[2];

  EXPECT_EQ(own.period, 5);
  EXPECT_EQ(plain.period, 60);
  // Own says false, yet the common true wins: for this flag an explicit false is treated like an
  // unset value. Numbers behave differently, as the period of 5 is kept.
  EXPECT_TRUE(own.canRebuy);
  EXPECT_EQ(own.rewards, plain.rewards);
  // Common conditions come first, then the item's own, and last the counter built from its name
  // for the purchase limit.
  EXPECT_THAT(KeysOf(own.GetPrerequisites()), ElementsAre("First", "Second", "Own", "Own_purchase_counter"));
  EXPECT_EQ(own.GetPurchaseLimit(), 3);
  EXPECT_EQ(plain.GetPurchaseLimit(), 0) << "its conditions were built before the common limit came";
}

TEST_F(ShopCatalogue, WorksOnWithoutWhatIsMissingOrWrong) {
  stage.Amend("data/config/ShopConfig.json", R"({ "itemsFileNames": { "Gone": false } })");
  ExpectError("Gone");
  Start(
      R"({ "name": "Twin", "category": "Old", "period": 1 }, { "name": "Twin", "category": "Old", "period": 2 },
           null, { "name": "Lost" },
           { "name": "Orphan", "category": "Old", "purchaseType": "IAP", "iapBundleName": "None", "prereqs": [UNTIL(X)] })");

  EXPECT_TRUE(HasLogged("Unable to load shop items config file Gone."));
  EXPECT_EQ(CountLogged("Duplicate shop item name Twin"), 1);
  EXPECT_TRUE(HasLogged("Shop item config is missing category Lost"));
  // Lookup by name returns the first of two twins, but the category list below still contains
  // both.
  EXPECT_EQ(Item("Twin")->period, 1);
  EXPECT_THAT(Entries::Names(Manager().GetShopItemConfigsByCategory("Old")),
              ElementsAre("Twin", "Twin", "Orphan"));

  EXPECT_FALSE(IsActive("Orphan"));
  // Without its bundle the item loses even the condition written in its own entry, so an empty
  // list must not be read as "available".
  EXPECT_THAT(Item("Orphan")->GetPrerequisites(), IsEmpty());
  EXPECT_TRUE(HasLogged(R"(Cannot get shop item "Orphan" rewards; bundle "None" config not found.)"));
  // Setting the counter must do nothing here; in particular it must not write to a key that lacks
  // the item's name.
  SetPurchaseCounter(*Item("Orphan"), 4);
  EXPECT_EQ(User().GetCounter("_purchase_counter"), 0);
}

TEST_F(ShopCatalogue, OffersNothingForWhichThePlayerHasNoRoom) {
  Start(R"({ "name": "Hints", "category": "Old", "purchaseType": "Free", "rewards": [HINTS(1)] },
           { "name": "Always", "category": "Old", "purchaseType": "Free", "rewards": [HINTS(1)], "alwaysVisible": true },
           { "name": "Wall", "category": "Old", "purchaseType": "OfferWall" })");
  const auto offer = Manager().GetShopChannelItemConfig("Helpers", "Hints");
  EXPECT_TRUE(offer->CheckPrerequisites());

  // With 999 hints there is no room for another. The always visible item stays in the list but
  // cannot be bought, and the channel's offer follows the item it refers to.
  ItemManager::instance().SetItemCount("Hint", 999);
  EXPECT_THAT(Entries::Names(Manager().GetActiveShopItemConfigs()), ElementsAre("Always"));
  EXPECT_FALSE(Manager().CanPurchaseShopItem(Item("Always")));
  EXPECT_FALSE(offer->CheckPrerequisites());
}

TEST_F(ShopCatalogue, TheGamesOwnIsWholeAndFair) {
  Home::Start(stage);
  const auto& store = IAPManager::instance();
  // The real money value is in cents, so 499 has to be shown as $4.99.
  for (const auto& bundle : store.GetBundleConfigs())
    EXPECT_EQ(store.GetFormattedProductPrice(bundle->name),
              fmt::format("${:.2f}", bundle->realMoneyValue / 100.0));

  const auto config = Manager().GetConfig();
  for (const auto& item : config->GetShopItemConfigs()) {
    SCOPED_TRACE(item->name);
    EXPECT_THAT(config->categories, Contains(item->category));
    EXPECT_TRUE(item->LoadIcon());
    EXPECT_THAT(item->LocalizeName(), Not(HasSubstr("<")));
    // A description is required only of carousel items and of the carousel's default item.
    const bool isInWindow =
        item->category == "Carousel" || item->name == Manager().GetShopCarouselConfig()->defaultShopItemName;
    if (isInWindow) EXPECT_THAT(item->LocalizeDescription(), Not(HasSubstr("<")));
    if (!item->resourceCost) continue;

    // Adds up what the pack's items would cost singly. The pack must be cheaper, but by less than
    // a quarter: for a sum of 100 its price may be 76 to 99. A pack with a resource cost but no
    // item rewards has a sum of 0 and fails.
    int oneByOne = 0;
    for (const auto& reward : RewardHelper::GetRewards<ItemReward>(item->rewards)) {
      const auto cost = ItemManager::instance().GetItemConfig(reward->name)->purchaseCost;
      oneByOne += reward->count * dynamic_cast<ResourceCost&>(*cost).amount;
    }
    EXPECT_THAT(item->resourceCost->amount, AllOf(Lt(oneByOne), Gt(oneByOne * 3 / 4)));
  }
}

TEST_F(ShopBuying, AGiftCanBeCollectedAgainAfterItsPeriod) {
  Start(
      R"({ "name": "Gift", "category": "Old", "purchaseType": "CollectPeriodically", "period": 3600, "rewards": [GEMS(5)] },
           { "name": "Never", "category": "Old", "purchaseType": "CollectPeriodically", "rewards": [GEMS(5)] },
           { "name": "Odd", "category": "Old", "purchaseType": "AbilityGroup", "rewards": [GEMS(5)] })");
  // Only the first Gift succeeds. The second is within its period, Never has no period to wait
  // for, and Odd has a type the shop does not handle.
  for (const char* name : {"Gift", "Gift", "Never", "Odd"}) Buy(name);
  SkipSeconds(3599);
  Buy("Gift");
  EXPECT_EQ(completions, 1);
  EXPECT_TRUE(HasLogged("Unhandled purchase type AbilityGroup"));

  // This completes the 3600 seconds since the first collection; one second earlier the gift was
  // still refused.
  SkipSeconds(1);
  Buy("Gift");
  EXPECT_EQ(Gems(), FIRST_GEMS + 10);
  EXPECT_EQ(User().GetCounter("ShopItemCollect_Gift"), 2);
  EXPECT_THAT(Rows("economy_transactions", "CollectShopItem"), SizeIs(2));
}

TEST_F(ShopBuying, TheLastGemsPayOnceHoweverOftenThePlayerTaps) {
  Start(R"({ "name": "Pack", "category": "Old", "statType": "Help", PRICE(75), "rewards": [HINTS(5)] })");
  Buy("Pack");
  stage.Wait(0.5f);
  // Cancelling the confirmation must leave the gems untouched.
  stage.Tap("CancelButton").Wait(0.5f);
  EXPECT_EQ(Gems(), FIRST_GEMS);

  Buy("Pack");
  stage.Wait(0.5f);
  auto& dialog = stage.WaitFor<NarratorConfirmDialog>();
  // Two accepts on the same dialog stand for a quick double tap. Only one may pay: the player
  // starts with 150 gems, and 75 must be left.
  dialog.OnAcceptButtonClick();
  dialog.OnAcceptButtonClick();
  stage.Wait(0.5f);
  EXPECT_EQ(Gems(), 75);
  Buy("Pack");
  Accept();

  EXPECT_EQ(Gems(), 0);
  EXPECT_EQ(Hints(), FIRST_HINTS + 10);
  EXPECT_EQ(completions, 2);
  EXPECT_EQ(User().GetCounter("ShopItemPurchase_Pack"), 2);
  EXPECT_THAT(Rows("economy_transactions", "PurchaseShopItem").at(0),
              AllOf(HasSubstr("-75"), HasSubstr(R"("origin":"Test")"), HasSubstr(R"("shopItemName":"Pack")"),
                    HasSubstr(R"("statType":"Help")")));
}

TEST_F(ShopBuying, WhoIsOneShortIsShownTheShopOnlyForWhatItSells) {
  Start(R"({ "name": "Pack", "category": "Old", PRICE(151), "rewards": [HINTS(5)] },
           { "name": "Gems", "category": "Premium", "purchaseType": "Free", "rewards": [GEMS(1)] })");
  Buy("Pack");
  // The first accept confirms the purchase, which fails because 151 is one more than the player
  // has. The second accepts the offer to go to the shop, which does sell gems.
  Accept();
  EXPECT_THAT(Rows("nav_actions", "NotEnoughResourcesDialog"), ElementsAre(HasSubstr("Pack")));
  Accept();
  EXPECT_EQ(HomeScreen::GetActive()->homeScreenPanelGroup->GetActivePanelName(), "ShopHomeScreenPanel");
  EXPECT_EQ(Gems(), FIRST_GEMS);
  EXPECT_EQ(completions, 0);

  // The shop sells none of these, so there is nowhere to lead the player and the dialog has no
  // cancel button.
  Manager().DisplayNotEnoughResources(ResourceCost("CharacterAcorn", 3), "Test", "");
  EXPECT_FALSE(stage.WaitFor<NarratorConfirmDialog>().cancelButton->IsActive());
}

TEST_F(ShopBuying, TheSameAgainCostsLessEachTime) {
  Start(
      R"({ "name": "Pack", "category": "Old", "purchaseType": "Resource", "canRebuy": true, "rebuyDiscountTiers": [0.25, 0.5],
             "resourceCost": { "resourceName": "Premium", "amount": 40, "costMultiplierTrait": "Rebuy" } })");
  // Before any purchase, both calls must be without effect.
  Manager().PrepareForRebuy();
  Manager().TriggerRebuy({});
  EXPECT_EQ(Gems(), FIRST_GEMS) << "there is nothing to buy again";

  Manager().PurchaseNoConfirmation(Item("Pack"), {});
  int expected = FIRST_GEMS - 40;
  // Each preparation moves one discount tier on: 40 less a quarter is 30, less a half is 20. After
  // the last tier the price stays at 20.
  for (const int price : {30, 20, 20}) {
    Manager().PrepareForRebuy();
    EXPECT_EQ(Item("Pack")->LocalizeRebuyCost(), fmt::format("Once more for {}", price));
    Manager().TriggerRebuy({});
    EXPECT_EQ(Gems(), expected -= price);
  }
}

TEST_F(ShopBuying, AFailedPaymentEndsTheRebuyDiscount) {
  Start(
      R"({ "name": "Pack", "category": "Old", "purchaseType": "Resource", "canRebuy": true, "rebuyDiscountTiers": [0.25, 0.5],
             "resourceCost": { "resourceName": "Premium", "amount": 140, "costMultiplierTrait": "Rebuy" } })");
  Item("Pack")->SetRebuyDiscountTier(0);
  Buy("Pack");
  Accept();
  EXPECT_EQ(Manager().shopItemToRebuy(), Item("Pack"));
  // A tier beyond the list is held at the last one, so half of 140 is 70.
  Item("Pack")->SetRebuyDiscountTier(7);
  EXPECT_EQ(Item("Pack")->resourceCost->GetActualAmount(), 70);

  // Whether the first purchase cost 105 or the full 140, less than 70 of the 150 gems remain, so
  // this payment fails and takes the discount with it.
  Buy("Pack");
  Accept();
  EXPECT_EQ(Manager().shopItemToRebuy(), nullptr);
  EXPECT_EQ(Item("Pack")->resourceCost->GetActualAmount(), 140);
}

TEST_F(ShopBuying, AnotherPurchaseAndTheLastOneEndTheRebuyDiscount) {
  Start(
      R"({ "name": "Pack", "category": "Old", "purchaseType": "Resource", "canRebuy": true, "rebuyDiscountTiers": [0.25, 0.5],
             "purchaseCountLimit": 3, "resourceCost": { "resourceName": "Premium", "amount": 40, "costMultiplierTrait": "Rebuy" } },
           { "name": "Other", "category": "Old", PRICE(1) })");
  // Buys at the current price, then returns the price offered for buying again.
  const auto buyPackAndLowerItsPrice = [&] {
    Manager().PurchaseNoConfirmation(Item("Pack"), {});
    Manager().PrepareForRebuy();
    return Item("Pack")->resourceCost->GetActualAmount();
  };
  EXPECT_EQ(buyPackAndLowerItsPrice(), 30);
  Manager().PurchaseNoConfirmation(Item("Other"), {});
  EXPECT_EQ(Item("Pack")->resourceCost->GetActualAmount(), 40);

  EXPECT_EQ(buyPackAndLowerItsPrice(), 30);
  // This is the third purchase of a limit of three, so no rebuy is prepared and the full price
  // returns. All purchases together cost 111 gems, so a lack of money plays no part.
  EXPECT_EQ(buyPackAndLowerItsPrice(), 40) << "it was the last";
}

TEST_F(ShopLimits, ANewSaleWindowRestoresBothLimits) {
  // The period of 9999999 seconds is about 115 days, so it cannot run out during the test. Only
  // the change of window can restore the counters.
  Start(R"({ "name": "Sale", "category": "Old", "purchaseType": "Free", "purchaseCountLimit": 2,
             "purchaseCountRefillLimit": 5, "period": 9999999,
             "prereqs": [{ "$type": "ComplexPrerequisite", "operatorType": "or", "prereqs": [
               { "$type": "StartEndPrerequisite", "start": "2025-12-30 00:00:00", "end": "2026-01-03 00:00:00" },
               { "$type": "StartEndPrerequisite", "start": "2026-01-08 00:00:00", "end": "2026-01-20 00:00:00" }] }] })");
  ShopItemConfig& sale = *Item("Sale");
  Buy("Sale");
  EXPECT_FALSE(CanRepurchasePurchaseItem(sale));
  // Moves exactly to the end of the first window. An explicit reset at that second must not clear
  // the counters yet.
  SkipSeconds(sale.GetEndPeriodTimestamp() - ServerTime());
  Buy("Sale");
  ResetShopItemPurchaseCounters({Item("Sale")});
  EXPECT_FALSE(IsActive("Sale")) << "the last second belongs to the window";

  SkipSeconds(86400);
  // No reset is called from here on. A little over a second gives the running shop time to do it
  // by itself.
  stage.Wait(1.1f);
  EXPECT_EQ(GetPurchaseCounter(sale), 2) << "between the windows";
  // Eight days after the end of the first window is January 11, inside the second one.
  SkipSeconds(7 * 86400);
  stage.Wait(1.1f);
  EXPECT_TRUE(IsActive("Sale"));
  EXPECT_EQ(GetPurchaseRefillCounter(sale), 0);
}

TEST_F(ShopLimits, ALimitedOfferForMoneyIsBackInItsNextSale) {
  // The limit and the windows belong to the bundle here, not to the shop item that refers to it.
  Start(R"({ "name": "Sale", "category": "Old", "purchaseType": "IAP", "iapBundleName": "Sale" })",
        R"({ "name": "Sale", "androidProductId": "a", "type": "Consumable", "purchaseCountLimit": 1,
             "rewards": [GEMS(1)], "prereqs": [{ "$type": "ComplexPrerequisite", "operatorType": "or", "prereqs": [
               { "$type": "StartEndPrerequisite", "start": "2025-12-30 00:00:00", "end": "2026-01-03 00:00:00" },
               { "$type": "StartEndPrerequisite", "start": "2026-01-08 00:00:00", "end": "2026-01-20 00:00:00" }] }] })");
  // After the first purchase nine days lead into the next window, where the offer is back. After
  // the second no time passes, so the limit still holds.
  for (const int daysUntilNextSale : {9, 0}) {
    ASSERT_TRUE(IsActive("Sale"));
    Buy("Sale");
    Shop::Pay(stage);
    stage.Wait(2);
    EXPECT_FALSE(IsActive("Sale"));
    SkipSeconds(daysUntilNextSale * 86400);
    stage.Wait(1.1f);
  }
  EXPECT_FALSE(IsActive("Sale"));
}

TEST_F(ShopLimits, TheRefillPeriodBeginsWithItsFirstPurchase) {
  Start(
      R"({ "name": "Two", "category": "Old", "purchaseType": "Free", "purchaseCountRefillLimit": 2, "period": 3600, "rewards": [HINTS(1)] },
           { "name": "Loose", "category": "Old", "purchaseType": "Free", "purchaseCountRefillLimit": 2, "period": 3600 })");
  // Moves the clock, then resets explicitly, so the count does not depend on the shop's own
  // periodic check.
  const auto countAfter = [&](int seconds, const char* name) {
    SkipSeconds(seconds);
    ResetShopItemPurchaseCounters({Item(name)});
    return GetPurchaseRefillCounter(*Item(name));
  };
  Buy("Two");
  EXPECT_EQ(GetTimeRemainingUntilRefill(*Item("Two")), 3600);
  SkipSeconds(600);
  // The second purchase does not restart the period: 600 seconds after the first, 3000 remain, and
  // 2999 + 1 more bring the refill.
  Buy("Two");
  EXPECT_EQ(GetTimeRemainingUntilRefill(*Item("Two")), 3000);
  EXPECT_EQ(countAfter(2999, "Two"), 2);
  EXPECT_EQ(countAfter(1, "Two"), 0);

  Buy("Loose");
  EXPECT_EQ(countAfter(0, "Loose"), 0) << "it has no condition that can be validated";
}

/// An offer without a condition that can be validated is refilled at once. One that gives only reward sets
/// has none: those have to be collected periodically instead.
TEST_F(ShopLimits, NoneOfTheGamesOwnIsRefilledBeforeItsTime) {
  Home::Start(stage);
  // Counts the items actually checked, so that the test cannot pass merely because no item has a
  // refill limit.
  int limited = 0;
  for (const auto type :
       {ShopItemPurchaseType::Free, ShopItemPurchaseType::Resource, ShopItemPurchaseType::IAP})
    for (const auto& item : Manager().GetShopItemConfigsByPurchaseType(type)) {
      if (item->GetPurchaseCountRefillLimit() < 1) continue;
      ++limited;
      EXPECT_TRUE(PrerequisiteHelper::HasValidatablePrerequisites(item->GetPrerequisites())) << item->name;
    }
  EXPECT_GT(limited, 0);
}

TEST_F(ShopLimits, APhoneWhoseDateWasWrongOnceLocksNothingForLong) {
  Start(
      R"({ "name": "Gift", "category": "Old", "purchaseType": "CollectPeriodically", "period": 3600, "rewards": [GEMS(5)] },
           { "name": "Refilled", "category": "Old", "purchaseType": "Free", "purchaseCountRefillLimit": 1, "period": 3600, "rewards": [HINTS(1)] })");
  constexpr int YEAR = 365 * 86400;
  // The clock runs a year ahead while both purchases are made, so their time stamps lie far in the
  // future once it is put right.
  SkipSeconds(YEAR);
  for (const char* name : {"Gift", "Refilled"}) Buy(name);
  SkipSeconds(-10);  // the usual correction
  stage.Wait(1.1f);
  // A step back of ten seconds must not unlock anything, or small clock corrections would give
  // away gifts.
  EXPECT_GT(Manager().GetCollectPeriodicallyTimeRemaining(*Item("Gift")), 0);
  EXPECT_EQ(GetPurchaseRefillCounter(*Item("Refilled")), 1);

  // Now the purchases lie almost a year ahead. Such a stamp is no longer believed: the refill
  // counter is cleared and the gift can be collected, with a normal period of 3600 seconds from
  // now.
  SkipSeconds(-YEAR);
  stage.Wait(1.1f);
  EXPECT_EQ(GetPurchaseRefillCounter(*Item("Refilled")), 0);
  Buy("Gift");
  EXPECT_EQ(Gems(), FIRST_GEMS + 10);
  EXPECT_EQ(Manager().GetCollectPeriodicallyTimeRemaining(*Item("Gift")), 3600);
}

TEST_F(ShopLimits, ALimitHoldsThroughItsSaleWindow) {
  Start(R"({ "name": "Sale", "category": "Old", "purchaseType": "Free", "purchaseCountLimit": 1,
             "prereqs": [{ "$type": "StartEndPrerequisite", "start": "2025-12-30 00:00:00", "end": "2026-01-20 00:00:00" }] })");
  Buy("Sale");
  // Gives the periodic reset time to run inside the window, where it must leave the counter alone.
  stage.Wait(1.1f);
  EXPECT_EQ(GetPurchaseCounter(*Item("Sale")), 1);
}

}  // namespace
