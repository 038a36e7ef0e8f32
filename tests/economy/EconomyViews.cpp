#include "content/texts/LocalizationManager.h"
#include "economy/Economy.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/energy/EnergyManager.h"
#include "economy/energy/EnergyReward.h"
#include "economy/grants/GrantHelper.h"
#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/items/views/InventoryDialog.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "stage/Script.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"

namespace {

const ScriptCommand g_gems("gems 40", "the player has that many", [](Stage& stage, Arguments arguments) {
  stage.WaitUntilReady();
  SetAmount("Premium", int(arguments.LastNumber()));
});
const ScriptCommand g_resource("resource CharacterAcorn 12", "the player has that much of it",
                               [](Stage& stage, Arguments arguments) {
                                 stage.WaitUntilReady();
                                 const int amount = int(arguments.LastNumber());
                                 SetAmount(arguments.Text(), amount);
                               });
const ScriptCommand g_item("item Hint 5", "the player owns that many", [](Stage& stage, Arguments arguments) {
  stage.WaitUntilReady();
  const int count = int(arguments.LastNumber());
  ItemManager::instance().SetItemCount(arguments.Text(), count);
});

template <class Dialog>
Dialog& Stack() {
  return *ViewManager::instance().StackDialog<Dialog>(/*hideCurrentDialog=*/false);
}

void OpenChest() {
  ReadReward(R"(RewardSetReward "name": "RewardChest")")->Apply(1, /*displayMessage=*/true, nullptr);
}

const StageView g_reveal("RewardSetRevealDialog", [](Stage& stage) {
  OpenChest();
  stage.WaitFor("ContinueButton");
});
const StageView g_revealWithVideo("RewardSetRevealDialogWithVideo", [](Stage& stage) {
  const auto& texts = LocalizationManager::instance();
  Stack<RewardSetRevealDialog>().Populate(
      {.revealTemplateNameKey = "RewardChest",
       .appliedRewards = RewardHelper::ApplyRewards({std::make_shared<ResourceReward>("Premium", 120),
                                                     std::make_shared<ItemReward>("HintAllWords", 2),
                                                     std::make_shared<ResourceReward>("CharacterClover", 6),
                                                     std::make_shared<EnergyReward>("Default", 3)}),
       .allowAdWatch = true,
       .headerText = texts.GetText("RewardSetRevealDialog_Header"),
       .continueText = texts.GetText("RewardSetRevealDialog_Footer"),
       .watchAdText = "×2"});
  stage.WaitFor("ContinueButton");
});
const StageView g_narrator("RewardsNarratorDialog", [](Stage&) {
  ReadReward(R"(LootTableReward "name": "Materials", "count": 5, "combine": true)")
      ->Apply(1, /*displayMessage=*/true, nullptr);
});
const StageView g_grant("GrantAlert", [](Stage&) {
  GrantHelper::GetGrantConfigs().front()->prereqs.clear();
  GrantHelper::TryGrantUser();
});
const StageView g_refill("EnergyRefillConfirmation", [](Stage&) {
  EnergyManager::instance().SubtractAmount("Default", 5);
  EnergyManager::instance().DisplayRefillConfirmationDialog("Default", "Stage");
});
const StageView g_inventory("InventoryDialog", [](Stage&) {
  ItemManager::instance().AddItem("HintChooseSlot", 12);
  ItemManager::instance().AddItem("RerollPlate", 2);
  ItemManager::instance().AddItem("RemoveInterstitialAds", 1);
  Stack<InventoryDialog>().Populate();
});

}  // namespace
