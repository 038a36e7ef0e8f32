/*
 * Sets up the economy's screens for a stage: three script commands put gems, resources and items
 * in the player's hands, and the named views open one dialog or one sheet of cells apiece. The
 * lambdas run later, with the Stage they are handed. A view gets past the opening first, then
 * prepares the player's state, and opens its dialog last, so that the dialog is filled from that
 * state. Some dialogs are stacked and populated directly; others come up through the game's own
 * action, such as applying a reward.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/Economy.h"
#include "economy/bank/BankManager.h"
#include "economy/costs/AmountCostConfig.h"
#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/views/CharacterCraftingRecipeCell.h"
#include "economy/crafting/views/CraftingDialog.h"
#include "economy/crafting/views/CraftingResourceCell.h"
#include "economy/display/AmountCostCell.h"
#include "economy/display/ResourceCell.h"
#include "economy/display/RewardCell.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/display/SingleResourceButton.h"
#include "economy/energy/EnergyManager.h"
#include "economy/energy/EnergyReward.h"
#include "economy/energy/views/EnergyCell.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/gacha/GachaBoxModel.h"
#include "economy/gacha/views/GachaBoxDialog.h"
#include "economy/grants/GrantHelper.h"
#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/items/views/InventoryDialog.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "services/ads/Ads.h"
#include "stage/Script.h"
#include "stage/Stage.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

const ScriptCommand g_gems("gems 40", "the player has that many", [](Stage& stage, Arguments arguments) {
  SetAmount("Premium", int(arguments.LastNumber()));
});
const ScriptCommand g_resource("resource CharacterAcorn 12", "the player has that much of it",
                               [](Stage& stage, Arguments arguments) {
                                 // The number is read in a statement of its own, before the text.
                                 // As two arguments of one call, the reads could run in either
                                 // order, since C++ leaves that unspecified.
                                 const int amount = int(arguments.LastNumber());
                                 SetAmount(arguments.Text(), amount);
                               });
const ScriptCommand g_item("item Hint 5", "the player owns that many", [](Stage& stage, Arguments arguments) {
  const int count = int(arguments.LastNumber());
  ItemManager::instance().SetItemCount(arguments.Text(), count);
});

/// Over the home screen of a player who is past the opening.
struct EconomyView : StageView {
  // Copies the function into the lambda. The parameter refers to a temporary made from the
  // caller's lambda, which is gone by the time the view is opened, so a capture by reference would
  // dangle.
  EconomyView(std::string name, const std::function<void(Stage&)>& open)
      : StageView(std::move(name), [open](Stage& stage) { open(Home::SkipOpening(stage)); }) {}
};

template <class Dialog>
Dialog& Stack() {
  // Leaves the dialog below visible, and hands out a reference so that Populate can be chained to
  // the call.
  return *ViewManager::instance().StackDialog<Dialog>(/*hideCurrentDialog=*/false);
}

void OpenChest() {
  // With displayMessage on, applying the reward also brings up the dialog; g_reveal then waits for
  // its button.
  ReadReward(R"(RewardSetReward "name": "RewardChest")")->Apply(1, /*displayMessage=*/true, nullptr);
}

const EconomyView g_reveal("RewardSetRevealDialog", [](Stage& stage) {
  OpenChest();
  stage.WaitFor("ContinueButton");
});
const EconomyView g_revealWithVideo("RewardSetRevealDialogWithVideo", [](Stage& stage) {
  // The video offered here and bonusRewardVideoName below have to carry the same name.
  Ads::OfferVideo("Bonus");
  const auto& texts = LocalizationManager::instance();
  // Populated directly, since the video fields are set here. The rewards are really applied first,
  // and the dialog gets what ApplyRewards returns. Designated initializers must keep the order in
  // which the struct declares its fields.
  Stack<RewardSetRevealDialog>().Populate(
      {.revealTemplateNameKey = "RewardChest",
       .appliedRewards = RewardHelper::ApplyRewards({std::make_shared<ResourceReward>("Premium", 120),
                                                     std::make_shared<ItemReward>("HintAllWords", 2),
                                                     std::make_shared<ResourceReward>("CharacterClover", 6),
                                                     std::make_shared<EnergyReward>("Default", 3)}),
       .allowAdWatch = true,
       .headerText = texts.GetText("RewardSetRevealDialog_Header"),
       .continueText = texts.GetText("RewardSetRevealDialog_Footer"),
       .watchAdText = texts.GetText("LevelCompleteDialog_WatchAd"),
       .bonusRewardVideoName = "Bonus"});
  stage.WaitFor("WatchAdButton");
});
const EconomyView g_narrator("RewardsNarratorDialog", [](Stage&) {
  ReadReward(R"(LootTableReward "name": "Materials", "count": 5, "combine": true)")
      ->Apply(1, /*displayMessage=*/true, nullptr);
});
const EconomyView g_grant("GrantAlert", [](Stage&) {
  // Empties the conditions in the config object itself, so that none of them can hold the grant
  // back. The list must not be empty, as front() needs an element.
  GrantHelper::GetGrantConfigs().front()->prereqs.clear();
  GrantHelper::TryGrantUser();
});
const EconomyView g_refill("EnergyRefillConfirmation", [](Stage&) {
  // Spends energy first, so that there is something to refill.
  EnergyManager::instance().SubtractAmount("Default", 5);
  EnergyManager::instance().DisplayRefillConfirmationDialog("Default", "Stage");
});
const EconomyView g_inventory("InventoryDialog", [](Stage&) {
  ItemManager::instance().SetItemCount("HintChooseSlot", 12);
  ItemManager::instance().SetItemCount("RerollPlate", 2);
  ItemManager::instance().SetItemCount("RemoveInterstitialAds", 1);
  Stack<InventoryDialog>().Populate();
});
const EconomyView g_crafting("CraftingDialog", [](Stage&) {
  SetAmount("CharacterBerry", 14);
  SetAmount("CharacterAcorn", 9);
  Stack<CraftingDialog>().Populate("Stage");
});
const EconomyView g_gachaBox("GachaBoxDialog", [](Stage& stage) {
  auto& boxes = StartByHand<GachaBoxManager>(stage);
  // The pulls are written to the box by name, while the dialog is given a config by index. They
  // belong together as long as "Keepsakes" is the config at index 0.
  boxes.GetGachaBox("Keepsakes")->pulledItems = {{"Wand", 2}, {"Hint", 1}, {"Berries", 3}};
  Stack<GachaBoxDialog>().Populate(boxes.GetGachaBoxConfig(0), "Stage");
});
const EconomyView g_gachaRewards("GachaBoxRewardsDialog", [](Stage& stage) {
  auto& boxes = StartByHand<GachaBoxManager>(stage);
  // A free pull, so the view needs no currency set beforehand.
  boxes.PullGachaBox(boxes.GetGachaBoxConfig(0), 20, /*isFree=*/true, /*nonCommonPull=*/false);
  stage.WaitFor("ContinueButton");
});
const EconomyView g_bank("BankToast", [](Stage& stage) {
  // Makes the deposit directly, as if a video had just been watched to its end.
  StartByHand<BankManager>(stage).ProcessDeposits(BankDepositType::AdViewSuccess);
});

/// The cells that belong to no screen of the economy's own, on one sheet.
const EconomyView g_cells("EconomyCells", [](Stage& stage) {
  // The cells are looked up below by component type, so the children's names may change, but a
  // second cell of one type would make its lookup ambiguous. Counted from the middle of each
  // child, Paper reaches from y -180 to 720 and Friends from -1000 to -200, which leaves 20
  // between them.
  SceneObject& sheet =
      stage.Show(R"({ "name": "Sheet", "components": { "Canvas": { "order": 100 } }, "children": [
      { "name": "Backdrop", "template": "ValleyBackdrop" },
      { "name": "Balances", "template": "ResourceRow", "size": [500, 88], "position": [-220, 820] },
      { "name": "Lives", "template": "EnergyCell", "position": [330, 820] },
      { "name": "Paper", "template": "PaperPanel", "size": [1000, 900], "position": [0, 270] },
      { "name": "Offers", "template": "AmountCostRow", "position": [0, 520] },
      { "name": "Material", "template": "CraftingResourceCell", "position": [-270, 200] },
      { "name": "Prizes", "template": "RewardRow", "size": [520, 200], "position": [210, 200] },
      { "name": "Action", "template": "SingleResourceButton", "position": [0, -50] },
      { "name": "Friends", "size": [1000, 800], "position": [0, -600], "components": {
        "VerticalGroup": { "spacing": [0, 10] },
        "CharacterCraftingRecipeCellLayout": { "layoutGroup": "", "cellTemplate": "CharacterCraftingRecipeCell" } } }] })");
  // The amounts come before the cells are populated, so that the recipes are shown against them.
  SetAmount("CharacterBerry", 14);
  SetAmount("CharacterAcorn", 9);
  EnergyManager::instance().SubtractAmount("Default", 2);
  const auto lives = std::make_shared<EnergyCellData>();
  lives->energyName = "Default";
  const auto offer = [](int amount, int gems) {
    return std::make_shared<AmountCostConfig>(amount, std::make_shared<ResourceCost>("Premium", gems));
  };
  // A copy, so cutting it to two leaves the manager's list whole. With fewer than two recipes,
  // resize would add empty entries instead.
  auto recipes = CraftingManager::instance().GetCraftingRecipeConfigs();
  recipes.resize(2);

  sheet.GetComponentInChildren<ResourceCellLayout>()->PopulateCells({"Premium", "TimedCrossToken"}, nullptr);
  sheet.GetComponentInChildren<EnergyCell>()->Populate(lives);
  sheet.GetComponentInChildren<AmountCostCellLayout>()->PopulateCells(
      {offer(15, 20), offer(30, 35), offer(60, 100)}, nullptr);
  sheet.GetComponentInChildren<CraftingResourceCell>()->Populate(
      std::make_shared<ResourceCellData>("CharacterClover"));
  sheet.GetComponentInChildren<RewardCellLayout>()->PopulateCells(
      RewardHelper::CombineRewardSetsRewards({"RewardChest"}));
  sheet.GetComponentInChildren<SingleResourceButton>()->Populate("Play", "TimedCrossToken", 1, nullptr);
  sheet.GetComponentInChildren<CharacterCraftingRecipeCellLayout>()->PopulateCells(recipes);
});

}  // namespace
