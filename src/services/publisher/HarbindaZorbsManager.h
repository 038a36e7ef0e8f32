#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"
#include "services/publisher/HarbindaProduct.h"

struct StoreProduct;

/// The client of the publisher's web store, where players pay in Zorbs. It lies dormant: no start-up list
/// names it, and nothing asks it for products.
class HarbindaZorbsManager : public BaseManager<HarbindaZorbsManager> {
 public:
  /// With the script's result, or with "ErrorCode" and "ErrorMessage".
  using ProvisionCallback = std::function<void(bool success, const Value& result)>;

  static constexpr const char* ZORBS_SPRITE_NAME = "zorb_single";
  static constexpr float POLL_INTERVAL = 0.2f;  ///< seconds

  inline static Event<const HarbindaProducts&> productListReceivedEvent;
  inline static Event<const std::string&> productListRequestFailedEvent;
  inline static Event<const std::string&> purchaseFailedEvent, purchaseSuccessfulEvent;
  /// Bought and not yet used. One that the last product list does not have is an empty entry.
  inline static Event<const HarbindaProducts&> unusedProductListReceivedEvent;

  void OnCreate() override;
  /// Ends once the publisher's service has loaded and a request for the products has been answered.
  Routine Initialize();

  /// The backend lists all products, whichever are asked for.
  void RequestProductData(const std::vector<std::string>& productIds);
  void RequestUnusedProductData();
  void ProvisionRewards(const ValueMap& parameters, ProvisionCallback callback);
  void PurchaseProduct(const std::string& productId);  ///< only the editor has an answer to it

  std::shared_ptr<HarbindaProduct> GetHarbindaProductWithId(const std::string& identifier) const;
  std::optional<StoreProduct> GetIAPProductWithId(const std::string& identifier) const;
  /// Says which game and, but for a guest, which player asks; `parameters` can't say otherwise.
  static ValueMap GetCloudScriptParameters(const ValueMap& parameters = {});

  // --- for the web page around the game, which calls them by name
  void OnHarbindaAPILoaded() { m_HarbiApiInitialized = true; }
  void OnPurchaseProductResult(const std::string& status);

  // --- the backend's answers
  void OnRequestProductDataResult(const Value& results);
  void OnRequestUnusedProductDataResult(const Value& results);

  BOOST_DESCRIBE_CLASS(HarbindaZorbsManager, (BaseManager),
                       (Initialize, OnHarbindaAPILoaded, OnPurchaseProductResult), (), ())

 private:
  void OnRequestProductDataFailed();

  bool m_HarbiApiInitialized = false;
  bool m_HarbiProductsReceived = false;  // or found not to be had
  HarbindaProducts m_products;
};
