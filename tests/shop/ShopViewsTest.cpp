/*
 * Plays through the shop's page, carousel, dialogs, offers and channel buttons in a started game,
 * and checks cells, balances, timers and recorded events. Replacement config and a failing or slow
 * store inventory are set up before the start, because the game meets them while starting. Waiting
 * on the stage plays time through, while SkipSeconds jumps the clock; a jump is therefore followed
 * by a short wait or a refresh before anything on screen is read. Tests without their own items
 * rely on the game's catalogue.
 */
#include "content/animation/ParticleSystemGroup.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/costs/ResourceCost.h"
#include "engine/widgets/ScrollView.h"
#include "plate/flights/Doober.h"
#include "services/ads/Ads.h"
#include "shop/ShopFixture.h"
#include "shop/core/ShopChannelConfig.h"
#include "shop/core/ShopInterstitialManager.h"
#include "shop/views/ShopCarouselPanel.h"
#include "shop/views/ShopChannelItemButton.h"
#include "shop/views/ShopChannelPanel.h"
#include "shop/views/ShopDialog.h"
#include "shop/views/ShopHomeScreenPanel.h"
#include "shop/views/ShopInterstitialDialog.h"
#include "shop/views/ShopItemInfoDialog.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/features/Badge.h"
#include "ui/home/MainHomeScreenPanel.h"

using testing::AllOf, testing::ElementsAre, testing::Gt, testing::HasSubstr, testing::IsEmpty, testing::Lt,
    testing::SizeIs, testing::StartsWith;

namespace {

// Open fills page, and the other helpers go through it, so they can be used only after that.
class ShopPage : public ShopFixture {
 protected:
  void Open() { page = Home::Open<ShopHomeScreenPanel>(stage); }
  void Open(const std::string& items, const std::string& bundles = "") {
    Start(items, bundles);
    Open();
  }
  ShopItemCell& Cell(const std::string& name) { return *page->GetShopItemCell(name); }
  // A hidden panel gives "none", so that a text left over in it is not taken for a running
  // countdown.
  std::string TimerOf(const std::string& name) {
    return Cell(name).timerPanel->IsActiveSelf() ? Cell(name).timerText->GetText() : "none";
  }
  // A tap needs the button in view, hence the scrolling. Tests that call OnBuyButtonClick skip
  // both and reach the handler directly.
  void TapBuy(const std::string& name) {
    page->ScrollToShopItem(name);
    stage.Tap(*Cell(name).buyButton);
  }

  Ref<ShopHomeScreenPanel> page;
};

TEST_F(ShopPage, AGiftIsMarkedUntilItIsCollectedAndThenCountsDown) {
  // The period of 79200 seconds is 22 hours, which is the countdown expected after collecting.
  Open(R"({ "name": "DailyGift", "category": "Gifts", "purchaseType": "CollectPeriodically", "period": 79200,
            "rewards": [GEMS(5)] },
          { "name": "WelcomeGift", "category": "Gifts", "purchaseType": "Free", "rewards": [GEMS(1)] },
          { "name": "Hints", "category": "Gifts", PRICE(1), "rewards": [HINTS(1)] })");
  const auto isMarked = [&](const char* name = "DailyGift") {
    return Cell(name).GetComponentInChildren<Badge>() != nullptr;
  };
  EXPECT_TRUE(isMarked());
  EXPECT_TRUE(isMarked("WelcomeGift"));
  EXPECT_FALSE(isMarked("Hints"));
  stage.Wait(5.1f);  // in which every badge counts anew
  // The daily and the welcome gift; the item that costs a gem adds nothing.
  EXPECT_EQ(page->navigationButton()->GetBadgeCount(), 2);

  TapBuy("DailyGift");
  EXPECT_EQ(Gems(), FIRST_GEMS + 5);
  EXPECT_FALSE(isMarked());
  EXPECT_FALSE(Cell("DailyGift").buyButton->IsInteractable());
  EXPECT_EQ(TimerOf("DailyGift"), "22h");

  // Exactly the whole period. The wait after it carries the clock past the end and gives the cell
  // time to refresh.
  SkipSeconds(22 * 3600);
  stage.Wait(1.1f);
  EXPECT_TRUE(isMarked());
  EXPECT_EQ(TimerOf("DailyGift"), "none");
  ASSERT_THAT(PurchaseEvents(), SizeIs(1));
  EXPECT_EQ(PurchaseEvents()[0].body["ShopItemName"].ToText(), "DailyGift");
  EXPECT_THAT(WriteJson(PurchaseEvents()[0].body["ShopItemRewards"]), HasSubstr(R"("amount":5)"));
}

TEST_F(ShopPage, WhatCostsNoMoneyIsSeenToFlyToWhereItIsKept) {
  Open(R"({ "name": "Gift", "category": "Gifts", "purchaseType": "Free", "purchaseCountLimit": 1,
            "rewards": [HINTS(1)] },
          { "name": "Bundle", "category": "Premium", "purchaseType": "IAP", "iapBundleName": "A" })",
       R"({ "name": "A", "androidProductId": "a", "type": "Consumable", "rewards": [HINTS(1)] })");
  const auto flying = [] { return World::Find<Doober>() != nullptr; };

  TapBuy("Gift");
  // The limit of one purchase is used up, so the cell goes at once, while the reward is still in
  // flight.
  EXPECT_FALSE(Cell("Gift").IsActive());
  EXPECT_TRUE(flying());
  stage.Wait(3);
  EXPECT_FALSE(flying());

  TapBuy("Bundle");
  Shop::Pay(stage);
  // One hint from the gift and one from the paid bundle: 3 + 2 = 5.
  EXPECT_EQ(Hints(), FIRST_HINTS + 2);
  EXPECT_FALSE(flying()) << "a window shows it";
}

TEST_F(ShopPage, TheRefillGoesBeforeTheCountdownAndThatBeforeTheEndOfTheSale) {
  // All has three ends at once: a refill after 2 hours, a countdown of 180000 seconds (50 hours,
  // shown as 2d) that begins when it is first seen, and a date weeks away. Sale has only a date.
  Provide(
      R"({ "name": "All", "category": "Gifts", "purchaseType": "Free", "purchaseCountRefillLimit": 1, "period": 7200, "prereqs": [
               { "$type": "TimerPrerequisite", "key": "Seen", "period": 180000 },
               { "$type": "EndPrerequisite", "date": "2026-03-01 00:00:00" }] },
             { "name": "Sale", "category": "Gifts", "purchaseType": "Free", "prereqs": [
               { "$type": "EndPrerequisite", "date": "2026-01-21 18:00:00" }] })");
  // Started without the fixture's Start, so that the timer can be read before anyone opens the
  // page.
  stage.Start();
  EXPECT_EQ(User().GetTimer("Seen"), 0) << "start-up has filled the page, but nobody could see it";
  Home::SkipOpening(stage);
  Open();
  EXPECT_GT(User().GetTimer("Seen"), 0);
  EXPECT_THAT(TimerOf("All"), StartsWith("2d"));
  // Either 20 or 21 days will do, which keeps the test from depending on the exact hour.
  EXPECT_THAT(TimerOf("Sale"), testing::MatchesRegex("2[01]d.*"));

  Cell("All").OnBuyButtonClick();
  // The purchase uses up the single refill, so the 7200 seconds until the next now take the place
  // of the 2d.
  EXPECT_EQ(TimerOf("All"), "2h");
  EXPECT_EQ(Cell("All").purchaseLimitText->GetText(), "1 a day");
  EXPECT_FALSE(Cell("All").buyButton->IsInteractable());
  EXPECT_FALSE(Cell("Sale").purchaseLimitText->IsActive());
}

// Two rewards fit the plain cell and four need the larger one, while an ad removal or an offer
// wall has a cell of its own whatever the count. The disabled item gets none: five entries make
// four cells.
TEST_F(ShopPage, EachItemGetsTheCellThatSuitsIt) {
  Open(R"({ "name": "Two", "category": "Gifts", "rewards": [GEMS(1), HINTS(1)] },
          { "name": "Four", "category": "Gifts", "rewards": [GEMS(1), HINTS(1), GEMS(1), HINTS(1)] },
          { "name": "Quiet", "category": "Gifts", "rewards": [GEMS(1), { "$type": "ItemReward", "name": "RemoveInterstitialAds" }] },
          { "name": "Wall", "category": "Gifts", "purchaseType": "OfferWall" },
          { "name": "Off", "category": "Gifts", "prereqs": [{ "$type": "DisabledPrerequisite" }] })");
  std::vector<std::string> kinds;
  for (const auto& cell : page->GetShopCategoryCell("Gifts")->GetCells()) kinds.push_back(cell->Owner().name);
  EXPECT_THAT(kinds,
              ElementsAre("ShopItemCell", "ShopItemCellMany", "ShopItemCellNoAds", "ShopItemCellOfferWall"));
}

TEST_F(ShopPage, AnEmptyShelfHidesAndComesBack) {
  Open(R"({ "name": "Shy", "category": "Gifts", "purchaseType": "Free", "prereqs": [UNTIL(Away)] })");
  EXPECT_FALSE(page->GetShopCategoryCell("Premium")->IsActive());
  // Away first and back second, so the loop ends in the state it began with and shows that a
  // hidden shelf recovers.
  for (const bool away : {true, false}) {
    User().SetFlag("Away", away);
    stage.Wait(1.1f);
    EXPECT_EQ(page->GetShopCategoryCell("Gifts")->IsActive(), !away);
    EXPECT_EQ(Cell("Shy").IsActive(), !away);
  }
}

TEST_F(ShopPage, APurchaseFromTheInfoDialogIsReportedAfterThatHasGone) {
  Open(R"({ "name": "Hints", "category": "Helpers", PRICE(110), "rewards": [HINTS(5)] },
          { "name": "Duo", "category": "Helpers", PRICE(50), "rewards": [HINTS(1), GEMS(1)] })");
  Cell("Hints").OnInfoClick();
  // An item with a single kind of reward is only explained, in a plain dialog, so accepting it
  // buys nothing. Duo has two rewards and gets the dialog with a buy button.
  EXPECT_EQ(ActiveDialog(), "ConfirmDialog");
  Accept();

  Cell("Duo").OnInfoClick();
  stage.Wait(0.5f);
  stage.Tap("ShopItemInfoDialog/BuyButton").Wait(1);
  EXPECT_FALSE(World::Find<ShopItemInfoDialog>());
  Accept();
  // Had the first dialog sold the Hints, there would be 5 more, and the 40 gems left of 150 would
  // not pay for Duo at 50.
  EXPECT_EQ(Hints(), FIRST_HINTS + 1);
  EXPECT_EQ(ActiveDialog(), "");
  EXPECT_THAT(PurchaseEvents(), SizeIs(1));
}

TEST_F(ShopPage, APurchaseTellsAnalyticsNothingOfTheOneBefore) {
  Open(
      R"({ "name": "A", "category": "Gifts", "statType": "Big", "purchaseType": "IAP", "iapBundleName": "A" },
          { "name": "Plain", "category": "Gifts", "purchaseType": "Free", "rewards": [GEMS(1)] })",
      R"({ "name": "A", "androidProductId": "a", "type": "Consumable", "rewards": [GEMS(1)] })");
  // The order matters: the item with a statType and a bundle goes first, so that anything it left
  // behind would turn up in the row of the plain one.
  Cell("A").OnBuyButtonClick();
  Shop::Pay(stage);
  Cell("Plain").OnBuyButtonClick();

  // Either word is enough to match, so the negated form below demands that both are absent.
  const auto tellsOfA = testing::AnyOf(HasSubstr("statType"), HasSubstr("bundleName"));
  EXPECT_THAT(Rows("economy_transactions", "PurchaseIAP"), ElementsAre(tellsOfA));
  EXPECT_THAT(Rows("economy_transactions", "FreeShopItem"),
              ElementsAre(AllOf(HasSubstr(R"("shopCategory":"Gifts")"), testing::Not(tellsOfA))));
}

class ShopCarousel : public ShopPage {
 protected:
  void OpenWith(const std::string& items, const std::string& bundles = "") {
    stage.Provide("data/config/ShopCarouselConfig.json",
                  R"({ "scrollDelay": 5, "interactionDelay": 10, "defaultShopItemName": "Spare" })");
    // Spare is appended after a comma, so items must not be empty. Its category is not the
    // carousel's, so it can get there only as the default item.
    Open(items + R"(, { "name": "Spare", "category": "Old", "prereqs": [UNTIL(NoSpare)] })", bundles);
  }
  ShopCarouselPanel& Carousel() {
    // The carousel hides itself when it has nothing to show, and tests look at it in that state
    // too.
    return *page->GetComponentInChildren<ShopCarouselPanel>(/*includeInactive=*/true);
  }
  int PageAfter(float seconds) {
    stage.Wait(seconds);
    return Carousel().currPosition();
  }
};

TEST_F(ShopCarousel, TurnsByItselfWhileInViewAndWaitsAfterATouch) {
  OpenWith(
      R"({ "name": "A", "category": "Carousel" }, { "name": "B", "category": "Carousel" }, { "name": "C", "category": "Carousel" })");
  // With a scrollDelay of 5 the page is still 0 after 4 seconds and has turned by 6. Two taps to
  // the left then go from 1 over 0 round to 2.
  EXPECT_EQ(PageAfter(4), 0);
  EXPECT_EQ(PageAfter(2), 1);
  stage.Tap("LeftArrow").Tap("LeftArrow");
  // A touch is followed by the interactionDelay of 10: nothing moves at 9.5 seconds, and by 10.5
  // the last page has turned over to the first.
  EXPECT_EQ(PageAfter(9.5f), 2);
  EXPECT_NEAR(Cell("C").Place().Position().x, 540, 2);
  EXPECT_EQ(PageAfter(1), 0);

  stage.Tap("HomeTab");
  // Seven seconds would be enough for another turn if the carousel went on while out of view.
  EXPECT_EQ(PageAfter(7), 0);
}

TEST_F(ShopCarousel, GetsArrowsAndDotsWithItsSecondPage) {
  // B can't be sold before the store has answered, so the page opens with A alone. The limit of 60
  // in the wait below has to exceed this delay.
  LocalStore::instance().On(LocalStore::Step::Inventory).Delay(40).Times(1);
  OpenWith(
      R"({ "name": "A", "category": "Carousel" }, { "name": "B", "category": "Carousel", "purchaseType": "IAP", "iapBundleName": "B" })",
      R"({ "name": "B", "androidProductId": "b", "type": "Consumable", "rewards": [GEMS(1)] })");
  const auto showsWayOn = [&] {
    return Carousel().rightArrow->IsActive() && Carousel().dotLayout->IsActive();
  };
  EXPECT_EQ(Carousel().numPositions(), 1);
  EXPECT_FALSE(showsWayOn());
  stage.WaitUntil([] { return IsActive("B"); }, "the store's products", 60);
  stage.Wait(1.1f);
  EXPECT_TRUE(showsWayOn());
}

TEST_F(ShopCarousel, FallsBackOnItsDefaultItemOnce) {
  OpenWith(R"({ "name": "A", "category": "Carousel", "prereqs": [UNTIL(NoA)] })");
  EXPECT_FALSE(Carousel().leftArrow->IsActive());
  User().SetFlag("NoA", true);
  // Long enough for more than one refresh. The count of 2, the hidden A and Spare, shows that the
  // default was not added again.
  stage.Wait(2.1f);
  EXPECT_TRUE(Carousel().GetCell("Spare")->IsActive());
  EXPECT_EQ(Carousel().GetCellCount(), 2);

  User().SetFlag("NoSpare", true);
  // With the default gone as well the whole panel hides, and it must still notice when A returns.
  stage.Wait(1.1f);
  EXPECT_FALSE(Carousel().IsActive());
  User().SetFlag("NoA", false);
  stage.Wait(1.1f);
  EXPECT_TRUE(Cell("A").IsActive());
}

using ShopInALevel = ShopFixture;

TEST_F(ShopInALevel, WhoCantPayGetsTheGemsAndIsBackInTheLevelAfterBuying) {
  Crossword::Play(Home::Start(stage), Crossword::Draw("STONE/..N../.NET."));
  // With a video on offer, the empty dialog at the end shows that it was held back, not that there
  // was none.
  Ads::OfferVideo("ShopDialogClose");
  Manager().DisplayNotEnoughResources(Item("Kit"), "Test");
  Accept();
  const Ref<ShopDialog> dialog = stage.WaitFor<ShopDialog>();
  ASSERT_THAT(dialog->GetCellIds(), ElementsAre("Premium"));
  // The cell is looked up at each tap, through a dialog that has to survive the declined payment.
  const auto tapBuy = [&] { stage.Tap(*dialog->GetCell("Premium")->GetCell("GemHandful")->buyButton); };

  tapBuy();
  Shop::Decline(stage);
  EXPECT_EQ(ActiveDialog(), "ShopDialog");
  EXPECT_THAT(PurchaseEvents(), IsEmpty());
  tapBuy();
  Shop::Pay(stage);
  Home::HearQuillOut(stage);
  stage.Wait(1);
  EXPECT_EQ(ActiveDialog(), "") << "nor is a video offered";
  EXPECT_EQ(Gems(), FIRST_GEMS + GemsIn("GemHandful"));
  EXPECT_THAT(PurchaseEvents(), SizeIs(1));
}

TEST_F(ShopInALevel, WhoLeavesWithoutAPurchaseMayWatchAVideo) {
  Home::Start(stage);
  Ads::OfferVideo("ShopDialogClose");
  // The empty name makes no shelf: three entries, two cells.
  DialogHelper::DisplayShopDialog({"Helpers", "", "Premium"}, "Test", /*hideCurrentDialog=*/false,
                                  /*closeAfterSuccessfulPurchase=*/false);
  stage.Wait(1);
  EXPECT_EQ(ShopDialog::GetInstance()->GetCellCount(), 2);
  stage.Tap("ShopDialog/CloseButton").Wait(0.5f);
  Accept();
  Ads::WatchVideo(stage);
  EXPECT_GT(Gems(), FIRST_GEMS);
}

TEST_F(ShopInALevel, WhoHasPaidIsNotOfferedAVideoWhileThePurchaseIsBeingSaved) {
  Home::Start(stage);
  Ads::OfferVideo("ShopDialogClose");
  DialogHelper::DisplayShopDialog({"Premium"}, "Test", /*hideCurrentDialog=*/false,
                                  /*closeAfterSuccessfulPurchase=*/false);
  stage.Wait(1);
  // Holds back the save for longer than the rest of the test is meant to take, so the dialog is
  // closed while the purchase is still pending.
  LocalBackend::instance().On<UpdateUserDataRequest>().Delay(30);
  stage.Tap(*ShopDialog::GetInstance()->GetCell("Premium")->GetCell("GemHandful")->buyButton);
  Shop::Pay(stage);
  Home::HearQuillOut(stage);
  stage.Wait(1);
  stage.Tap("ShopDialog/CloseButton").Wait(1);
  // Checks the premise first: if the save had already gone through, the missing video offer would
  // prove nothing about a pending purchase.
  ASSERT_TRUE(IAPManager::instance().HasPendingPurchase());
  EXPECT_EQ(ActiveDialog(), "");
}

TEST_F(ShopInALevel, ANoToTheVideoCountsForTheDay) {
  stage.Amend("data/config/RewardVideosConfig.json", R"({ "prereqs": [] })");
  Home::Start(stage);
  // Not a mere question: when the offer appears it is also turned down, and that refusal is what
  // the next call meets. The three calls must stay in this order.
  const auto isAskedOnClosing = [&] {
    DialogHelper::DisplayShopDialog({"Premium"}, "Test", /*hideCurrentDialog=*/false,
                                    /*closeAfterSuccessfulPurchase=*/false);
    stage.Wait(1);
    stage.Tap("ShopDialog/CloseButton").Wait(1);
    const bool isAsked = ActiveDialog() == "NarratorConfirmDialog";
    if (isAsked) stage.Tap("NarratorConfirmDialog/CloseButton").Wait(0.5f);
    return isAsked;
  };
  EXPECT_TRUE(isAskedOnClosing());
  EXPECT_FALSE(isAskedOnClosing());
  // Twenty hours are enough for the offer to return; it need not be a full day.
  SkipSeconds(20 * 3600);
  EXPECT_TRUE(isAskedOnClosing());
}

TEST_F(ShopInALevel, APurchaseFromTheInfoDialogIsCelebratedAndNoVideoOffered) {
  Home::Start(stage);
  Progress::GoToLevel(30);
  // Enough gems for the Kit, so that the purchase isn't diverted to the dialog for those who can't
  // pay.
  SetAmount("Premium", 1000);
  Ads::OfferVideo("ShopDialogClose");
  // The dialog stays open after the purchase, which keeps the cell reference valid for the checks
  // on its particles.
  DialogHelper::DisplayShopDialog({"Helpers"}, "Test", /*hideCurrentDialog=*/false,
                                  /*closeAfterSuccessfulPurchase=*/false);
  stage.Wait(1);
  ShopItemCell& cell = *ShopDialog::GetInstance()->GetCell("Helpers")->GetCell("Kit");
  cell.OnInfoClick();
  stage.Wait(0.5f);
  stage.Tap("ShopItemInfoDialog/BuyButton").Wait(0.5f);
  Accept();
  EXPECT_TRUE(cell.cheerParticles->IsPlaying());
  EXPECT_FALSE(World::Find<Doober>()) << "it would land on the offers that hide its counter";
  stage.Tap("ShopDialog/CloseButton").Wait(1);
  EXPECT_EQ(ActiveDialog(), "");
}

TEST_F(ShopInALevel, WhatTheStoreHasNotGotIsNotOffered) {
  // Refused before the start, so no product ever arrives and the gem shelf has nothing to sell.
  // Accepting then opens no shop, unlike in the test where the store answers.
  LocalStore::instance().On(LocalStore::Step::Inventory).Refuse();
  Crossword::Play(Home::Start(stage), Crossword::Draw("STONE/..N../.NET."));
  Manager().DisplayNotEnoughResources(Item("Kit"), "Test");
  Accept();
  EXPECT_EQ(ActiveDialog(), "") << "they will come as you play";
}

class ShopOffers : public ShopFixture {
 protected:
  static ShopInterstitialManager& Offers() { return ShopInterstitialManager::instance(); }
  // Goes to level 21, where the offer begins, before opening the screen that carries its button.
  // The three seconds give an unasked dialog time to appear, if there were one.
  void OpenStarterOffer() {
    Home::Start(stage);
    Progress::GoToLevel(21);
    Home::Open<MainHomeScreenPanel>(stage);
    stage.Wait(3);
    EXPECT_EQ(ActiveDialog(), "") << "it never comes unasked";
    stage.Tap("OfferButton").Wait(0.5f);
  }
};

TEST_F(ShopOffers, TheFirstActiveOneWinsAndEndsAtTheEarlierOfItsTwoEnds) {
  // For the origin Test the list leads past an empty name, an unknown one and an offer whose item
  // doesn't exist, to A. An origin that isn't listed gives null.
  stage.Provide("data/config/ShopInterstitialsConfig.json", Expand(R"({
    "interstitials": [ { "name": "Ghost", "shopItemName": "Nothing" }, { "name": "A", "shopItemName": "Hints", "prereqs": [UNTIL(NoA)] },
      { "name": "B", "shopItemName": "Hints", "prereqs": [
        { "$type": "TimerPrerequisite", "key": "ShopInterstitialFirstSeen_B", "period": 432000 },
        { "$type": "StartEndPrerequisite", "start": "2025-12-01 00:00:00", "end": "2026-01-20 00:00:00" }] } ],
    "interstitialNamesByOrigin": { "Test": ["", "Unknown", "Ghost", "A", "B"] } })"));
  Home::Start(stage);
  EXPECT_EQ(Offers().GetActiveShopInterstitialConfigForOrigin("Test")->name, "A");
  EXPECT_EQ(Offers().GetActiveShopInterstitialConfigForOrigin("Elsewhere"), nullptr);
  User().SetFlag("NoA", true);
  const auto offer = Offers().GetActiveShopInterstitialConfigForOrigin("Test");

  DialogHelper::DisplayInterstitialDialog(offer, "Test");
  SkipSeconds(1000);
  DialogHelper::DisplayInterstitialDialog(offer, "Test");
  // The first showing starts the 432000 seconds and the second, 1000 seconds later, doesn't
  // restart them: 431000 remain. Last seen and the counter do move with each showing.
  EXPECT_EQ(offer->GetSecondsUntilExpiration(), 431000);
  EXPECT_EQ(User().GetTimer("ShopInterstitialLastSeen_B"), ServerTime());
  EXPECT_EQ(Offers().GetInterstitialSeenCounter("B"), 2);

  SkipSeconds(17 * 86400);
  // Restarting the timer puts its end five days off, so less than three days left can only come
  // from the fixed date of 20 January.
  User().SetTimer("ShopInterstitialFirstSeen_B", ServerTime());
  EXPECT_THAT(offer->GetSecondsUntilExpiration(), AllOf(Gt(0), Lt(3 * 86400)));
}

TEST_F(ShopOffers, ANewPlayerIsOfferedNothing) {
  Home::Start(stage);
  // One level short of the offer's start.
  Progress::GoToLevel(20);
  EXPECT_EQ(Offers().GetActiveShopInterstitialConfigForOrigin("MainHomeScreenPanel"), nullptr);
  EXPECT_FALSE(IsActive("StarterParcel"));
}

TEST_F(ShopOffers, TheDialogStaysTwoSecondsAndGoesWithItsOffer) {
  OpenStarterOffer();
  const Ref<ShopInterstitialDialog> dialog = stage.WaitFor<ShopInterstitialDialog>();
  EXPECT_FALSE(dialog->closeButton->IsActive());
  // Called while the button is still hidden. The dialog outlasts it, as its button is read again
  // two seconds later.
  dialog->OnCloseButtonClick();
  stage.Wait(2);
  EXPECT_TRUE(dialog->closeButton->IsActive());
  EXPECT_THAT(Rows("nav_actions", "dismissed"), SizeIs(1));

  // Seven days are the offer's whole time, so the open dialog and the button on the screen behind
  // it both have to go. The Ref then tests false.
  SkipSeconds(7 * 86400);
  stage.Wait(1.5f);
  EXPECT_FALSE(dialog);
  EXPECT_FALSE(stage.Find("OfferButton").IsActive());
}

TEST_F(ShopOffers, OneThatWasFirstSeenWhileTheDateWasAheadHasAllItsTimeWhenItIsSetRight) {
  constexpr int64_t HOUR = 3600, WEEK = 7 * 24 * HOUR;
  Home::Start(stage);
  Progress::GoToLevel(21);
  const auto offer = Offers().GetShopInterstitialConfigByName("Starter");
  // From hours to years ahead. Taken literally, a first sight 3 hours (10800 seconds) in the
  // future would leave 615600 seconds; the offer must show 604800, one week.
  for (const int64_t ahead : {3 * HOUR, 3 * WEEK, 300 * WEEK}) {
    SCOPED_TRACE(ahead);
    User().SetTimer("ShopInterstitialFirstSeen_Starter", ServerTime() + ahead);
    EXPECT_TRUE(Offers().IsInterstitialConfigActive(offer));
    EXPECT_TRUE(IsActive("StarterParcel"));
    EXPECT_EQ(offer->GetSecondsUntilExpiration(), WEEK);
    // Moves past the end even when counted from the false date. The next round sets its timer from
    // the clock as it then stands.
    SkipSeconds(ahead + WEEK);
    EXPECT_FALSE(Offers().IsInterstitialConfigActive(offer));
    EXPECT_FALSE(IsActive("StarterParcel"));
  }
}

TEST_F(ShopOffers, BuyingClosesTheDialogAndEndsTheOffer) {
  OpenStarterOffer();
  // Read before the purchase, so the check counts just what the parcel adds.
  const int gems = Gems();
  stage.Tap("ShopInterstitialDialog/BuyButton").Wait(0.5f);
  // The offer closes on the tap and not on the payment: the store's sheet is still waiting for its
  // answer here.
  EXPECT_EQ(ActiveDialog(), "");
  Shop::Pay(stage);
  stage.Wait(1.5f);
  EXPECT_EQ(Gems(), gems + GemsIn("StarterParcel"));
  EXPECT_THAT(PurchaseEvents(), SizeIs(1));
  EXPECT_FALSE(stage.Find("OfferButton").IsActive());
}

using ShopChannels = ShopFixture;

TEST_F(ShopChannels, AButtonTakesTheCurrentOfferAndItsTimerGrowsUrgent) {
  using enum ShopChannelItemButton::TimerState;
  auto& home = Home::Load(Home::Start(stage));
  auto& panel = Template<ShopChannelPanel>("ShopChannelPanel").Copy(&home.Owner());
  ShopChannelItemButton& button = *panel.shopChannelItemButtons.front();
  const auto populate = [&] {
    // Starts as true so that the check below proves that Populate has written to it.
    bool isInterstitial = true;
    panel.Populate(isInterstitial);
    EXPECT_FALSE(isInterstitial);
    return button.shopChannelItemConfig() ? button.shopChannelItemConfig()->name : "";
  };
  const ShopChannelConfig& channel = *Manager().GetShopChannelConfig("Helpers");
  EXPECT_EQ(populate(), "");
  EXPECT_TRUE(Manager().TryActivateNextChannelItem(channel));
  // Refused because the first item is still running; a channel has one at a time.
  EXPECT_FALSE(Manager().TryActivateNextChannelItem(channel));
  EXPECT_TRUE(Manager().IsChannelConfigActive(channel));
  EXPECT_EQ(populate(), "Hints");

  // The steps add up to 17999, 18000 and 21000 seconds. Counted back from 21600, where the offer
  // is found over, 3601, 3600 and 600 seconds are left, so the look changes at exactly one hour.
  for (const auto& [seconds, look] : {std::pair(17999, Default), {1, Expectant}, {3000, Imminent}}) {
    SkipSeconds(seconds);
    // The clock has jumped without a frame being played, so the button is told to look at it.
    button.RefreshTimer();
    EXPECT_EQ(button.timerState(), look);
  }
  SkipSeconds(600);
  EXPECT_EQ(populate(), "");
  EXPECT_FALSE(Manager().IsChannelConfigActive(channel));
  // The channel moves on to its next item instead of repeating Hints.
  Manager().TryActivateNextChannelItem(channel);
  EXPECT_EQ(populate(), "Wands");

  button.TryAnimateIn();
  stage.Wait(6);
  EXPECT_TRUE(button.IsHidden());
  // Exactly the price, so a balance of 0 shows that it was taken once and in full. The click goes
  // to the handler, since the button has hidden itself by now.
  SetAmount("Premium", Item("Wands")->resourceCost->GetActualAmount());
  button.OnClick();
  Accept();
  EXPECT_EQ(Gems(), 0);
  EXPECT_THAT(PurchaseEvents(), SizeIs(1));
}

}  // namespace
