/*
 * Fetches the web store's products through cloud scripts, keeps the last list in m_products, and
 * tells listeners through static events how requests and purchases end. Initialize waits for two
 * flags: OnHarbindaAPILoaded sets one, and the backend's answer to RequestProductData, good or
 * bad, sets the other. Lookups by identifier and the list of unused products draw on m_products,
 * so they find nothing until a product request has succeeded.
 */
#include "services/publisher/HarbindaZorbsManager.h"

#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "platform/StoreBilling.h"
#include "save/backend/PlayFabManager.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_TYPE(HarbindaZorbsManager)

namespace {

constexpr const char* SUCCESS = "SUCCESS";

// "items" that is absent or no list gives an empty list, so callers can loop without a check.
ValueList ItemsOf(const Value& results) {
  const ValueList* items = results["items"].List();
  return items ? *items : ValueList();
}

}  // namespace

void HarbindaZorbsManager::OnCreate() {
  SetKeepAcrossScenes();
}

// Looks at both flags every 0.2 seconds. It doesn't ask for the products itself:
// RequestProductData has to be called separately.
Routine HarbindaZorbsManager::Initialize() {
  while (!m_HarbiApiInitialized || !m_HarbiProductsReceived) co_await Seconds(POLL_INTERVAL);
  initialized = true;
}

// The reserved names are filled in from HarbindaManager, and the loop then refuses them. A
// caller's "hbid" is therefore logged and dropped even for a guest, whose script call carries only
// "gameId" and the caller's other values.
ValueMap HarbindaZorbsManager::GetCloudScriptParameters(const ValueMap& parameters) {
  const auto& harbinda = HarbindaManager::instance();
  ValueMap merged{{"gameId", harbinda.gameId()}};
  if (!harbinda.isGuest()) {
    merged["hbid"] = harbinda.userId();
    merged["token"] = harbinda.authToken();
  }
  for (const auto& [name, value] : parameters) {
    if (name == "gameId" || name == "hbid" || name == "token")
      Log::Warning("Cannot pass cloud script parameter; \"" + name + "\" is reserved.");
    else
      merged[name] = value;
  }
  return merged;
}

// --- products

void HarbindaZorbsManager::RequestProductData(const std::vector<std::string>& /*productIds*/) {
  // A guest in the editor gets an empty list at once, without a call to the backend.
  if (Quorvane::PlatformUtil::isEditor() && HarbindaManager::instance().isGuest())
    return productListReceivedEvent({});
  PlayFabManager::instance().ExecuteCloudScript(
      "getWebProducts", GetCloudScriptParameters(),
      Bound(*this, [this](const Value& results) { OnRequestProductDataResult(results); }),
      Bound(*this, [this](const BackendError&) { OnRequestProductDataFailed(); }));
}

void HarbindaZorbsManager::OnRequestProductDataResult(const Value& results) {
  // An answer replaces the old list instead of adding to it. Entries that are no maps are skipped,
  // and an answer that leaves no product counts as a failure, with the old list already gone.
  m_products.clear();
  for (const Value& item : ItemsOf(results))
    if (auto product = HarbindaProductTypeConverter::Convert(item)) m_products.push_back(std::move(product));
  if (m_products.empty()) return OnRequestProductDataFailed();

  // m_products is complete by now, so a listener can look products up from its handler.
  productListReceivedEvent(m_products);
  m_HarbiProductsReceived = true;
}

void HarbindaZorbsManager::OnRequestProductDataFailed() {
  productListRequestFailedEvent("Could not retrieve harbinda products");
  // A failure counts as an answer as well, or Initialize would go on waiting for a list that can't
  // be had.
  m_HarbiProductsReceived = true;
}

std::shared_ptr<HarbindaProduct> HarbindaZorbsManager::GetHarbindaProductWithId(
    const std::string& identifier) const {
  for (const auto& product : m_products)
    if (product->identifier == identifier) return product;
  return nullptr;
}

// Goes through ToDictionary to get the price as text: 250 becomes "250", with no currency. The
// four keys are always in the map, so at() finds them.
std::optional<StoreProduct> HarbindaZorbsManager::GetIAPProductWithId(const std::string& identifier) const {
  const auto product = GetHarbindaProductWithId(identifier);
  if (!product) return std::nullopt;
  const auto texts = product->ToDictionary();
  return StoreProduct{.productId = texts.at("identifier"),
                      .title = texts.at("name"),
                      .price = texts.at("price"),
                      .description = texts.at("description")};
}

// --- purchases

void HarbindaZorbsManager::PurchaseProduct(const std::string& /*productId*/) {
  // Reports success at once, whichever product was named.
  if (Quorvane::PlatformUtil::isEditor()) OnPurchaseProductResult(SUCCESS);
}

// Only the exact text "SUCCESS" counts as success. The success event carries an empty text, not
// the product's identifier.
void HarbindaZorbsManager::OnPurchaseProductResult(const std::string& status) {
  if (status == SUCCESS)
    purchaseSuccessfulEvent("");
  else
    purchaseFailedEvent("Purchase failed, not able to finalize purchase");
}

void HarbindaZorbsManager::RequestUnusedProductData() {
  auto& client = PlayFabManager::instance();
  // No event follows here, nor after a failed script or an empty answer, so a listener can't count
  // on being called.
  if (!client.IsEnabled()) return Log::Warning("PlayFab is disabled, not getting unused web products.", this);
  client.ExecuteCloudScript(
      "getUnusedWebProducts", GetCloudScriptParameters(),
      Bound(*this, [this](const Value& results) { OnRequestUnusedProductDataResult(results); }),
      [](const BackendError&) {});
}

void HarbindaZorbsManager::OnRequestUnusedProductDataResult(const Value& results) {
  HarbindaProducts unused;
  // Entries without an identifier are skipped. Unknown identifiers still count towards the size,
  // so two of them raise the event with two empty entries.
  for (const Value& item : ItemsOf(results))
    if (!item["identifier"].IsNull()) unused.push_back(GetHarbindaProductWithId(item["identifier"].ToText()));
  if (!unused.empty()) unusedProductListReceivedEvent(unused);
}

void HarbindaZorbsManager::ProvisionRewards(const ValueMap& parameters, ProvisionCallback callback) {
  // Calling an empty std::function throws, so a caller who passes none gets one that does nothing.
  if (!callback) callback = [](bool, const Value&) {};
  PlayFabManager::instance().ExecuteCloudScript(
      "provisionRewards", GetCloudScriptParameters(parameters),
      [callback](const Value& result) { callback(true, result); },
      [callback](const BackendError& error) {
        callback(false, ValueMap{{"ErrorCode", int(error.code)}, {"ErrorMessage", error.message}});
      });
}
