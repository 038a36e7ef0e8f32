/*
 * Checks the store manager that lists the backend's products, reports purchases and builds the
 * parameters for cloud scripts. The fixture subscribes to its static events and writes each one as
 * a line into a single list, so a test compares outcomes and their order together. Products come
 * from the title data on the local server or from answers handed straight to the result methods.
 */
#include "platform/StoreBilling.h"
#include "save/SessionFixture.h"
#include "services/publisher/HarbindaZorbsManager.h"
#include "stage/Services.h"

using testing::ElementsAre;

namespace {

// The entries are partly malformed on purpose: a number as description, an element that is no
// object, and a tag list with a number in it.
constexpr char PRODUCTS[] = R"([
  { "identifier": "pouch", "name": "A pouch", "id": 4, "game_id": "9", "price": 50, "tags": ["gems"], "description": 5 },
  "no product",
  { "identifier": "chest", "tags": ["gems", 1] } ])";

struct Zorbs : SessionFixture {
  Zorbs() {
    // The returned handler copies the line, because the parameter is gone by the time an event
    // fires. A null product is written as "?".
    const auto list = [this](std::string line) {
      return [this, line](const HarbindaProducts& products) {
        heard.push_back(line);
        for (const auto& product : products) heard.back() += product ? " " + product->identifier : " ?";
      };
    };
    HarbindaZorbsManager::productListReceivedEvent.Add(ears, list("products"));
    HarbindaZorbsManager::unusedProductListReceivedEvent.Add(ears, list("unused"));
    for (auto* event :
         {&HarbindaZorbsManager::productListRequestFailedEvent, &HarbindaZorbsManager::purchaseFailedEvent,
          &HarbindaZorbsManager::purchaseSuccessfulEvent})
      event->Add(ears, [this](const std::string& text) { heard.push_back(text); });
  }
  static HarbindaZorbsManager& Store() { return HarbindaZorbsManager::instance(); }

  Object ears;  // what it hears ends with the test
  std::vector<std::string> heard;
};

TEST_F(Zorbs, ListsWhatTheBackendSells) {
  Start();
  // Subscribing to the static events and starting the game must not create the manager; the first
  // Store() call does.
  EXPECT_FALSE(HarbindaZorbsManager::exists());
  Server().Store().SetTitleData("WebProducts", PRODUCTS);
  Store().RequestProductData({});
  Settle();
  // An item without an identifier yields no event at all, whereas the unknown "gone" in the next
  // answer is passed on as a null product.
  Store().OnRequestUnusedProductDataResult(ReadJsonValue(R"({ "items": [{}] })"));
  Store().OnRequestUnusedProductDataResult(
      ReadJsonValue(R"({ "items": [{ "identifier": "chest" }, { "identifier": "gone" }] })"));
  EXPECT_THAT(heard, ElementsAre("products pouch chest", "unused chest ?"));

  const auto texts = Store().GetHarbindaProductWithId("pouch")->ToDictionary();
  // A description of the wrong type becomes empty, while a numeric price is turned into text. One
  // wrong element discards the whole tag list of the chest.
  EXPECT_EQ(texts.at("description"), "");
  EXPECT_EQ(texts.at("game_id"), "9");
  EXPECT_EQ(texts.at("tags"), R"(["gems"])");
  EXPECT_FALSE(Store().GetHarbindaProductWithId("chest")->tags);
  EXPECT_EQ(Store().GetIAPProductWithId("pouch")->price, "50");
  EXPECT_FALSE(Store().GetIAPProductWithId("gone"));
}

TEST_F(Zorbs, OnTheWebAnEmptyListIsAFailureThatEndsTheWait) {
  stage.Use({.platform = "WebGLPlayer"});
  Start();
  // On the web, Initialize stays waiting until a product request has been answered. A failure must
  // count as an answer too, or the start would hang.
  Store().StartRoutine(Store().Initialize());
  stage.Wait(1);
  EXPECT_FALSE(Store().initialized);
  Store().RequestProductData({});
  stage.Wait(1);
  EXPECT_TRUE(Store().initialized);
  EXPECT_THAT(heard, ElementsAre("Could not retrieve harbinda products"));
}

TEST_F(Zorbs, OnlyARegisteredPlayerSendsATicket) {
  Start();
  // A guest's parameters carry no token, and one supplied by the caller is removed rather than
  // passed on.
  ExpectJson(Store().GetCloudScriptParameters({{"item", 1}, {"token", "forged"}}),
             R"({ "gameId": 0, "item": 1 })");

  const int64_t ann = Accounts().SignIn("Ann");
  Settle();
  // The caller's hbid of 1 is overwritten with the ID of the signed-in account.
  const Value parameters = Store().GetCloudScriptParameters({{"hbid", 1}});
  EXPECT_EQ(parameters["hbid"].ToInt64(), ann);
  EXPECT_EQ(Accounts().VerifyTicket(std::to_string(ann), parameters["token"].ToText()), "Ann");

  Value answer;
  // The callback may be null. The second call keeps the result only on failure, so an unexpected
  // success would leave an empty value and fail the comparison.
  Store().ProvisionRewards({}, nullptr);
  Store().ProvisionRewards({},
                           [&](bool success, const Value& result) { answer = success ? Value() : result; });
  Settle();
  ExpectJson(answer, R"({ "ErrorCode": 5, "ErrorMessage": "There is no purchase to provision." })");
}

TEST_F(Zorbs, OnlyTheEditorAnswersByItself) {
  Store().PurchaseProduct("pouch");
  Store().OnPurchaseProductResult("CANCELLED");
  stage.Use({.isEditor = true});
  StartHarbinda(stage);  // where a guest plays
  Store().PurchaseProduct("pouch");
  Store().RequestProductData({});
  // Purchase failure and success share one handler that writes only the text, so the entries do
  // not tell them apart. "products" with no names after it is an empty list.
  EXPECT_THAT(heard, ElementsAre("Purchase failed, not able to finalize purchase", "", "products"));
}

}  // namespace
