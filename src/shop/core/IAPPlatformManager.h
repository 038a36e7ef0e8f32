#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "foundation/managers/BaseManager.h"
#include "platform/StoreBilling.h"
#include "shop/core/IAPPurchase.h"

class IAPBundleConfig;

/// The only one who talks to the store. It turns the store's events into one answer for each request, lets
/// one request of a kind run at a time, and passes on no purchase for which the store does not vouch.
class IAPPlatformManager : public BaseManager<IAPPlatformManager> {
 public:
  using OnProducts = std::function<void(const std::vector<StoreProduct>&)>;
  using OnPurchased = std::function<void(const std::string& signature, const std::string& purchaseData)>;
  using OnRestored = std::function<void(IAPPurchaseQueue)>;
  using OnError = std::function<void(const std::string& error)>;

  static constexpr char CONSUMABLE_PAYLOAD[] = "consume";
  static constexpr char NO_ANSWER[] = "The store does not answer.";  ///< the error after that time
  static constexpr float TIMEOUT = 10;       ///< seconds for an answer that needs no word of the player
  static constexpr float LIST_TIMEOUT = 60;  ///< for the products, which keep nobody waiting

  /// The store has sold something, and its request has been given up.
  Event<const IAPPurchase&> lateSaleEvent;

  void OnCreate() override;
  void OnFrame() override;
  Routine Initialize();

  void RequestProductData(const std::vector<std::string>& productIds, OnProducts onSuccess,
                          OnError onFailure);
  bool IsRequestingProductData() const { return m_productRequest.has_value(); }
  void PurchaseProduct(const IAPBundleConfig& bundleConfig, const std::string& buyerId, OnPurchased onSuccess,
                       OnError onFailure);
  /// The order tells it from another buyer's purchase of the same product.
  void ConsumeProduct(const std::string& productId, const std::string& transactionId,
                      std::function<void()> onSuccess, OnError onFailure);
  IAPPurchaseQueue GetUnprovisionedPurchases() const;  ///< as of the last product request
  /// This store has no such thing: an error in the log, and no answer.
  void RestoreNonConsumablePurchases(OnRestored onRestorationSuccess, OnError onRestorationFailed);

  BOOST_DESCRIBE_CLASS(IAPPlatformManager, (BaseManager), (), (), ())

 private:
  template <class OnSuccess>
  struct Request {
    OnSuccess onSuccess;
    OnError onFailure;
    std::string subject;  // the product or the order, which the answer has to be about
    float patience;       // seconds
    std::string buyerId;  // of a purchase
  };

  void OnBillingReport(bool isSupported);
  void OnInventory(const std::vector<StorePurchase>& purchases, const std::vector<StoreProduct>& products);
  void OnPurchase(const StorePurchase& purchase);
  void OnConsumption(const StorePurchase& purchase);

  bool m_billingInformationReceived = false;
  bool m_billingNotSupported = false;
  std::vector<StorePurchase> m_purchasedItems;
  std::optional<Request<OnProducts>> m_productRequest;
  std::optional<Request<OnPurchased>> m_purchase;
  std::optional<Request<std::function<void()>>> m_consumption;
};
