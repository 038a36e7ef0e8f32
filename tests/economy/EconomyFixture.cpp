/*
 * Builds a small economy of fixed numbers and offers the steps that economy tests share. The
 * constructor replaces the configuration documents before anything runs, and a test calls Start()
 * when it has made its own changes. After that, Relaunch() and RestartSoftly() take the game
 * through its two kinds of restart. The other helpers read managers, logged events and dialogs of
 * the running game, so they need Start() first.
 */
#include "economy/EconomyFixture.h"

#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/startup/GameManager.h"
#include "platform/LocalPublisher.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

// Tests count on these numbers, so changing one can break tests elsewhere. Names tie the documents
// together: the price of Hint depends on a trait that both Charm and the ability Sale change, and
// Badge raises the trait that belongs to the generator of Honey.
EconomyFixture::EconomyFixture() {
  Provide("ResourcesConfig", R"({ "resources": [
    { "name": "Premium", "trackSpend": true, "analyticsName": "hard_currency" },
    { "name": "Coin", "limit": 100, "lootLimit": 90, "trackSpend": true },
    { "name": "CharacterLeaf" }, { "name": "Token", "category": "Event" },
    { "name": "Honey", "generator": { "bonus": 3, "interval": 60 } },
    { "name": "TimedCrossToken" }, { "name": "LeaguePoint" } ] })");
  Provide("EnergiesConfig", R"({ "energies": [
    { "name": "Default", "maxAmount": 5, "rechargePeriod": 1800, "trackSpend": true,
      "refillCost": { "resourceName": "Coin", "amount": 10 } },
    { "name": "Still", "maxAmount": 3 } ] })");
  Provide("ItemsConfig", R"({ "items": [
    { "name": "Hint", "type": "Simple", "limit": 3, "alwaysVisible": true, "purchaseCost": { "$type": "ResourceCost",
      "resourceName": "Premium", "amount": 25, "costMultiplierTrait": "ItemCostMultiplier_Hint" } },
    { "name": "Charm", "type": "Simple", "effects": [
      { "$type": "ModifyTraitBaseEffect", "trait": "ItemCostMultiplier_Hint", "delta": -0.2 } ] },
    { "name": "Badge", "type": "Crafted", "limit": 4, "effects": [ { "$type": "RemoveInterstitialAdsEffect" },
      { "$type": "AddTraitMultiplierEffect", "trait": "ResourceGeneratorBonus_Honey", "percent": 0.5 } ] } ] })");
  Provide("AbilitiesConfig", R"({ "abilities": [
    { "name": "Sale", "maxDuration": 900, "cooldown": 3600, "effects": [
      { "$type": "AddTraitMultiplierEffect", "trait": "ItemCostMultiplier_Hint", "percent": -0.5 } ] },
    { "name": "Plain" } ] })");
  // Empty documents keep the shipped shop, crafting and grants out of the tests.
  Provide("ShopConfig", R"({ "categories": [], "itemsFileNames": {} })");
  Provide("ShopCarouselConfig", "{}");
  Provide("CraftingConfig", "{}");
  Provide("GrantsConfig", "{}");
  // Amends instead of replacing, so the other session settings stay. With both entries null, the
  // default user brings no resources or items that would shift the amounts a test expects.
  stage.Amend("data/config/SessionConfig.json", R"({ "defaultUser": { "resources": null, "items": null } })");
}

void EconomyFixture::Provide(const std::string& document, const std::string& json) {
  stage.Provide("data/config/" + document + ".json", json);
}

void EconomyFixture::Start() {
  Home::Start(stage);
  // Drops what the start-up logged, so a test sees only what it causes itself.
  ForgetLogged();
}

void EconomyFixture::Relaunch() {
  // Ends the game and starts it again, while RestartSoftly() restarts it from within as a routine
  // of the running GameManager.
  stage.Quit().Start();
}

void EconomyFixture::RestartSoftly() {
  GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
  stage.WaitUntilReady();
}

Rewards EconomyFixture::Apply(const std::string& reward, int count) {
  // Shows no message, so no dialog stands in the way of the next step.
  return ReadReward(reward)->Apply(count, /*displayMessage=*/false, nullptr);
}

std::string EconomyFixture::Summarize(const Rewards& rewards) {
  // Not combined, so two rewards of the same kind stay two entries and a test can tell them apart.
  return RewardHelper::SummarizeRewards(rewards, /*combine=*/false);
}

int EconomyFixture::CountOf(const std::string& itemName) {
  return ItemManager::instance().GetItemCount(itemName);
}

int EconomyFixture::Statistic(const std::string& name) {
  return StatisticManager::instance().GetStatisticValue(name);
}

int EconomyFixture::HintPrice() {
  // Reads the price from the text made for the player, so it includes whatever changes the cost at
  // that moment. The text must begin with a number, or std::stoi throws.
  return std::stoi(ItemManager::instance().GetItemConfig("Hint")->purchaseCost->LocalizeAmount(1));
}

ValueList EconomyFixture::Rows(const std::string& type) {
  ValueList rows = LocalPublisher::instance().Events("economy_transactions");
  // Keeps only the transactions of the given type, in the order in which they were logged; the
  // list is a local one.
  std::erase_if(rows, [&](const Value& row) { return row["type"].ToText() != type; });
  return rows;
}

std::string EconomyFixture::TextOf(const std::string& path) {
  return stage.Find<Label>(path).GetText();
}

std::string EconomyFixture::Message() {
  // Gives a dialog time to open before it is looked for.
  stage.Wait(0.8f);
  // The cast gives null both when no dialog is open and when it is of another kind, and either way
  // the message is empty.
  const auto* dialog = dynamic_cast<ConfirmDialog*>(ViewManager::instance().activeDialog());
  return dialog ? dialog->options.messageText : "";
}

void EconomyFixture::Accept() {
  stage.Wait(0.8f);
  // Unlike Message(), this needs an open ConfirmDialog: with another kind of dialog the cast to a
  // reference throws. The wait at the end lets the dialog close and its effect take place.
  stage.Tap(*dynamic_cast<ConfirmDialog&>(*ViewManager::instance().activeDialog()).acceptButton).Wait(0.8f);
}
