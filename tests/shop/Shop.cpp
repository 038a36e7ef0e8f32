/*
 * Sets up the shop data of a test before the game starts, and answers the store's payment sheet
 * once it runs. Items, bundles, products and offers go in as whole config files, so the game reads
 * them as its own. Pay and Decline share one routine and differ only in the button.
 */
#include "shop/Shop.h"

#include <fmt/format.h>

#include "platform/LocalStore.h"
#include "platform/LocalStoreSheet.h"
#include "shop/core/ShopInterstitialManager.h"

namespace Shop {
namespace {

void Answer(Stage& stage, const std::string& button) {
  stage.WaitFor<LocalStoreSheet>();
  stage.Wait(0.4f);
  stage.Tap("Sheet/" + button);
  stage.WaitUntil([] { return !World::Find<LocalStoreSheet>(); }, "the store's sheet to go");
}

}  // namespace

// The arguments land between the brackets as they are, so entries need commas between them, and an
// empty string gives an empty list.
void Provide(Stage& stage, const std::string& items, const std::string& bundles) {
  stage.Provide("data/config/ShopItems.json", R"({ "items": [)" + items + "] }");
  stage.Provide("data/config/IAPBundles.json", R"({ "bundles": [)" + bundles + "] }");
  stage.Provide(
      "data/config/LocalStoreProducts.json",
      R"({ "com.ringspell.game.a": { "price": "4.99" }, "com.ringspell.game.b": { "price": "$4.99" } })");
}

void ProvideOffer(Stage& stage, const std::string& origin, int prompts) {
  // Doubled braces come out single; the two bare pairs take prompts, then origin. With prompts at
  // 2 the condition holds for counts 0 and 1 and fails at 2.
  stage.Provide("data/config/ShopInterstitialsConfig.json", fmt::format(R"({{
      "interstitials": [{{ "name": "Test", "shopItemName": "Hints", "promptPrereqs": [
        {{ "$type": "CounterPrerequisite", "key": "ShopInterstitialSeen_Test", "comparisonType": "lt", "value": {} }}] }}],
      "interstitialNamesByOrigin": {{ "{}": ["Test"] }} }})",
                                                                        prompts, origin));
}

StorePurchase LeaveInStore(const std::string& androidProductId, const std::string& buyerId) {
  return LocalStore::instance()
      .Till()
      .Sell("com.ringspell.game." + androidProductId, "consume", buyerId)
      .value();
}

int CountOffersSeen() {
  return ShopInterstitialManager::instance().GetInterstitialSeenCounter("Test");
}

void Pay(Stage& stage) {
  Answer(stage, "PayButton");
}

void Decline(Stage& stage) {
  Answer(stage, "DeclineButton");
}

}  // namespace Shop
