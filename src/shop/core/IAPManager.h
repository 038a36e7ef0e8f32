#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/managers/BaseManager.h"
#include "platform/StoreBilling.h"
#include "shop/core/IAPBundleConfig.h"
#include "shop/core/IAPPurchase.h"

class ConfirmDialog;
class IAPConfig;
namespace Quorvane {
class EconomyAnalyticsEvent;
}

/// Sells bundles for real money, one purchase at a time: the store takes the money, the bundle is granted,
/// the grant is saved, and only then the store is told to consume the purchase. What the store still holds
/// goes the same way: it is asked at the start, whenever the player comes back, and after each failure.
///
/// A purchase counts once, wherever the game is stopped on that way. The store's record names the buyer, and
/// waits for that player; the save that has the grant has a mark of the record too, until it is consumed.
class IAPManager : public BaseManager<IAPManager> {
 public:
  using Bundle = std::shared_ptr<IAPBundleConfig>;
  using IAPPurchaseDelegate = std::function<void(const IAPPurchase&)>;
  using StringErrorDelegate = std::function<void(const std::string& error)>;

  static constexpr int MAX_REQUEST_ATTEMPTS = 3;
  static constexpr float RETRY_DELAY = 1;  ///< real seconds
  static constexpr char REAL_MONEY_DEFAULT_CURRENCY_CODE[] = "USD";
  static constexpr char REAL_MONEY_SPENT[] = "RealMoneySpent";  ///< a counter of the save, in US cents
  static constexpr char BUYER_TAG[] = "IAPBuyer";  ///< of the save: the account that has bought last

  Routine PreInitialize();
  Routine Initialize();
  Routine OnAppPause(bool paused) override { return paused || !initialized ? Routine() : Initialize(); }

  // --- bundles and their products (IAPManager.cpp)
  Bundle GetBundleConfig(const std::string& bundleName) const;
  const IAPBundleConfigs& GetBundleConfigs() const { return m_bundleConfigs; }
  Bundle GetBundleConfigByProductId(const std::string& productId) const;
  bool IsBundleActive(const IAPBundleConfig& bundle) const;  ///< the store has it, and its conditions hold
  std::optional<StoreProduct> GetProduct(const std::string& productId) const;
  std::string GetFormattedProductPrice(const std::string& bundleName) const;  ///< empty when it is unknown
  double GetRealMoneyPrice(const std::string& bundleName) const;              ///< US dollars

  // --- what the player has bought
  static std::string GetBundlePurchaseCounterKey(const std::string& bundleName);
  int GetBundlePurchaseCounter(const std::string& bundleName) const;
  bool SetBundlePurchaseCounter(const std::string& bundleName, int value);
  /// A limit is for one sale: what was bought in an earlier one does not count against it.
  void ForgetEarlierSales();
  int GetRealMoneySpentCounter() const;  ///< US cents
  bool SetRealMoneySpentCounter(int value);

  // --- purchases (IAPPurchases.cpp)
  bool HasPendingPurchase() const { return m_pendingPurchase.has_value(); }
  /// Refused, without the callback, while another is pending.
  void Purchase(const std::string& bundleName, Quorvane::AnalyticsContext context,
                IAPPurchaseDelegate callback);
  /// Grants the player's next queued purchase, and then the others.
  void ProcessPendingProvisions(std::optional<IAPPurchaseQueue> queueOverride = {});

  bool AllowNonConsumablePurchaseRestoration() const;
  /// The callback goes with the first restored purchase only.
  void RestoreNonConsumablePurchases(Quorvane::AnalyticsContext context, IAPPurchaseDelegate callback,
                                     StringErrorDelegate onFailedRestoration);
  void RestorePurchase(IAPPurchaseQueue queue, Quorvane::AnalyticsContext context,
                       IAPPurchaseDelegate callback);

  BOOST_DESCRIBE_CLASS(IAPManager, (BaseManager), (PreInitialize, Initialize), (), ())

 private:
  static constexpr char LAST_PURCHASE_PREFIX[] = "MostRecentPurchaseTime_";  // of a timer for each bundle

  enum class Arrival { FromStore, FromQueue };

  static void Trace(const std::string& message);
  static ConfirmDialog* DisplayAlert(const std::string& key,
                                     const OrderedMap<std::string, std::string>& replacements = {});
  Routine TellOfFailedConsumption(std::string reason) const;
  Routine TellOfSilence();
  void TakeBackSilence();  ///< the store has answered after all
  Routine DisplayRewards(Rewards rewards, Arrival arrival) const;

  void AddBundleConfig(const Bundle& bundle);
  void AskStore();  ///< for its products, and for what it has sold
  void RequestProductData();
  Routine RetryProductData();
  void OnRequestProductDataSuccess(const std::vector<StoreProduct>& products);
  void OnRequestProductDataFailure(const std::string& error);

  void OnPurchaseSuccess(const std::string& validationCode, const std::string& purchaseData);
  void OnPurchaseFailure(const std::string& error);
  void ProvisionRewards(Arrival arrival);
  Routine FinalizeProvision(Bundle bundle, Arrival arrival);
  Quorvane::EconomyAnalyticsEvent Grant(IAPBundleConfig& bundle, Arrival arrival);
  void RecordPayment(const IAPBundleConfig& bundle);
  void Consume(bool isNews);
  void OnConsumeSuccess();
  void OnConsumeFailure(const std::string& reason);
  void OnPurchaseComplete();
  void KeepForItsBuyer();
  void TakeInHand(const IAPPurchaseQueue& purchases);
  IAPPurchaseQueue::iterator FindNextProvision();

  std::shared_ptr<IAPConfig> m_config;
  IAPBundleConfigs m_bundleConfigs;
  std::map<std::string, Bundle> m_bundleConfigsByName;
  std::vector<StoreProduct> m_products;
  int m_requestAttempts = 0;     // that have failed since it was last asked
  bool m_hasToAskAgain = false;  // the answer that is on its way may not know of the last sale

  std::optional<IAPPurchase> m_pendingPurchase;
  IAPPurchaseQueue m_pendingProvisionQueue;

  RoutineHandle m_silence;  // of the store, while its alert waits
  Ref<ConfirmDialog> m_silenceAlert;
};
