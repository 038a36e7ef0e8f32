/*
 * Runs recipes through CraftingManager, first directly and then through the two views that offer
 * them: a dialog with one choice of amount for its recipes, and a list of trades with a friend. A
 * craft either pays, rewards and counts as a whole or is refused with a logged reason. The tests
 * alter balances and then look at what the cells show, with waits in between that let the views
 * catch up.
 */
#include <climits>

#include "economy/EconomyFixture.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/views/CharacterCraftingRecipeCell.h"
#include "economy/crafting/views/CharacterCraftingRecipeCostCell.h"
#include "economy/crafting/views/CraftingDialog.h"
#include "economy/crafting/views/CraftingRecipeCell.h"
#include "economy/display/CostCountCell.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

using enum CraftingRecipeCell::CraftingRecipeState;
using testing::HasSubstr;

namespace {

struct Crafting : EconomyFixture {
  Crafting() {
    // Leaves and Later form a chain: Later unlocks once Leaves has been crafted and is paid with
    // the leaves that it yields.
    Provide("CraftingConfig", R"({ "recipes": [
      { "name": "Hints", "category": "Tools", "costs": [{ "$type": "ResourceCost", "resourceName": "Coin", "amount": 2 }],
        "rewards": [{ "$type": "ItemReward", "name": "Hint" }] },
      { "name": "Leaves", "category": "Tools", "costs": [{ "$type": "ResourceCost", "resourceName": "Coin", "amount": 10 }],
        "rewards": [{ "$type": "ResourceReward", "resourceName": "CharacterLeaf", "amount": 3 }] },
      { "name": "Luxury", "category": "Tools", "costs": [{ "$type": "ResourceCost", "resourceName": "Premium", "amount": 1 }],
        "rewards": [{ "$type": "ResourceReward", "resourceName": "Honey", "amount": 1 }] },
      { "name": "Later", "category": "Tools",
        "lockedPrereqs": [{ "$type": "StatisticPrerequisite", "name": "CraftedName_Leaves", "value": 1 }],
        "costs": [{ "$type": "ResourceCost", "resourceName": "CharacterLeaf", "amount": 5 }],
        "rewards": [{ "$type": "ResourceReward", "resourceName": "Honey", "amount": 1 }] } ] })");
    Start();
  }
  static CraftingManager& Manager() { return CraftingManager::instance(); }
  static bool Craft(const std::string& name, int count) {
    return Manager().TryCraftRecipe(Manager().GetCraftingRecipeConfig(name), count);
  }
  CraftingDialog& OpenDialog() {
    auto& dialog = *ViewManager::instance().StackDialog<CraftingDialog>(false);
    dialog.Populate("Test");
    stage.Wait(0.5f);
    return dialog;
  }
};

}  // namespace

TEST_F(Crafting, ManyAtOnceAreOneTransaction) {
  SetAmount("Coin", 55);
  // 5 × 10 coins buy 5 × 3 leaves. The statistics rise by the count, while the log gets one row
  // with the sums.
  EXPECT_TRUE(Craft("Leaves", 5));
  EXPECT_EQ(AmountOf("Coin"), 5);
  EXPECT_EQ(AmountOf("CharacterLeaf"), 15);
  EXPECT_EQ(Statistic("CraftedCategory_Tools"), 5);
  EXPECT_EQ(Statistic("CraftedName_Leaves"), 5);
  ASSERT_EQ(Rows("CraftRecipe").size(), 1);
  EXPECT_EQ(Rows("CraftRecipe")[0]["resources_summary"].ToText(), "+15 CharacterLeaf, -50 Coin");
}

TEST_F(Crafting, ARefusalChangesNothing) {
  SetAmount("Coin", 15);
  SetAmount("CharacterLeaf", 5);
  // Comparing the whole serialized user catches other traces of a refused craft in the save, not
  // just changed balances.
  const std::string save = UserModel::Serialize(*UserManager::instance().GetUser());
  // The balances isolate the reasons: 5 leaves would pay for Later, so its lock refuses; four
  // Hints cost 8 of 15 coins, so the item limit does. INT_MAX times 10 coins must not overflow
  // into something affordable.
  const std::tuple<const char*, int, const char*> cases[] = {
      {"Unknown", 1, "recipeConfig is null."},          {"Later", 1, "prerequisites are not met."},
      {"Leaves", 0, "count is not greater than zero."}, {"Leaves", 2, "cannot afford costs."},
      {"Leaves", INT_MAX, "cannot afford costs."},      {"Hints", 4, "rewards exceed an item limit."}};
  for (const auto& [recipe, count, reason] : cases) {
    ForgetLogged();
    EXPECT_FALSE(Craft(recipe, count)) << reason;
    EXPECT_TRUE(HasLogged(std::string("Cannot craft recipe; ") + reason));
  }
  EXPECT_EQ(UserModel::Serialize(*UserManager::instance().GetUser()), save);
}

TEST_F(Crafting, TheDialogOffersWhatIsChosenAsFarAsItFits) {
  SetAmount("Coin", 60);
  CraftingDialog& dialog = OpenDialog();
  const auto &hints = *dialog.GetCell("Hints"), &leaves = *dialog.GetCell("Leaves"),
             &luxury = *dialog.GetCell("Luxury");
  EXPECT_EQ(dialog.GetCell("Later")->state(), PrereqsNotMet);

  // After "all" the choice returns to 1. Hints are cut to the 3 that fit, but lack of money does
  // not cut a fixed amount: Leaves shows 20 and is marked as too dear. With "all" the balance
  // decides, 60 / 10 = 6, and Luxury still shows 1.
  const std::tuple<const char*, int, int, int> steps[] = {
      {"5", 3, 5, 5}, {"20", 3, 20, 20}, {"50", 3, 50, 50}, {"all", 3, 6, 1}, {"1", 1, 1, 1}};
  for (const auto& [label, hintCount, leafCount, luxuryCount] : steps) {
    stage.Tap("AmountButton").Wait(0.1f);
    EXPECT_THAT(TextOf("AmountButton/Text"), testing::EndsWith(label));
    EXPECT_EQ(std::tuple(hints.craftAmount(), leaves.craftAmount(), luxury.craftAmount()),
              std::tuple(hintCount, leafCount, luxuryCount));
    EXPECT_EQ(leaves.state(), leafCount <= 6 ? Craftable : CannotCoverCost);
    const CostCountCell& price = *leaves.costCountCellLayout->GetCell(0);
    EXPECT_EQ(price.labelColor(), leafCount <= 6 ? price.enoughColor : price.notEnoughColor);
  }

  for (int i = 0; i < 3; ++i) stage.Tap(*hints.craftButton).Wait(0.1f);
  EXPECT_EQ(hints.state(), Maxed);
  EXPECT_EQ(hints.craftAmountText->GetText(), "Full");
  EXPECT_EQ(AmountOf("Coin"), 54);
}

TEST_F(Crafting, GemsAndEverythingAtOnceAreAskedAboutAndCraftWhatWasNamed) {
  SetAmount("Coin", 25);
  SetAmount("Premium", 4);
  // Four steps lead from 1 past 5, 20 and 50 to "all". The manager keeps the choice, so it can be
  // made before the dialog opens.
  for (int i = 0; i < 4; ++i) Manager().IncrementCraftAmount();
  CraftingDialog& dialog = OpenDialog();

  stage.Tap(*dialog.GetCell("Leaves")->craftButton);
  EXPECT_THAT(Message(), HasSubstr("2 times"));
  // Money that arrives while the question is open must not change the answer: 2 were named, so 20
  // of the 95 coins go, not 90.
  SetAmount("Coin", 95);
  stage.Wait(1.1f);
  Accept();
  EXPECT_EQ(AmountOf("Coin"), 75);

  stage.Tap(*dialog.GetCell("Luxury")->craftButton);
  EXPECT_THAT(Message(), HasSubstr("gems"));
  // Premium is untouched until the question is accepted.
  EXPECT_EQ(AmountOf("Premium"), 4);
  Accept();
  EXPECT_EQ(AmountOf("Honey"), 4);
}

TEST_F(Crafting, AFriendTradesAllThatThePlayerHasAndOpensTheNext) {
  using State = CharacterCraftingRecipeCell::State;
  auto& list =
      *stage
           .Show(
               R"({ "components": { "Canvas": { "order": 100 } }, "children": [{ "size": [1000, 1200], "components": {
      "VerticalGroup": {}, "CharacterCraftingRecipeCellLayout": { "layoutGroup": "", "cellTemplate": "CharacterCraftingRecipeCell" } } }] })")
           .GetComponentInChildren<CharacterCraftingRecipeCellLayout>();
  list.PopulateCells(Manager().GetCraftingRecipeConfigsByCategory("Tools"));
  const auto &leaves = *list.GetCell("Leaves"), &later = *list.GetCell("Later");
  EXPECT_EQ(leaves.state(), State::CannotCoverCost);
  EXPECT_EQ(later.state(), State::Locked);

  SetAmount("Coin", 35);
  // 35 coins pay for three trades, which the badge tells at once; the label is read after a wait.
  EXPECT_EQ(leaves.GetBadgeCount(), 3);
  stage.Wait(1);
  EXPECT_EQ(
      leaves.costCellLayout->GetCell(0)->GetComponentInChildren<ProgressBarBehaviour>()->label->GetText(),
      "35/10");

  // One tap makes all three trades, 3 × 3 = 9 leaves. The 5 coins left pay for no other, so the
  // button goes, while Later is unlocked by the craft and covered by 5 of the 9 leaves.
  stage.Tap(*leaves.craftButton);
  EXPECT_EQ(AmountOf("CharacterLeaf"), 9);
  EXPECT_EQ(leaves.GetBadgeCount(), 0);
  EXPECT_FALSE(leaves.craftButtonPanel->IsActive());
  EXPECT_EQ(later.state(), State::Craftable);
}
