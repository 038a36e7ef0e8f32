/*
 * Taps the item buttons of a practice level and checks what a tap costs, what it reveals and how
 * the bar looks afterwards. The fixture configures five items, starts play and hands out two of
 * each of the four that can be used. A tap then runs through the button cell and the item's screen
 * mechanic to the plate's hint counter or the screen's reroll counter. The tests read the result
 * back from the item and resource managers, from logged analytics rows and from the cell's
 * widgets. Time matters throughout: effects and fades need a wait before they can be judged.
 */
#include "economy/abilities/AbilityManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Button.h"
#include "plate/level/LevelFixture.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Hint is the one item with a price, 25 Premium, so at a count of zero it can still be bought,
// while the others can't. Counts live in the ItemManager singleton, not in the bar, which lets a
// test change them behind the bar's back.
struct ItemBar : LevelFixture {
  ItemBar() {
    stage.Provide("data/config/ItemsConfig.json", R"({ "items": [
      { "name": "Hint", "limit": 9, "screenMechanicName": "Hint",
        "purchaseCost": { "$type": "ResourceCost", "resourceName": "Premium", "amount": 25,
                          "costMultiplierTrait": "ItemCostMultiplier_Hint" } },
      { "name": "HintAllWords", "limit": 9, "screenMechanicName": "HintAllWords" },
      { "name": "HintChooseSlot", "limit": 9, "screenMechanicName": "HintChooseSlot" },
      { "name": "RerollPlate", "limit": 9, "screenMechanicName": "RerollPlate" },
      { "name": "Locked", "limit": 9, "prereqs": [{ "$type": "DisabledPrerequisite" }] } ] })");
    Play();
    for (const char* item : {"Hint", "HintAllWords", "HintChooseSlot", "RerollPlate"}) Own(item, 2);
  }
  static void Own(const std::string& item, int count) { ItemManager::instance().SetItemCount(item, count); }
  static int Owned(const std::string& item) { return ItemManager::instance().GetItemCount(item); }
  static int Gems() { return ResourceManager::instance().GetResourceAmount("Premium"); }
  PracticeItemButtonPanel& Bar() const { return *screen->itemButtonPanel(); }
  ItemButtonCell& Cell(const std::string& item) const { return *Bar().GetCell(item); }
  int HintsGiven() const { return screen->plateEntry().hintsGiven; }
  // The state to which the bar must return after a use or a cancellation: no item pending, and a
  // tint that is fully transparent and lets taps through. An invisible tint that still caught taps
  // would block the whole screen, hence the separate check.
  void ExpectIdle() const {
    EXPECT_FALSE(Bar().currentItemButton());
    EXPECT_EQ(Bar().imageTint->GetColor().a, 0);
    EXPECT_FALSE(Bar().imageTint->CatchesTaps());
  }
};

}  // namespace

TEST_F(ItemBar, LeavesOutWhatIsUnknownOrLocked) {
  // Five names give two cells: the empty name and Wand aren't in the configuration, and the
  // prerequisite of Locked fails. The remaining cells keep the order in which they were asked for.
  Bar().Populate(*screen, {"RerollPlate", "", "Wand", "Locked", "Hint"});
  ASSERT_EQ(Bar().GetCellCount(), 2);
  EXPECT_EQ(Bar().GetCell(0)->itemName(), "RerollPlate");
  EXPECT_EQ(Cell("Hint").TryGetDooberTarget("Item_Hint"), &Cell("Hint").iconImage->Owner());
  EXPECT_FALSE(Cell("Hint").TryGetDooberTarget("Item_HintAllWords"));
}

TEST_F(ItemBar, AButtonShowsTheCountOrThePrice) {
  // Twelve is above the configured limit of 9, so the button reads ×9. Count and price exclude
  // each other: at zero the count is hidden and the price takes its place.
  Own("Hint", 12);
  EXPECT_EQ(Cell("Hint").countText->GetText(), "×9");
  EXPECT_FALSE(Cell("Hint").costText->IsActive());
  Own("Hint", 0);
  EXPECT_EQ(Cell("Hint").costText->GetText(), "25");
  EXPECT_FALSE(Cell("Hint").countText->IsActive());
  EXPECT_EQ(Cell("Hint").costMultiplierText->GetText(), "");

  Own("HintAllWords", 0);  // which can't be bought
  Bar().RefreshCanUseHintButtons();
  EXPECT_EQ(Cell("HintAllWords").countText->GetText(), "×0");
  EXPECT_FALSE(Cell("HintAllWords").button->IsInteractable());
  // No refresh is called here, so the change of the count alone has to enable the button again.
  Own("HintAllWords", 1);
  EXPECT_TRUE(Cell("HintAllWords").button->IsInteractable());
}

TEST_F(ItemBar, ADiscountShowsAsSoonAsItBegins) {
  Own("Hint", 0);
  AbilityManager::instance().ActivateAbility("HintCostReduction", 60);
  stage.Wait(0.5f);
  // 40% off the price of 25 leaves 15. The discount belongs to the price, so it hides again once
  // an item is owned and the count is shown instead.
  EXPECT_EQ(Cell("Hint").costText->GetText(), "15");
  EXPECT_EQ(Cell("Hint").costMultiplierText->GetText(), "−40%");
  EXPECT_EQ(Cell("Hint").costMultiplierAnimator->CurrentState(), "Shown");

  Own("Hint", 1);
  stage.Wait(0.5f);
  EXPECT_EQ(Cell("Hint").costMultiplierAnimator->CurrentState(), "Hidden");
}

TEST_F(ItemBar, AnOwnedItemIsUsedUp) {
  stage.Tap(Cell("Hint")).Wait(0.5f);
  EXPECT_EQ(HintsGiven(), 1);
  EXPECT_EQ(Cell("Hint").countText->GetText(), "×1");
  EXPECT_EQ(Statistic("Hint_MechanicUsed"), 1);
  // Exactly one row is expected, and it names both the screen and the level, so that the spending
  // can be traced to where it happened.
  EXPECT_THAT(SentRows("economy_transactions", "SubtractItem"),
              ElementsAre(AllOf(HasSubstr("PracticeLevelScreen"), HasSubstr("Level 128"))));
  ExpectIdle();
}

TEST_F(ItemBar, AMissingItemIsBoughtAndUsedAtOnceWhileTheGemsLast) {
  Own("Hint", 0);
  // 30 gems pay for one hint at 25 and leave 5, too few for the second tap. The bought item is
  // used at once, so the owned count ends at 0 and not at 1.
  ResourceManager::instance().SetResourceAmount("Premium", 30);
  stage.Tap(Cell("Hint")).Wait(0.5f);
  // Checked between the taps, so that the dialog row found further down can only stem from the
  // second one.
  EXPECT_THAT(SentRows("nav_actions", "NotEnoughResourcesDialog"), testing::IsEmpty());
  stage.Tap(Cell("Hint")).Wait(0.5f);

  EXPECT_THAT(SentRows("nav_actions", "NotEnoughResourcesDialog"),
              ElementsAre(AllOf(HasSubstr("PracticeItemButtonPanel"), HasSubstr("Hint"))));
  EXPECT_EQ(HintsGiven(), 1);
  EXPECT_EQ(Gems(), 5);
  EXPECT_EQ(Owned("Hint"), 0);
  EXPECT_THAT(SentRows("economy_transactions", "PurchaseItem"), ElementsAre(HasSubstr("-25")));
}

TEST_F(ItemBar, TheSecondTapOfADoubleTapSpendsNothing) {
  ResourceManager::instance().SetResourceAmount("Premium", 100);
  // Owning one is the delicate case: the first tap uses it up, and the second would find none left
  // and buy another. Over the rounds the gems go 100, 100, 75, with one hint each.
  for (const int owned : {2, 1, 0}) {
    Own("Hint", owned);
    const int gems = Gems(), hints = HintsGiven();
    stage.Tap(Cell("Hint")).Wait(0.1f);
    stage.Tap(Cell("Hint")).Wait(0.5f);
    EXPECT_EQ(HintsGiven(), hints + 1);
    EXPECT_EQ(Gems(), owned ? gems : gems - 25);
    EXPECT_EQ(Owned("Hint"), std::max(owned - 1, 0));
  }
  // The guard must also let go again: after three rounds with one hint each, a later single tap
  // brings the fourth.
  stage.Tap(Cell("Hint"));
  EXPECT_EQ(HintsGiven(), 4);
}

TEST_F(ItemBar, TheSecondTapOfADoubleTapBuysNothingWhenAFrameHangsBetweenThem) {
  ResourceManager::instance().SetResourceAmount("Premium", 100);
  Own("Hint", 1);
  stage.Tap(Cell("Hint")).Frame();
  ASSERT_EQ(Owned("Hint"), 0);
  const auto tap = [&] { Cell("Hint").OnClick(); };
  // The tap inside the first long step still belongs to the double tap and buys nothing, although
  // 0.4 seconds pass in that step. The tap in the next step is a new one and costs 25.
  World::Step(0.4, tap);
  EXPECT_EQ(Gems(), 100);
  World::Step(0.4, tap);
  EXPECT_EQ(Gems(), 75);
}

TEST_F(ItemBar, NothingIsUsedOutsideOfPlayOrWithNothingToReveal) {
  for (const auto state : {LevelScreenState::Loading, LevelScreenState::Won, LevelScreenState::Lost}) {
    screen->SetState(state);
    stage.Tap(Cell("Hint")).Wait(0.1f);
  }
  screen->SetState(LevelScreenState::Playing);
  // Playing again, but now CanGenerateHint() returns false, so the tap is refused for want of
  // anything to reveal. Both hints are still owned after four taps.
  screen->plateEntry().hintsLeft = 0;
  stage.Tap(Cell("Hint")).Wait(0.1f);
  EXPECT_EQ(Owned("Hint"), 2);

  Bar().RefreshCanUseHintButtons();
  EXPECT_FALSE(Cell("Hint").button->IsInteractable());
}

TEST_F(ItemBar, TapsWhileAnEffectRunsNeitherCancelNorRepeatIt) {
  Bar().Populate(*screen, {"RerollPlate", "Hint", "HintAllWords"});
  // No time passes explicitly between these taps, so the reroll is still running when the others
  // arrive. The second tap on RerollPlate, the tint and ChooseTarget() are the ways in which it
  // might be cancelled or used twice.
  stage.Tap(Cell("RerollPlate")).Tap(Cell("Hint")).Tap(Cell("HintAllWords")).Tap(Cell("RerollPlate"));
  Bar().OnBackgroundTintClicked();
  Bar().ChooseTarget();
  stage.Wait(3);
  EXPECT_EQ(screen->rerolls, 1);
  EXPECT_EQ(HintsGiven(), 0);
  EXPECT_EQ(Owned("RerollPlate"), 1);
  EXPECT_EQ(Owned("Hint") + Owned("HintAllWords"), 4);
}

TEST_F(ItemBar, AnItemIsPaidForEvenWhenItsEffectOutlastsItsButton) {
  Bar().Populate(*screen, {"RerollPlate"});
  stage.Tap(Cell("RerollPlate"));
  // Replaces the buttons while the reroll runs. The payment mustn't depend on the cell that was
  // tapped, so the count still drops from 2 to 1.
  Bar().Populate(*screen, {"Hint"});
  stage.Wait(2);
  EXPECT_EQ(Owned("RerollPlate"), 1);
}

TEST_F(ItemBar, AnItemWaitsInTheDarkForItsTarget) {
  stage.Tap(Cell("HintChooseSlot")).Wait(0.3f);
  EXPECT_FLOAT_EQ(Bar().imageTint->GetColor().a, 0.6f);
  // The tint is up and catches taps, so the menu can't be reached until a target is chosen or the
  // item is cancelled.
  EXPECT_THROW(stage.Tap("MenuButton"), StageError);
  EXPECT_EQ(HintsGiven(), 0);

  // Stands in for the player picking a slot. It starts UseCurrentItem(), and only then is the hint
  // given and the item subtracted.
  Bar().ChooseTarget();
  stage.Wait(0.4f);
  EXPECT_EQ(HintsGiven(), 1);
  EXPECT_EQ(Owned("HintChooseSlot"), 1);
  ExpectIdle();
}

TEST_F(ItemBar, EveryWayOfCancellingEndsInTheLightAndKeepsTheItem) {
  // How long to wait after choosing the item, and what cancels it then: its own button, the tint,
  // the tint in mid-fade, or a bar populated anew. Each round needs the one before it to have
  // ended idle.
  const std::pair<float, std::function<void()>> cancellations[] = {
      {0.3f, [&] { stage.Tap(Cell("HintChooseSlot")); }},
      {0.3f, [&] { stage.Tap("Tint"); }},
      {0.05f, [&] { stage.Tap("Tint"); }},  // while it is still getting dark
      {0.3f, [&] { Bar().Populate(*screen, {"HintChooseSlot"}); }},
  };
  for (const auto& [delay, cancel] : cancellations) {
    stage.Tap(Cell("HintChooseSlot")).Wait(delay);
    // Without a pending item the checks below would pass even if the cancellation did nothing.
    ASSERT_TRUE(Bar().currentItemButton());
    cancel();
    stage.Wait(0.3f);
    ExpectIdle();
    // The cell is looked up afresh, because the last way of cancelling populates the bar again.
    // Its canvas must no longer override the sorting once the tint is gone.
    EXPECT_FALSE(Cell("HintChooseSlot").sortingCanvas->overrides);
  }
  EXPECT_EQ(Owned("HintChooseSlot"), 2);
}
