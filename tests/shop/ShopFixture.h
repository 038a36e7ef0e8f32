/*
 * Gives shop tests a stage of their own, a shorthand for writing catalogue entries, and short ways
 * to read what a purchase changed. Start expands the shorthand, puts the config in place and only
 * then starts the game; a test that needs to act between those steps calls Provide and starts the
 * stage itself. The static readers go to the running game's singletons, so they are for use after
 * the start.
 */
#pragma once

#include <gmock/gmock.h>

#include "economy/Economy.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/text/Label.h"
#include "platform/LocalBackend.h"
#include "platform/LocalPublisher.h"
#include "platform/LocalStore.h"
#include "save/user/UserManager.h"
#include "shop/Shop.h"
#include "shop/core/IAPManager.h"
#include "shop/core/ShopManager.h"
#include "stage/Expect.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

class ShopFixture : public testing::Test {
 protected:
  // The balances that tests count from: after a gift of 5 gems they expect 155.
  static constexpr int FIRST_GEMS = 150, FIRST_HINTS = 3;

  /// In the JSON, GEMS(n) and HINTS(n) stand for rewards, PRICE(n) for a price in gems, and UNTIL(flag) for a
  /// condition that holds until that flag is set.
  static std::string Expand(std::string json) {
    // PRICE becomes two members without braces around them, so it is written straight into an
    // item, which then must not name a purchaseType of its own.
    constexpr std::pair<std::string_view, std::string_view> SHORTHANDS[] = {
        {"GEMS(", R"({ "$type": "ResourceReward", "resourceName": "Premium", "amount": % })"},
        {"HINTS(", R"({ "$type": "ItemReward", "name": "Hint", "count": % })"},
        {"PRICE(",
         R"("purchaseType": "Resource", "resourceCost": { "resourceName": "Premium", "amount": % })"},
        {"UNTIL(", R"({ "$type": "FlagPrerequisite", "key": "%" })"}};
    // Each search begins again at the front and ends because no pattern contains its own opening.
    // HINTS(5) becomes an ItemReward with "count": 5. The argument runs to the first closing
    // parenthesis, so it can't contain one.
    for (const auto& [opening, pattern] : SHORTHANDS)
      for (size_t at = json.find(opening); at != json.npos; at = json.find(opening)) {
        const size_t end = json.find(')', at), from = at + opening.size();
        std::string text(pattern);
        json.replace(at, end + 1 - at, text.replace(text.find('%'), 1, json.substr(from, end - from)));
      }
    return json;
  }
  void Provide(const std::string& items, const std::string& bundles = "") {
    Shop::Provide(stage, Expand(items), Expand(bundles));
  }
  void Start(const std::string& items, const std::string& bundles = "") {
    Provide(items, bundles);
    Home::Start(stage);
  }

  static ShopManager& Manager() { return ShopManager::instance(); }
  static UserManager& User() { return UserManager::instance(); }
  static ShopManager::Item Item(const std::string& name) { return Manager().GetShopItemConfig(name); }
  static bool IsActive(const std::string& name) { return Manager().IsShopItemActive(Item(name)); }
  /// What the game's own catalogue has the item give.
  static int GemsIn(const std::string& name) {
    // Only the first resource reward counts, and at(0) throws if the item has none.
    return RewardHelper::GetRewards<ResourceReward>(Item(name)->GetRewards()).at(0)->amount;
  }
  static int Gems() { return AmountOf("Premium"); }
  static int Hints() { return ItemManager::instance().GetItemCount("Hint"); }
  static std::string ActiveDialog() {
    const BaseDialog* dialog = ViewManager::instance().activeDialog();
    return dialog ? ClassName(*dialog) : "";
  }
  /// As JSON.
  static std::vector<std::string> Rows(const std::string& table, const std::string& text) {
    std::vector<std::string> rows;
    // The text is sought in the written JSON, so it has to match that spacing: "amount":5 has no
    // blank.
    for (const Value& row : LocalPublisher::instance().Events(table))
      if (const std::string json = WriteJson(row); json.find(text) != json.npos) rows.push_back(json);
    return rows;
  }
  static std::vector<PlayerEvent> PurchaseEvents() {
    return LocalBackend::instance().Store().Events("player_purchased_shop_item");
  }

  void Buy(const std::string& name) {
    // Counting the calls, rather than noting one, lets a test tell a purchase completed twice from
    // one completed once.
    Manager().PurchaseShopItem(Item(name), {{"origin", "Test"}}, [this](const auto&) { ++completions; });
  }
  void Accept() {
    stage.Wait(0.5f);
    stage.Tap("AcceptButton").Wait(0.5f);
  }

  Stage stage;
  int completions = 0;
};
