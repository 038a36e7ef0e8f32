/*
 * Checks item counts and their limit, the report made when items are used, and the inventory that
 * shows them. Counts are set or changed through ItemManager or by an ItemReward, then read back
 * from the manager, the logged rows, the badge or the dialog. What counts as new is the difference
 * between an item's count and its seen counter, which opening the inventory brings up to date.
 */
#include "economy/EconomyFixture.h"
#include "economy/items/ItemManager.h"
#include "economy/items/views/InventoryDialog.h"
#include "economy/items/views/InventoryFeatureBadge.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "ui/features/Badge.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

namespace {
struct Items : EconomyFixture {
  Items() { Start(); }
  static ItemManager& Manager() { return ItemManager::instance(); }
};
}  // namespace

TEST_F(Items, TooManyAreRefusedUnlessTheyWerePaidForWithMoney) {
  ExpectError("New count exceeds item limit.");
  Manager().SetItemCount("Hint", 1);
  // The limit of Hint is 3, so 1 + 3 is refused as a whole and not cut to the 2 that would fit.
  EXPECT_TRUE(Apply(R"(ItemReward "name": "Hint", "count": 3)").empty());
  // Twice this count does not fit into an int; it must be refused and not wrap to a small or
  // negative number.
  EXPECT_TRUE(Apply(R"(ItemReward "name": "Hint", "count": 2147483647)", 2).empty());
  EXPECT_EQ(CountOf("Hint"), 1);

  const char* purchase = R"(ItemReward "name": "Hint", "count": 5, "isInAppPurchase": true)";
  // A purchase is cut to the room that is left, 3 - 1 = 2. Once that is used up, it gives nothing
  // and reports nothing.
  EXPECT_EQ(Summarize(Apply(purchase)), "+2 Hint");
  EXPECT_TRUE(Apply(purchase).empty());
  EXPECT_EQ(CountOf("Hint"), 3);
}

TEST_F(Items, UsingThemIsReportedAndEndsAtNone) {
  Manager().SetItemCount("Hint", 2);
  // Taking none leaves no row, as the single row below shows.
  Manager().SubtractItem("Hint", 0);
  Manager().SubtractItem("Hint", 3, {{"origin", "Bar"}});
  EXPECT_EQ(CountOf("Hint"), 0);
  EXPECT_TRUE(HasLogged("New count is less than zero."));
  ASSERT_EQ(Rows("SubtractItem").size(), 1);
  // The row has the count after the change, 0, beside the 3 that were asked for, although just 2
  // were there.
  EXPECT_THAT(WriteJson(Rows("SubtractItem")[0]),
              testing::ContainsRegex("origin.*Bar.*itemName.*Hint.*itemCount.*0.*delta.*3"));
}

TEST_F(Items, NewOnesHaveABadgeUntilTheInventoryWasSeen) {
  auto& badge = *stage.Show(R"({ "components": { "InventoryFeatureBadge": {} } })")
                     .GetComponent<InventoryFeatureBadge>();
  // Opens the dialog anew for each look and lets it settle before it is read.
  const auto open = [&]() -> InventoryDialog& {
    auto& dialog = *ViewManager::instance().StackDialog<InventoryDialog>(false);
    dialog.Populate();
    stage.Wait(0.5f);
    return dialog;
  };
  Manager().SetItemCount("Badge", 1);
  Manager().SetItemCount("Charm", 4);
  Manager().SetSeenCounter("Charm", 1);
  stage.Wait(5.5f);
  // These are the 4 - 1 unseen Charms; the item Badge is new as well but adds nothing, and the
  // inventory does not list it either.
  EXPECT_EQ(badge.badgeCount(), 3);

  InventoryDialog& first = open();
  EXPECT_THAT(first.GetCellIds(), testing::UnorderedElementsAre("Hint", "Charm"));
  EXPECT_EQ(first.GetCell("Charm")->GetComponentInChildren<Badge>()->countText->GetText(), "+3");
  EXPECT_EQ(TextOf("InventoryDialog/Count"), "×0");
  stage.Tap("InventoryDialog/InfoButton");
  EXPECT_THAT(Message(), testing::HasSubstr("bulb"));
  Accept();
  stage.Tap("InventoryDialog/CloseButton").Wait(0.5f);
  EXPECT_EQ(badge.badgeCount(), 0);

  EXPECT_EQ(open().GetCell("Charm")->GetComponentInChildren<Badge>(), nullptr);
  Manager().SubtractItem("Charm", 2);
  // The seen counter falls with the count from 4 to 2. If it stayed at 4, the next two Charms
  // gained would not show as new.
  EXPECT_EQ(Manager().GetSeenCounter("Charm"), 2);
}

TEST(Inventory, SaysSoWhenThereIsNothingInIt) {
  Stage stage;
  // Provided before the start and without the fixture, whose constructor starts the game with its
  // own items.
  stage.Provide("data/config/ItemsConfig.json", R"({ "items": [] })");
  Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
  const auto& dialog = stage.Tap("InventoryButton").WaitFor<InventoryDialog>();
  EXPECT_TRUE(dialog.emptyText->IsActive() && !dialog.cellLayout->IsActive());
}
