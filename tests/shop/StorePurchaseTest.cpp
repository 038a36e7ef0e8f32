/*
 * Plays purchases through the running game against a simulated store, backend and publisher, and
 * checks what the player ends up with. A purchase is asked for, paid for on the sheet, granted,
 * saved, and then consumed in the store, and the tests break that chain at one point after
 * another: answers that are late, missing, doubled or refused, a change of player, a relaunch.
 * Most checks compare gems with what one grant is worth, and count what the store still holds as
 * owned. The mishaps are set before the step that they are to hit, and Settle lets the game come
 * to rest before the results are read.
 */
#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/ContentHash.h"
#include "engine/system/Files.h"
#include "foundation/startup/GameManager.h"
#include "modes/blitz/Blitz.h"
#include "platform/LocalCrashReporter.h"
#include "platform/LocalStoreSheet.h"
#include "save/SessionFixture.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "shop/ShopFixture.h"
#include "shop/core/IAPPlatformManager.h"
#include "stage/Sleep.h"
#include "ui/dialogs/ConfirmDialog.h"

using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not,
    testing::PrintToString, testing::SizeIs;
using Step = LocalStore::Step;

namespace {

// Offers two products whose rewards tell them apart in a sum: A gives 1000 gems and can be bought
// again, B gives 10 gems and 7 hints and is limited to one. FIRST_GEMS + 1010 thus means that each
// was granted once, and + 2000 that A was granted twice.
class StorePurchases : public ShopFixture {
 protected:
  StorePurchases() {
    Provide(
        R"({ "name": "A", "category": "Premium", "purchaseType": "IAP", "iapBundleName": "A" },
               { "name": "B", "category": "Premium", "purchaseType": "IAP", "iapBundleName": "B" })",
        R"({ "name": "A", "androidProductId": "a", "type": "Consumable", "realMoneyValue": 499, "rewards": [GEMS(1000)] },
               { "name": "B", "androidProductId": "b", "type": "NonConsumable", "realMoneyValue": 499,
                 "purchaseCountLimit": 1, "rewards": [GEMS(10), HINTS(7)] })");
  }

  static LocalStore& Store() { return LocalStore::instance(); }
  static IAPManager& IAP() { return IAPManager::instance(); }
  static size_t CountOwned() { return Store().Till().GetOwned().size(); }
  // A mark is a tag on the user that says that a purchase has been granted but not yet consumed.
  // It keeps the purchase from being granted again when the store lists it once more, and has to
  // go when the store has consumed it.
  static bool HasMarks() {
    return std::ranges::any_of(*User().GetTags(),
                               [](const auto& tag) { return tag.first.starts_with("IAPGranted_"); });
  }

  // Waits for both conditions, since a relaunch or a change of player can leave the game unready
  // while no purchase is pending. It does not tell how a purchase ended: one that was given up
  // after a timeout settles too, so the callers check gems, completions and what is owned.
  void Settle() {
    stage.WaitUntil([] { return GameManager::IsReady() && !IAP().HasPendingPurchase(); },
                    "the purchases to end");
  }
  void BuyAndPay(const std::string& name) {
    Buy(name);
    Shop::Pay(stage);
  }
  // Coming back from the pause makes the game ask the store for its list, so a short Sleep(1)
  // serves the tests as a way to trigger that request.
  void Sleep(float seconds) {
    stage.Pause();
    SleepFor(seconds);
    stage.Resume();
  }
  // What the store still holds as owned is listed again at the new start, so this shows whether an
  // unfinished purchase is granted exactly once.
  void Relaunch() {
    stage.Quit().Start();
    Settle();
  }
  void SwitchTo(const std::string& player) {
    LocalPublisher::instance().SignIn(player);
    // The second gives the game time to notice the new player. Without it, the wait for readiness
    // could end at once, with the previous player's session still in place.
    stage.Wait(1);
    stage.WaitUntilReady();
  }
  /// Gives the account that has asked for the purchase, and that the backend no longer knows.
  std::string BuyAndLoseAccount() {
    Home::Start(stage);
    Buy("A");
    // Declining leaves nothing in the store, so the purchase that a test later leaves there for
    // this account is the sole one.
    Shop::Decline(stage);
    const std::string account = PlayFabManager::instance().playFabId;
    stage.Quit();
    auto& backend = LocalBackend::instance().Store();
    // The file is removed while the game is stopped and the store closed, so the next start finds
    // a backend that knows no player.
    backend.Close();
    std::filesystem::remove(backend.File());
    return account;
  }
  // Gives the publisher's user an account with a saved game in it, if a small one. AddPlayer alone
  // would leave the account without user data.
  static void PlayElsewhereAs(int64_t publisherUser) {
    auto& backend = LocalBackend::instance().Store();
    backend.UpdateUserData(backend.AddPlayer(Credential::Publisher(std::to_string(publisherUser))),
                           {{"user", R"({"statistics":{"SpellWordCount":{"game":1}}})"}});
  }
};

TEST_F(StorePurchases, AreGrantedThenSavedAndOnlyThenConsumed) {
  Home::Start(stage);
  EXPECT_EQ(IAP().GetFormattedProductPrice("A"), "$4.99");
  // Each save now takes 3 seconds. The one started next does not contain B's reward, so B has to
  // wait for a second save, which ends some 6 seconds in. The check after 4 seconds falls between
  // the two and must still find B owned.
  LocalBackend::instance().On<UpdateUserDataRequest>().Delay(3);
  SessionManager::instance().SaveUserImmediately();  // one that is in the way
  BuyAndPay("B");
  EXPECT_EQ(Hints(), FIRST_HINTS + 7);
  EXPECT_EQ(ActiveDialog(), "RewardsNarratorDialog");
  // A second purchase is turned away while the first is unsaved, which is why the gems below come
  // from B alone.
  Buy("A");
  EXPECT_TRUE(HasLogged("Pending purchase in progress"));
  stage.Wait(4);
  EXPECT_EQ(CountOwned(), 1u) << "the first save did not have it";
  EXPECT_EQ(completions, 0);

  Settle();
  EXPECT_EQ(CountOwned(), 0u);
  EXPECT_EQ(completions, 1);
  EXPECT_FALSE(HasMarks());
  EXPECT_FALSE(IsActive("B"));
  // The 10 gems of B count as bought, and the money counter takes the product's realMoneyValue of
  // 499, the same number that is shown as $4.99 for A.
  EXPECT_EQ(ResourceManager::instance().GetResourceBought("Premium"), 10);
  EXPECT_EQ(User().GetCounter("B_purchase_counter"), 1);
  EXPECT_EQ(IAP().GetRealMoneySpentCounter(), 499);
  EXPECT_TRUE(User().GetFlag("IsPayer"));
  EXPECT_GT(User().GetTimer("MostRecentPurchaseTime_B"), 0);
  // The store's id is the catalogue's androidProductId with the game's prefix, so "b" becomes
  // "com.ringspell.game.b". Tests that talk to the store directly use the long form.
  EXPECT_EQ(User().GetTag("LastNonConsumableBundleProductId"), "com.ringspell.game.b");
  EXPECT_THAT(Rows("economy_transactions", "PurchaseIAP"),
              ElementsAre(HasSubstr(R"("bundleType":"NonConsumable")")));

  const StorePurchase sold = Store().Till().GetSold().at(0);
  // Searches the crash reporter's records and the log together, so a signature that got into
  // either fails the test. Finding "startCheckout" proves that there was something to search.
  const std::string logs =
      WriteJson(Value(LocalCrashReporter::instance().Records())) + PrintToString(LoggedLines());
  EXPECT_THAT(logs,
              AllOf(HasSubstr("startCheckout"), Not(HasSubstr(sold.signature)), Not(HasSubstr("TEST."))));
}

TEST_F(StorePurchases, ThatAreDeclinedOrRefusedAreNotReportedAsBought) {
  Home::Start(stage);
  // Counts the event on top of the count that the fixture keeps, so the one purchase that succeeds
  // at the end brings completions to 2, while the three that fail before it must leave both counts
  // at 0.
  ShopManager::purchaseCompleteEvent.Add(Manager(), [this](const auto&) { ++completions; });
  Buy("A");
  stage.WaitFor<LocalStoreSheet>();
  stage.Tap(Vector2{10, 950});  // the second tap of a double tap must not close it
  Shop::Decline(stage);
  Buy("A");
  stage.Key(Key::Escape).Wait(0.5f);
  EXPECT_EQ(ActiveDialog(), "") << "the back key was the sheet's alone";
  Store().On(Step::Buy).Refuse().Times(1);
  BuyAndPay("A");

  EXPECT_EQ(completions, 0);
  EXPECT_EQ(Gems(), FIRST_GEMS);
  // One record each for the declined sheet, the one closed by the back key, and the purchase that
  // the store refused after payment.
  EXPECT_THAT(LocalPublisher::instance().Records("purchaseFinish"), SizeIs(3));
  BuyAndPay("A");
  EXPECT_EQ(completions, 2);
}

TEST_F(StorePurchases, LeftInTheStoreAreGrantedOneByOnePastAnUnknownOne) {
  // "retired" is in no catalogue and lies between the two known products, so it shows that an
  // unknown one does not stop those behind it. It is never granted and stays the one parcel still
  // owned, even after the relaunch.
  for (const char* product : {"a", "retired", "b"}) Shop::LeaveInStore(product);
  LocalBackend::instance().On<UpdateUserDataRequest>().Delay(0.5f);
  stage.Start();
  Settle();

  EXPECT_EQ(Gems(), FIRST_GEMS + 1010);
  for (const char* window : {"RewardsNarratorDialog", "RewardsNarratorDialog", ""}) {
    stage.Wait(2);
    EXPECT_EQ(ActiveDialog(), window) << "one for each parcel";
    stage.Tap(Vector2{540, 200});
  }
  // Parcels that were found in the store leave the purchase counter at 0, whereas buying B in the
  // shop raises it to 1.
  EXPECT_EQ(User().GetCounter("B_purchase_counter"), 0);
  EXPECT_EQ(CountOwned(), 1u);
  Relaunch();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1010);
}

TEST_F(StorePurchases, CountOnceWhateverBecomesOfTheStoresAnswers) {
  const std::pair<Step, std::function<void(LocalStore::Mishap&)>> cases[] = {
      {Step::Consume, [](auto& mishap) { mishap.Refuse(); }},
      {Step::Consume, [](auto& mishap) { mishap.Stall(); }},
      {Step::Buy, [](auto& mishap) { mishap.DropAnswer(); }},
  };
  ExpectError("ConsumeFailure: ");
  Home::Start(stage);
  int expected = FIRST_GEMS;
  // The first two cases break after the grant, so the relaunch finds the purchase marked and
  // merely consumes it. In the third the game has heard nothing, and the relaunch makes the grant
  // itself, with its dialog. Either way the sum grows by 1000 a round, to FIRST_GEMS + 3000 at the
  // end.
  for (const auto& [step, harm] : cases) {
    harm(Store().On(step).Times(1));
    BuyAndPay("A");
    EXPECT_EQ(CountOwned(), 1u);
    Relaunch();
    EXPECT_EQ(Gems(), expected += 1000);
    EXPECT_EQ(ActiveDialog().empty(), step == Step::Consume) << "only a new grant is news";
    EXPECT_EQ(CountOwned(), 0u);
    EXPECT_FALSE(HasMarks());
  }
}

TEST_F(StorePurchases, AConsumptionThatIsNeverAnsweredDoesNotCloseTheShop) {
  ExpectError("ConsumeFailure: The store does not answer.");
  Home::Start(stage);
  Store().On(Step::Consume).Stall().Times(1);
  BuyAndPay("A");
  // This ends although the consumption has no answer, because the game gives up waiting and logs
  // the announced error. The purchase counts as complete, since its reward was granted, and the
  // relaunch later consumes what is left of it.
  Settle();
  EXPECT_EQ(completions, 1);

  BuyAndPay("B");
  Settle();
  EXPECT_EQ(completions, 2);
  Relaunch();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1010);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, AStoreThatNeverAnswersDoesNotCloseTheShopForGood) {
  // Gives no title when another dialog or none is active, so the comparisons below fail instead of
  // following a null pointer.
  const auto title = [] {
    const auto* alert = dynamic_cast<ConfirmDialog*>(ViewManager::instance().activeDialog());
    return alert ? alert->options.titleText : std::nullopt;
  };
  Home::Start(stage);
  Store().On(Step::Buy).Stall().Times(1);
  Buy("A");
  // The timeout does not run while the sheet is open. It starts with the payment, after which the
  // stalled store has TIMEOUT seconds to answer.
  stage.Wait(IAPPlatformManager::TIMEOUT + 5);
  EXPECT_TRUE(IAP().HasPendingPurchase()) << "the player may take their time";
  Shop::Pay(stage);
  Buy("A");
  EXPECT_EQ(title(), "One at a time");

  stage.Tap("AcceptButton").Wait(IAPPlatformManager::TIMEOUT);
  EXPECT_EQ(title(), "No answer");
  EXPECT_FALSE(IAP().HasPendingPurchase());
  // The stalled purchase never comes to anything, so the 1000 gems are this one's, which also
  // proves that the shop sells again after the alert.
  BuyAndPay("A");
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
}

TEST_F(StorePurchases, ArriveHoweverLateThePlayerOrTheStoreAnswers) {
  // Four seconds beyond the timeout, so that an answer with this delay arrives when the game has
  // already stopped waiting for it.
  constexpr float LATE = IAPPlatformManager::TIMEOUT + 4;
  Home::Start(stage);
  Buy("A");
  stage.WaitFor<LocalStoreSheet>();
  Sleep(LATE);
  Shop::Pay(stage);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000) << "they had looked for their card";

  Store().On(Step::Buy).Delay(LATE).Times(1);
  BuyAndPay("A");
  stage.Wait(LATE);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 2000) << "the store had taken its time";

  Store().On(Step::Buy).Delay(LATE).Refuse().Times(1);
  BuyAndPay("A");
  // After LATE - 1 seconds the first request has timed out, so B can be asked for. The refusal of
  // A falls due one second into the next wait, while B's sheet is open, and must not be taken for
  // an answer to B.
  stage.Wait(LATE - 1);
  Buy("B");
  stage.Wait(2);
  EXPECT_TRUE(IAP().HasPendingPurchase()) << "it was the first that was refused";
  Shop::Pay(stage);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 2010);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, ThatTheStoreListsBeforeItsAnswerCountOnce) {
  Home::Start(stage);
  // OutOfOrder lets the list overtake the answer. The purchase is granted from the list that the
  // sleep brings, and the answer that follows after 5 seconds tells of the same one again, so 1000
  // gems are right and 2000 would be a double grant.
  Store().On(Step::Buy).Delay(5).OutOfOrder().Times(1);
  BuyAndPay("A");
  Sleep(1);  // after which the store is asked what it has sold
  stage.Wait(6);
  Settle();
  stage.Wait(1);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, ArriveThoughTheOnlyAnswerThatTellsOfThemIsNotAwaited) {
  Home::Start(stage);
  Store().On(Step::Buy).Delay(IAPPlatformManager::TIMEOUT + 5).OutOfOrder().Times(1);
  // Three refusals use up the attempts that the game makes to fetch the list, so after the timeout
  // just the late answer is left to tell of the purchase. It comes at TIMEOUT + 5, between the
  // check at + 4 and the end of the next wait at + 6.
  Store().On(Step::Inventory).Refuse().Times(3);
  BuyAndPay("A");
  stage.Wait(IAPPlatformManager::TIMEOUT + 4);
  EXPECT_EQ(Gems(), FIRST_GEMS);
  stage.Wait(2);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000) << "the answer to a request that was given up";

  // This list is asked for before the second purchase and so cannot contain it. It arrives while a
  // newer one is awaited, and must not make the game ignore the newer one when that comes.
  Store().On(Step::Inventory).Delay(8).OutOfOrder().Times(1);
  Sleep(1);
  Store().On(Step::Buy).DropAnswer().Times(1);
  BuyAndPay("A");
  Store().On(Step::Inventory).Delay(9).OutOfOrder().Times(1);
  // With no count given, this refuses each request after the one delayed by 9 seconds. The answer
  // to the purchase is dropped as well, so that one list is the sole source of the second 1000
  // gems.
  Store().On(Step::Inventory).Refuse();
  Sleep(1);
  stage.Wait(IAPPlatformManager::TIMEOUT + 2);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 2000) << "an older list had come in place of this one";
}

TEST_F(StorePurchases, ThatAreMissingInAnOldListAreAskedForOnceMore) {
  Home::Start(stage);
  // The sleep asks for a list before the purchase is made, and it arrives at about TIMEOUT + 5
  // without it. The game must not conclude from its absence that nothing was bought, but ask
  // again, and the second list is not delayed.
  Store().On(Step::Inventory).Delay(IAPPlatformManager::TIMEOUT + 5).Times(1);
  Sleep(1);
  Store().On(Step::Buy).DropAnswer().Times(1);
  BuyAndPay("A");
  stage.Wait(IAPPlatformManager::TIMEOUT + 6);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
}

TEST_F(StorePurchases, CountOnceHoweverTheStoreWordsThem) {
  ExpectError("ConsumeFailure: The store is not available.");
  Home::Start(stage);
  Store().On(Step::Consume).Refuse().Times(1);
  BuyAndPay("A");
  Settle();
  const StorePurchase sold = Store().Till().GetOwned().at(0);
  // The same purchase with a space before its record. Anything that compares the text of records
  // would take it for a new one and grant it again, so purchases must be recognised by what the
  // record says.
  IAP().ProcessPendingProvisions({{{.productId = sold.productId, .purchaseData = ' ' + sold.purchaseJson}}});
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_FALSE(HasMarks());

  const StorePurchase older = Shop::LeaveInStore("a");  // granted by a game that marked the whole record
  // Marks in this older form, a hash of the whole record, must still be honoured: the purchase is
  // consumed without a grant, and its mark is removed.
  User().SetTag("IAPGranted_" + ContentHash::Of(older.purchaseJson).ToString(), "A");
  Sleep(1);
  stage.WaitUntil([] { return CountOwned() == 0; }, "the store to tick it off");
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_FALSE(HasMarks());
}

TEST_F(StorePurchases, OneThatIsLateInterruptsNoRun) {
  Home::Start(stage);
  Store().On(Step::Buy).Delay(IAPPlatformManager::TIMEOUT + 10).Times(1);
  BuyAndPay("A");
  // One second past the timeout the game has given up waiting, and what it shows for that is
  // closed before the run. The answer then comes during the run.
  stage.Wait(IAPPlatformManager::TIMEOUT + 1);
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  Blitz::Play(stage);
  EXPECT_EQ(Gems(), FIRST_GEMS);
  stage.Wait(10);
  Settle();
  // The gems are credited at once, even in the middle of the run. Just the dialog is held back
  // until the player is home.
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(ActiveDialog(), "");
  Home::Load(stage);
  stage.WaitUntil([] { return ActiveDialog() == "RewardsNarratorDialog"; }, "the parcel");
}

TEST_F(StorePurchases, ThanksForOneThatThePlayerDidNotWaitForComeAfterTheRun) {
  Home::Start(stage);
  // Unlike a purchase that timed out, this one is still awaited when the run begins, since 8
  // seconds lie within the timeout. Its thanks must wait for the end of the run all the same.
  Store().On(Step::Buy).Delay(8).Times(1);
  BuyAndPay("A");
  Blitz::Play(stage);
  EXPECT_TRUE(IAP().HasPendingPurchase());
  Settle();
  stage.Wait(1);
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(ActiveDialog(), "");
  Home::Load(stage);
  stage.WaitUntil([] { return ActiveDialog() == "RewardsNarratorDialog"; }, "the thanks");
}

TEST_F(StorePurchases, TheAlertOfASilentStoreInterruptsNoRunAndGoesWhenItAnswers) {
  Home::Start(stage);
  Store().On(Step::Buy).Delay(IAPPlatformManager::TIMEOUT + 3).Times(1);
  BuyAndPay("A");
  // The alert appears at TIMEOUT, and the answer at TIMEOUT + 3 takes it away. The tap below
  // closes the rewards, and an alert that had merely been covered would then show itself.
  stage.Wait(IAPPlatformManager::TIMEOUT + 1);
  EXPECT_EQ(ActiveDialog(), "ConfirmDialog");
  stage.WaitUntil([] { return ActiveDialog() == "RewardsNarratorDialog"; }, "the parcel");
  stage.Wait(2);
  stage.Tap(Vector2{540, 200}).Wait(1);
  EXPECT_EQ(ActiveDialog(), "") << "nothing lay below it";

  Store().On(Step::Buy).Stall().Times(1);
  BuyAndPay("A");
  Blitz::Play(stage);
  // The timeout passes during the run. The purchase ends there, but its alert is put off until the
  // player is home.
  stage.Wait(IAPPlatformManager::TIMEOUT);
  EXPECT_FALSE(IAP().HasPendingPurchase());
  EXPECT_EQ(ActiveDialog(), "");
  Home::Load(stage);
  stage.WaitUntil([] { return ActiveDialog() == "ConfirmDialog"; }, "the alert");
}

TEST_F(StorePurchases, OneThatIsNotTickedOffIsSpokenOfAfterTheRun) {
  ExpectError("ConsumeFailure: ");
  Home::Start(stage);
  // The refusal comes 15 seconds after the grant, so that the rewards can be closed and a run
  // begun while the consumption is still pending.
  Store().On(Step::Consume).Refuse().Delay(15).Times(1);
  BuyAndPay("A");
  stage.Wait(1);
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  Blitz::Play(stage);
  EXPECT_TRUE(IAP().HasPendingPurchase());
  Settle();
  stage.Wait(1);
  EXPECT_EQ(ActiveDialog(), "");
  Home::Load(stage);
  stage.WaitUntil([] { return ActiveDialog() == "ConfirmDialog"; }, "the alert");
}

TEST_F(StorePurchases, ThatTheStoreSaysNothingOfAreFetchedFromIt) {
  ExpectError("ConsumeFailure: The store is not available.");
  Home::Start(stage);
  Store().On(Step::Buy).DropAnswer().Times(1);
  BuyAndPay("A");
  // Once the timeout has passed, the game asks the store for its list, which has the purchase
  // whose answer was dropped.
  stage.Wait(IAPPlatformManager::TIMEOUT + 1);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);

  Store().On(Step::Consume).Refuse().Times(1);
  BuyAndPay("A");
  Settle();
  BuyAndPay("A");  // which the store refuses, since it still holds the last one
  stage.Wait(1);
  // The first two purchases gave 1000 each. The third attempt gives nothing, but it makes the game
  // consume what the store still held, without granting it again.
  EXPECT_EQ(Gems(), FIRST_GEMS + 2000);
  EXPECT_EQ(CountOwned(), 0u) << "the shop is open again";
}

TEST_F(StorePurchases, ASecondAnswerDoesNotPayForTheNextPurchase) {
  Home::Start(stage);
  Store().On(Step::Buy).AnswerTwice(2).Times(1);
  Store().On(Step::Consume).AnswerTwice(4).Times(1);
  BuyAndPay("A");
  // The sheet of the second purchase is open when the repeated answer to the first arrives, 2
  // seconds after the original. Taking it for this purchase would grant gems that nobody has paid
  // for.
  Buy("A");
  stage.Wait(2.5f);
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);

  // From here on consumptions stall, so the second purchase keeps its mark. The repeated answer to
  // the first consumption, 4 seconds after the original, falls into the wait of 3 seconds and must
  // not remove it.
  Store().On(Step::Consume).Stall();
  Shop::Pay(stage);
  stage.Wait(3);
  EXPECT_TRUE(HasMarks()) << "it was the first purchase that has been consumed";
}

TEST_F(StorePurchases, OutliveAFailedSaveAndItsRestart) {
  Home::Start(stage);
  // The save that follows the grant fails with an expired session, which makes the game restart
  // it. The grant must neither be lost nor doubled by that.
  LocalBackend::instance().On<UpdateUserDataRequest>().Refuse(BackendErrorCode::ExpiredAuthToken).Times(1);
  BuyAndPay("A");
  Settle();
  EXPECT_TRUE(HasLogged("Reset_SessionManager"));
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, WaitForTheirBuyer) {
  // Without login rewards, the gems on either account come from purchases alone and can be
  // compared exactly.
  stage.Amend("data/config/HarbindaConfig.json", R"({ "loginRewards": [] })");
  LocalPublisher::instance().SignIn("Ann");
  Home::Start(stage);
  Store().On(Step::Buy).Delay(5).Times(1);
  BuyAndPay("A");
  // Ann's answer arrives while Bob is playing. He gets nothing for it, and her purchase stays in
  // the store, where it is the one still owned after he has bought and consumed his own.
  SwitchTo("Bob");
  stage.Wait(5);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS);

  BuyAndPay("A");
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(CountOwned(), 1u);
  SwitchTo("Ann");
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, ALateAnswerToAnotherBuyerDoesNotEndThePurchase) {
  LocalPublisher::instance().SignIn("Ann");
  Home::Start(stage);
  Store().On(Step::Buy).Delay(IAPPlatformManager::TIMEOUT + 20).OutOfOrder().Times(1);
  Store().On(Step::Inventory).Refuse().Times(3);
  BuyAndPay("A");
  stage.Wait(IAPPlatformManager::TIMEOUT + 4);
  SwitchTo("Bob");
  Buy("A");
  // Together with the earlier wait this goes past TIMEOUT + 20, so Ann's answer has arrived while
  // Bob's sheet was open. Only his own payment may end his purchase.
  stage.Wait(20);
  EXPECT_TRUE(IAP().HasPendingPurchase());
  Shop::Pay(stage);
  Settle();
  EXPECT_EQ(completions, 1);
  EXPECT_EQ(CountOwned(), 1u) << "Ann's";
}

TEST_F(StorePurchases, OfAGuestAreGrantedToTheAccountThatTheGuestGoesOnWith) {
  stage.Amend("data/config/HarbindaConfig.json", R"({ "loginRewards": [] })");
  LocalPublisher::instance().SignIn("Ann");
  Home::Start(stage);
  LocalPublisher::instance().SignOut();
  stage.Wait(1);
  stage.WaitUntilReady();
  // Keeps the guest's purchase in the store, paid but unheard of, until the guest signs in as Ann,
  // whose account already exists.
  Store().On(Step::Buy).DropAnswer().Times(1);
  BuyAndPay("A");
  SwitchTo("Ann");
  Settle();
  Relaunch();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

// Runs with both ways in which Ann can have come to her account: without the parameter she is
// signed in from the first start, with it she begins as a guest whose game moves into an account
// that the backend already has.
class StorePurchasesOfAnAccount : public StorePurchases, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(ThatWasAGuests, StorePurchasesOfAnAccount, testing::Bool(),
                         testing::PrintToStringParamName());

TEST_P(StorePurchasesOfAnAccount, AreGrantedToTheGuestsGameThatTakesItOver) {
  stage.Amend("data/config/HarbindaConfig.json", R"({ "loginRewards": [] })");
  const int64_t ann = LocalPublisher::instance().SignIn("Ann");
  if (GetParam()) {
    LocalBackend::instance().Store().AddPlayer(Credential::Publisher(std::to_string(ann)));
    LocalPublisher::instance().SignOut();
  }
  Home::Start(stage);
  if (GetParam()) {
    Buy("A");
    Shop::Decline(stage);
    SwitchTo("Ann");
  }
  // Leaves a purchase of Ann's in the store when she signs out. The guest after her must not
  // receive it, which the check for 1000 gems proves.
  Store().On(Step::Buy).DropAnswer().Times(1);
  BuyAndPay("A");
  LocalPublisher::instance().SignOut();
  stage.Wait(1);
  stage.WaitUntilReady();
  BuyAndPay("A");
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  SwitchTo("Ann");
  Settle();
  // The 1000 gems that the guest brought along, and 1000 for the purchase that had waited for Ann.
  EXPECT_EQ(Gems(), FIRST_GEMS + 2000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, OfAGuestAreGrantedThoughTheNextGuestsGameTakesTheirAccountOver) {
  stage.Amend("data/config/HarbindaConfig.json", R"({ "loginRewards": [] })");
  const int64_t ann = LocalPublisher::instance().SignIn("Ann");
  LocalBackend::instance().Store().AddPlayer(Credential::Publisher(std::to_string(ann)));
  LocalPublisher::instance().SignOut();
  Home::Start(stage);
  const std::string guest = PlayFabManager::instance().playFabId;
  SwitchTo("Ann");
  LocalPublisher::instance().SignOut();
  stage.Wait(1);
  stage.WaitUntilReady();
  BuyAndPay("A");
  Settle();
  SwitchTo("Ann");
  // Shows that the second guest's game, with its 1000 gems, has replaced what Ann had. The
  // purchase left next is in the name of the first guest, whose link to this account must have
  // survived that.
  ASSERT_EQ(Gems(), FIRST_GEMS + 1000);

  Shop::LeaveInStore("a", guest);
  Relaunch();
  EXPECT_EQ(Gems(), FIRST_GEMS + 2000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, OfAnAccountThatTheBackendHasLostAreGrantedHoweverLate) {
  const std::string lost = BuyAndLoseAccount();

  Home::Start(stage);
  // Without a new account the rest would prove nothing, as the purchase would simply belong to the
  // player who is signed in.
  ASSERT_NE(PlayFabManager::instance().playFabId, lost);
  BuyAndPay("A");
  Settle();
  Shop::LeaveInStore("a", lost);
  Relaunch();
  EXPECT_EQ(Gems(), FIRST_GEMS + 2000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, OfAGuestWhomTheBackendHasLostAreGrantedToThePlayerThatTheySignInAs) {
  stage.Amend("data/config/HarbindaConfig.json", R"({ "loginRewards": [] })");
  const std::string lost = BuyAndLoseAccount();
  PlayElsewhereAs(LocalPublisher::instance().SignIn("Ann"));
  LocalPublisher::instance().SignOut();

  Home::Start(stage);
  SwitchTo("Ann");
  // Read after the sign-in, because Ann's game comes from elsewhere and the test makes no
  // assumption about how many gems it starts with.
  const int gems = Gems();
  Shop::LeaveInStore("a", lost);
  Relaunch();
  EXPECT_EQ(Gems(), gems + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

/// A tablet has asked for it, and brought back less of the game than the phone.
TEST_F(StorePurchases, OfALostAccountAreGrantedThoughAnotherDevicesGameGoesOn) {
  const int64_t ann = LocalPublisher::instance().SignIn("Ann");
  const std::string lost = BuyAndLoseAccount();
  // The same sign-in now leads to a different account, with the game from the other device. The
  // purchase below still names the lost one.
  PlayElsewhereAs(ann);

  Home::Start(stage);
  const int gems = Gems();
  Shop::LeaveInStore("a", lost);
  Relaunch();
  EXPECT_EQ(Gems(), gems + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

/// The guest's id leads to a new account, since theirs has become Ann's.
TEST_F(StorePurchases, OfAnAccountThatAGuestHasTakenAlongWaitForItsOwnerOnADeviceRestoredFromABackup) {
  stage.Amend("data/config/HarbindaConfig.json", R"({ "loginRewards": [] })");
  Home::Start(stage);
  const std::string account = PlayFabManager::instance().playFabId;
  stage.Quit();
  const TempFolder backup;
  // The copy holds the settings from before the guest became Ann. Putting it back after the
  // sign-in gives a device that still believes in the guest.
  CopySettings(Files::DataFolder(), backup.path);
  stage.Start();
  SwitchTo("Ann");
  stage.Quit();
  CopySettings(backup.path, Files::DataFolder());
  LocalPublisher::instance().SignOut();

  Shop::LeaveInStore("a", account);
  stage.Start().Wait(2);
  Settle();
  // The restored guest is given another account, so the purchase must stay in the store. It is
  // granted when Ann signs in, because her account is the very one that the guest had.
  ASSERT_NE(PlayFabManager::instance().playFabId, account);
  EXPECT_EQ(CountOwned(), 1u);
  SwitchTo("Ann");
  Settle();
  EXPECT_EQ(PlayFabManager::instance().playFabId, account);
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
  EXPECT_EQ(CountOwned(), 0u);
}

TEST_F(StorePurchases, OneThatArrivesDuringASoftRestartIsGrantedAtItsEnd) {
  Shop::LeaveInStore("a");
  Store().On(Step::Start).Stall();
  Store().On(Step::Inventory).Delay(20);
  stage.Start();
  auto& game = GameManager::instance();
  game.StartRoutine(game.SoftRestart());
  stage.WaitUntil([&] { return game.currentStep > 0; }, "the first step");
  // Moves the clock by the list's whole delay within a single frame, so the list arrives before
  // the restart can run through its steps. The assertion makes sure of both: the store has nothing
  // left to answer and the restart is still going on.
  Clock::Advance(20);
  stage.Frame();
  ASSERT_TRUE(Store().IsIdle() && game.restarting);

  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
}

TEST_F(StorePurchases, TheSheetGoesWithAHardRestartAndSellsNothing) {
  Home::Start(stage);
  Buy("A");
  SessionManager::instance().RestartSession(/*forceHardRestart=*/true, /*forceDLCUpdate=*/false);
  stage.Wait(1);
  Settle();
  EXPECT_FALSE(World::Find<LocalStoreSheet>());
  EXPECT_THAT(Store().Till().GetSold(), IsEmpty());
}

TEST_F(StorePurchases, ARestoredOneGrantsNoResourcesAgain) {
  Home::Start(stage);
  const StorePurchase old = Shop::LeaveInStore("b");
  // Marked as restored, the purchase gives its 7 hints but not its 10 gems, which count as a
  // resource. The callback adds to completions just when the purchase has succeeded.
  IAP().RestorePurchase(
      {{.productId = old.productId, .purchaseData = old.purchaseJson, .restoredPurchase = true}},
      std::nullopt, [this](const IAPPurchase& purchase) { completions += purchase.succeeded; });
  Settle();
  EXPECT_EQ(completions, 1);
  EXPECT_EQ(Gems(), FIRST_GEMS);
  EXPECT_EQ(Hints(), FIRST_HINTS + 7);
}

// --- start-up

TEST_F(StorePurchases, StartUpAsksThreeTimesAndThenGoesWithoutProducts) {
  Store().On(Step::Inventory).Refuse();
  stage.Start().Wait(3);
  EXPECT_EQ(Store().CountRequests(Step::Inventory), 3);
  EXPECT_FALSE(IsActive("A"));
  EXPECT_EQ(IAP().GetFormattedProductPrice("A"), "");
}

TEST_F(StorePurchases, AStoreThatWasAwayAtTheStartIsAskedWhenThePlayerComesBack) {
  for (const Step away : {Step::Start, Step::Inventory}) {
    Store().On(away).Refuse();
    Shop::LeaveInStore("a");
    stage.Start().Wait(3);
    ASSERT_FALSE(IsActive("A"));

    Store().Recover();
    // Two refusals use up two of the three attempts, so the products arrive with the last. The
    // store is away at a different step in each round, and the quit gives the next round a fresh
    // start.
    Store().On(Step::Inventory).Refuse().Times(2);  // the phone wakes a second before its network
    Sleep(60);
    stage.WaitUntil([] { return IsActive("A"); }, "the products");
    Settle();
    EXPECT_EQ(CountOwned(), 0u);
    stage.Quit();
  }
}

TEST_F(StorePurchases, AnEmptyListDoesNotEmptyTheShelf) {
  stage.Start();
  // Keeps a request open, so that the empty list sent by hand below arrives as its answer. The
  // game must keep the products it has and ask once more, which the count of requests shows.
  Store().On(Step::Inventory).Stall().Times(1);
  Sleep(1);
  stage.Wait(1);
  const int requests = Store().CountRequests(Step::Inventory);
  Store().inventorySucceededEvent({}, {});
  EXPECT_TRUE(IsActive("A"));
  stage.Wait(2);
  EXPECT_EQ(Store().CountRequests(Step::Inventory), requests + 1);
}

TEST_F(StorePurchases, AStoreWithoutBillingIsNotAsked) {
  Store().On(Step::Start).Refuse();
  stage.Start();
  EXPECT_EQ(Store().CountRequests(Step::Inventory), 0);
  EXPECT_EQ(CountLogged("product data request failed: Billing not supported"), 3);
}

TEST_F(StorePurchases, StartUpDoesNotWaitForEverAndALateAnswerStillCounts) {
  Shop::LeaveInStore("a");
  Store().On(Step::Start).Stall();
  Store().On(Step::Inventory).Delay(20);
  stage.Start();
  EXPECT_FALSE(IsActive("A"));

  std::string refusal;
  // The first request is still open behind the delayed list, so a second one is refused on the
  // spot, before the call returns. The late list is nevertheless accepted, with its products and
  // the purchase in it.
  IAPPlatformManager::instance().RequestProductData({}, nullptr,
                                                    [&](const std::string& error) { refusal = error; });
  EXPECT_EQ(refusal, "Another product data request is pending.");
  stage.WaitUntil([] { return IsActive("A"); }, "the products");
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
}

TEST_F(StorePurchases, WhenDisabledTheStoreIsLeftAlone) {
  stage.Amend("data/config/IAPConfig.json", R"({ "disabled": true })").Start();
  EXPECT_EQ(Store().CountRequests(Step::Start), 0);
  EXPECT_FALSE(IsActive("A"));
}

// --- bad input

TEST_F(StorePurchases, ForgedRecordsAreRefusedAndTheGenuineOneCountsOnce) {
  const StorePurchase paid = Shop::LeaveInStore("b");
  const auto entry = [](Value productId, Value signature, Value record) {
    return ValueMap{{"productId", productId}, {"signature", signature}, {"record", record}};
  };
  const std::string dearer = "com.ringspell.game.a";
  std::string altered = paid.purchaseJson;
  // Both ids have the same length, so the replacement fits exactly and the record stays well
  // formed. It differs from the signed one in the product alone.
  altered.replace(altered.find(paid.productId), dearer.size(), dearer);

  Value books = ReadJsonValue(*Files::Read(Store().Till().File()));
  (*books.Map())["owned"] = ValueList{entry(dearer, paid.signature, paid.purchaseJson),
                                      entry(dearer, paid.signature, altered),
                                      entry(dearer, "", altered),
                                      entry(dearer, paid.signature, std::string(100'000, '[')),
                                      entry(7, ValueList{}, ValueMap{}),
                                      nullptr,
                                      entry(paid.productId, paid.signature, paid.purchaseJson),
                                      entry(paid.productId, paid.signature, paid.purchaseJson)};
  Files::Replace(Store().Till().File(), WriteJson(books));
  stage.Start();
  Settle();

  EXPECT_EQ(CountLogged("A store purchase is refused"), 6);
  EXPECT_EQ(Gems(), FIRST_GEMS + 10);
  EXPECT_EQ(IAP().GetRealMoneySpentCounter(), 499);
}

TEST_F(StorePurchases, AForgedAnswerEndsThePurchaseWithNothing) {
  Home::Start(stage);
  Buy("A");
  // Raises the store's event by hand with a signature that does not fit the record. The purchase
  // ends at once, without gems and without being reported as complete.
  Store().purchaseSucceededEvent(
      {"com.ringspell.game.a", "00", R"({ "orderId": "1", "purchaseState": "Purchased" })"});
  EXPECT_FALSE(IAP().HasPendingPurchase());
  EXPECT_EQ(Gems(), FIRST_GEMS);
  EXPECT_EQ(completions, 0);
}

TEST_F(StorePurchases, NewsOfAnUnpaidProductLeaveThePurchaseOfAnotherAlone) {
  Home::Start(stage);
  Buy("A");
  // News of B with the state "Pending" reaches the game while A's sheet is open. A must stay
  // pending, so that paying for it still grants its 1000 gems.
  Store().purchaseSucceededEvent(
      {"com.ringspell.game.b", "00", R"({ "orderId": "1", "purchaseState": "Pending" })"});
  Shop::Pay(stage);
  Settle();
  EXPECT_EQ(Gems(), FIRST_GEMS + 1000);
}

TEST(StoreTill, SetsADamagedFileAsideAndSellsOn) {
  TempFolder folder;
  StoreTill till(folder.path + "/store.json");
  ExpectError("The test store's file is damaged");
  // An empty file, a list where a map belongs, a text cut off in the middle, a map where a list
  // belongs, and bytes that are no text.
  for (const char* text :
       {"", "[]", "{ \"key\": \"k\", \"owned\": 3", R"({ "owned": {}, "consumed": [] })", "\xff\xfe"}) {
    // Removed in each round, so that the comparison below sees the copy made in this round. That
    // copy must equal the damaged text byte for byte, and the till must then sign a sale again.
    std::filesystem::remove(till.File() + ".damaged");
    Files::Replace(till.File(), text);
    EXPECT_THAT(till.GetOwned(), IsEmpty());
    EXPECT_EQ(Files::Read(till.File() + ".damaged"), text);
    EXPECT_TRUE(till.HasSigned(till.Sell("a", "consume", "Ann").value()));
  }
}

}  // namespace
