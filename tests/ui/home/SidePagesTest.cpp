/*
 * Plays the home screen's side pages on a simulated stage: the friends page, the modes page and
 * the page with everything else. Each test starts the home screen, opens one page, and then taps,
 * calls handlers or lets time pass before it looks at buttons, badges, dialogs and counters. Much
 * of the state sits in singletons such as the resource, view and session managers, so the tests
 * prepare it there and read results back from there. Templates and config changes go in before the
 * home screen starts, while feature locks can change between openings of a page.
 */
#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/CraftingRecipeConfig.h"
#include "economy/display/ResourceCell.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/UserEventManager.h"
#include "platform/LocalPublisher.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "shop/core/IAPPurchase.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/home/FeatureMenuCellLayout.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/tutorials/TutorialsConfig.h"

// Stands in for the events card of the modes page and counts how often the page fills and
// refreshes it. The test's JSON template refers to it by its type name, hence the registration
// below.
class CountingMenuCell : public BaseFeatureMenuCell {
 public:
  int fills = 0, refreshes = 0;

  void Populate(std::shared_ptr<CellData> cellData) override {
    // The base still receives the data, so the card is filled like a usual one and the count is a
    // mere addition.
    BaseFeatureMenuCell::Populate(std::move(cellData));
    ++fills;
  }
  // The base's refresh is not run, so a refresh leaves no trace but the count.
  void Refresh() override { ++refreshes; }

  BOOST_DESCRIBE_CLASS(CountingMenuCell, (BaseFeatureMenuCell), (), (), ())
};
REGISTER_TYPE(CountingMenuCell)

namespace {

using FeatureLockHelper::LockState;

void SetFriendsLock(LockState state) {
  FeatureLockHelper::SetFeatureLockState(FeatureLockHelper::GetFeatureLockConfigByName("Characters"), state);
}

// --- the friends

class FriendsPage : public testing::Test {
 protected:
  // The order matters: the lock is opened before the page is, so the page already finds its
  // feature unlocked when it appears.
  FriendsPage() {
    Home::Start(stage);
    SetFriendsLock(LockState::Unlocked);
    page = Home::Open<CharacterHomeScreenPanel>(stage);
  }
  static int Tickets() { return ResourceManager::instance().GetResourceAmount("TimedCrossToken"); }
  static void Give(const std::string& name, int amount) {
    ResourceManager::instance().ModifyResourceAmount(name, amount);
  }

  Stage stage;
  Ref<CharacterHomeScreenPanel> page;
};

TEST_F(FriendsPage, ARunNeedsATicketAndADoubleTapPaysOnce) {
  EXPECT_THAT(page->resourceCellLayout->GetCellIds(), testing::ElementsAre("TimedCrossToken"));
  EXPECT_FALSE(page->playButton->IsInteractable());
  // Calling the handler directly goes round the disabled button, so this shows that the handler
  // itself refuses a run without a ticket.
  page->OnPlayButtonClick();
  EXPECT_FALSE(ViewManager::instance().loadingScreen());

  Give("TimedCrossToken", 3);
  stage.Tap(*page->playButton);
  // This second call comes before the level screen has arrived, while the first run is still
  // loading. One ticket of the three is spent, which leaves 2.
  page->OnPlayButtonClick();
  stage.WaitFor("TimedCrossLevelScreen");
  EXPECT_EQ(Tickets(), 2);
  const Value report = LocalPublisher::instance().Events("economy_transactions").back();
  EXPECT_EQ(report["type"].ToText(), "TimedCrossLevelStart");
  EXPECT_EQ(report["timed_token_change"].ToText(), "-1");
}

TEST_F(FriendsPage, ARunThatCouldNotLoadIsNotPaidFor) {
  Give("TimedCrossToken", 1);
  // Another screen load is already under way here, so the click cannot start its own and the
  // single ticket must stay.
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, /*playTransition=*/true,
                                                 /*showTransitionElements=*/true);
  page->OnPlayButtonClick();
  EXPECT_EQ(Tickets(), 1);
}

TEST_F(FriendsPage, CountsWhatCanBeTradedUnlessItsLockWaits) {
  for (const auto& cost : CraftingManager::instance().GetCraftingRecipeConfig("CharacterRecipe1")->costs) {
    const auto& material = dynamic_cast<ResourceCost&>(*cost);
    // Twice the recipe's amount of each material pays for exactly two trades, the 2 expected
    // below. The cast to a reference throws if a cost is of another kind, which fails the test.
    Give(material.resourceName, 2 * material.amount);
  }
  // With two trades affordable, a locked page shows 0, one waiting to be unlocked shows 1 for the
  // lock itself, and an unlocked one shows the 2 trades.
  for (const auto& [state, count] :
       {std::pair{LockState::Locked, 0}, {LockState::ReadyToUnlock, 1}, {LockState::Unlocked, 2}}) {
    SetFriendsLock(state);
    EXPECT_EQ(Home::Open<CharacterHomeScreenPanel>(stage).GetBadgeCount(), count);
  }
}

TEST_F(FriendsPage, QuillExplainsItOnThePageAndToWhoLeftTooSoonAtTheNextVisit) {
  // Asking costs three seconds of stage time, which gives a late dialog the chance to appear
  // before the answer is no.
  const auto hasSpoken = [&] {
    stage.Wait(3);
    return ViewManager::instance().IsActiveDialog<NarratorDialog>();
  };
  auto& tutorials = TutorialManager::instance();
  // The tutorial must count as unseen, and the home screen is loaded afresh afterwards, so that
  // unlocking can set it off.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("Characters"), false);
  SetFriendsLock(LockState::ReadyToUnlock);
  auto& home = Home::Load(stage, &TypeOf<CharacterHomeScreenPanel>());
  // The tab is tapped right after the unlocking, with no wait between, so the player is gone
  // before Quill can begin.
  stage.Tap(*home.GetPanel<CharacterHomeScreenPanel>()->featureLockPanel).Tap("ShopTab");
  EXPECT_FALSE(hasSpoken());

  home.ShowPanel(&TypeOf<CharacterHomeScreenPanel>(), /*animate=*/false);
  EXPECT_TRUE(hasSpoken());
  Home::HearQuillOut(stage);
  EXPECT_GT(ResourceManager::instance().GetResourceAmount("CharacterBerry"), 0);
}

// --- the modes

TEST(ModesPage, RefreshesItsCardsAndKeepsOneForEvents) {
  Stage stage;
  // The template must be in place before the events card is built from it. Its lock child gives
  // the card the panel that a feature card expects.
  stage.Provide("data/templates/CountingMenuCell.json",
                R"({ "name": "CountingMenuCell", "template": "FeatureMenuCell",
    "components": { "CountingMenuCell": {} },
    "children": [ { "name": "Lock", "components": { "CharacterHomeScreenPanelFeatureLockPanel": {} } } ] })");
  auto& page = Home::Open<FeatureMenuHomeScreenPanel>(Home::Start(stage));
  auto& cards = *page.featureMenuCellLayout;
  cards.ClearCells();
  // From here the events card is made from the counting template, which is also what makes the
  // unchecked cast below valid.
  cards.userEventFeatureCellTemplate = "CountingMenuCell";

  UserEventManager::onEventScheduleSwap();
  EXPECT_EQ(page.GetBadgeCount(), 0);
  SetFriendsLock(LockState::ReadyToUnlock);
  UserEventManager::onEventScheduleSwap();
  EXPECT_EQ(page.GetBadgeCount(), 1);
  ASSERT_EQ(cards.GetCellCount(), 1);

  const auto& card = static_cast<CountingMenuCell&>(*cards.GetCell(0));
  // Two schedule swaps filled the same card twice. Had the second swap built a new card, its count
  // would be 1.
  EXPECT_EQ(card.fills, 2);
  stage.Wait(2.1f);
  // Two refreshes in 2.1 seconds fit a rhythm of one a second; the extra tenth keeps the second
  // one clear of the edge.
  EXPECT_EQ(card.refreshes, 2);
}

// --- all the rest

TEST(MorePage, SavesOnRequestButNotAgainWithinTenSeconds) {
  Stage stage;
  auto& page = Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
  auto& session = SessionManager::instance();
  // Waits until the last save is at least this old, then refreshes the button by hand so the
  // answer doesn't depend on when the page next does so.
  const auto acceptsTapsAfter = [&](float seconds) {
    stage.WaitUntil([&] { return session.GetTimeSinceLastSave() >= seconds; }, "time to pass");
    page.RefreshSaveButton();
    return page.saveButton->IsInteractable();
  };
  EXPECT_FALSE(acceptsTapsAfter(9.9f));
  EXPECT_TRUE(acceptsTapsAfter(10));
  EXPECT_EQ(page.saveButtonText->GetText(), "Saved just now");

  stage.Tap(*page.saveButton);
  EXPECT_FALSE(page.saveButton->IsInteractable());
  stage.Wait(1);
  // The age was at least 10 before the tap, so a value under 2 one second later proves that a save
  // took place.
  EXPECT_LT(session.GetTimeSinceLastSave(), 2);
}

TEST(MorePage, EachButtonOpensItsDialog) {
  Stage stage;
  Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
  const std::pair<std::string, const char*> buttons[] = {{"Settings", "LocalPrefsDialog"},
                                                         {"Help", "GameHelpDialog"},
                                                         {"Language", "LanguageSelectDialog"},
                                                         {"Inventory", "InventoryDialog"},
                                                         {"News", "GameNewsDialog"}};
  for (const auto& [button, dialog] : buttons) {
    stage.Tap("MoreHomeScreenPanel/" + button + "Button").Wait(0.5f);
    EXPECT_TRUE(ViewManager::instance().IsActiveDialog(dialog)) << dialog;
    // Escape puts the dialog away before the next round, which needs the page's buttons within
    // reach again.
    stage.Key(Key::Escape).Wait(0.1f);
  }
  // These stay hidden under the default environment; the next test turns on development mode to
  // use the reset button.
  for (const char* hidden : {"ForumButton", "DebugButton", "ResetUserButton", "CrashFatalButton"})
    EXPECT_FALSE(stage.Find(hidden).IsActive()) << hidden;
}

TEST(MorePage, DevelopersCanTravelInTimeAndStartOver) {
  Stage stage;
  stage.Amend("data/config/environment.json", R"({ "DevelopmentMode": true })");
  auto& page = Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
  stage.Wait(1.1f);
  EXPECT_EQ(page.timeTravelButtonText->GetText(), "Time Travel:\nOff");
  // 90061 seconds are 86400 + 3600 + 60 + 1, hence one of each unit in the label. The waits of 1.1
  // seconds give the label time to catch up.
  TimeManager::instance().TimeTravel(90061);
  stage.Wait(1.1f);
  EXPECT_EQ(page.timeTravelButtonText->GetText(), "Time Travel:\n1d 1h 1m 1s");

  // A counter set just for this test: it reads 0 afterwards if the reset really replaced the
  // user's data.
  UserManager::instance().SetCounter("Keepsake", 1);
  page.resetUserButton->Click();
  stage.Wait(0.5f);
  stage.Tap("ConfirmDialog/AcceptButton");
  stage.WaitFor("ComicsPanel");
  EXPECT_EQ(UserManager::instance().GetCounter("Keepsake"), 0);
}

TEST(MorePage, ItemsFlyToItsTab) {
  Stage stage;
  auto& tab = stage.Start().WaitFor<MoreHomeScreenPanelFeatureButton>();
  EXPECT_TRUE(tab.TryGetDooberTarget("Item_Hint"));
  // The name contains "Item_" but doesn't begin with it, so a search anywhere in the name would
  // wrongly accept it.
  EXPECT_FALSE(tab.TryGetDooberTarget("Resource_Item_Hint"));
}

TEST(MorePage, RestoringAsksTheStoreAndRecordsOnlyKnownBundles) {
  Stage stage({.platform = "IPhonePlayer"});
  stage.Amend("data/config/IAPConfig.json", R"({ "allowNonConsumablePurchaseRestore": true })");
  auto& page = Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
  EXPECT_TRUE(page.iOSRestorePurchaseButton->IsActive());
  page.OnIOSRestorePurchaseClick();
  stage.Wait(0.5f);
  // The expected error is announced before the tap, because accepting the dialog is what brings it
  // about.
  ExpectError("RestoreIOSNonConsumablePurchases call not defined");
  stage.Tap("NarratorConfirmDialog/AcceptButton").Wait(0.5f);

  ExpectError("missing iapBundleConfig for product id : old.bundle");
  page.OnISORestorationPurchaseSuccess({.productId = "old.bundle"});
}

}  // namespace
