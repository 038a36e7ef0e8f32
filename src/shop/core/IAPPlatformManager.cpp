#include "shop/core/IAPPlatformManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/util/EnumUtil.h"
#include "shop/core/IAPBundleConfig.h"

REGISTER_TYPE(IAPPlatformManager)

namespace {

/// A request is over before its callback runs, which may make the next one.
void Succeed(auto& request, const auto&... answer) {
  const auto ended = std::exchange(request, std::nullopt);
  if (ended && ended->onSuccess) ended->onSuccess(answer...);
}

void Fail(auto& request, const std::string& error) {
  const auto ended = std::exchange(request, std::nullopt);
  if (ended && ended->onFailure) ended->onFailure(error);
}

void Refuse(const IAPPlatformManager::OnError& onFailure, const std::string& reason) {
  Log::Warning(reason);
  if (onFailure) onFailure(reason);
}

/// Empty when there is nothing wrong with it.
std::string FindFault(const StorePurchase& purchase) {
  if (!StoreBilling::Current().HasSigned(purchase)) return "the store has not signed it";
  const StoreReceipt receipt = StoreReceipt::Read(purchase.purchaseJson);
  if (receipt.orderId.empty()) return "its record can't be read";
  if (receipt.productId != purchase.productId) return "its record is of another product";
  return receipt.isPaid ? "" : "it has not been paid";
}

bool IsGenuine(const StorePurchase& purchase) {
  const std::string fault = FindFault(purchase);
  if (!fault.empty()) Log::Warning("A store purchase is refused; " + fault + '.');
  return fault.empty();
}

std::string GetOrderId(const StorePurchase& purchase) {
  return StoreReceipt::Read(purchase.purchaseJson).orderId;
}

}  // namespace

// --- starting

void IAPPlatformManager::OnCreate() {
  StoreBilling& store = StoreBilling::Current();
  store.billingSupportedEvent.Add(*this, [this] { OnBillingReport(/*isSupported=*/true); });
  store.billingNotSupportedEvent.Add(*this, [this](const std::string& error) {
    Log::Warning("Billing support is missing: " + error, this);
    OnBillingReport(/*isSupported=*/false);
  });
  store.inventorySucceededEvent.Add(*this, &IAPPlatformManager::OnInventory);
  store.inventoryFailedEvent.Add(*this, [this](const std::string& error) {
    Log::Warning("Inventory request failed: " + error, this);
    Fail(m_productRequest, error);
  });
  store.purchaseSucceededEvent.Add(*this, &IAPPlatformManager::OnPurchase);
  store.purchaseFailedEvent.Add(*this, [this](const std::string& error, int) {
    Log::Warning("Purchase failed: " + error, this);
    Fail(m_purchase, error);
  });
  store.consumptionSucceededEvent.Add(*this, &IAPPlatformManager::OnConsumption);
  store.consumptionFailedEvent.Add(*this, [this](const std::string& error) {
    Log::Warning("Consumption failed: " + error, this);
    Fail(m_consumption, error);
  });
}

Routine IAPPlatformManager::Initialize() {
  StoreBilling::Current().Start();
  if (!Quorvane::PlatformUtil::isEditor()) {
    const double end = Clock::RealTime() + TIMEOUT;
    co_await Until([this, end] { return m_billingInformationReceived || Clock::RealTime() > end; });
    if (!m_billingInformationReceived) Log::Warning("The store has not reported on billing in time.", this);
  }
  initialized = true;
}

void IAPPlatformManager::OnBillingReport(bool isSupported) {
  m_billingNotSupported = !isSupported;
  m_billingInformationReceived = true;
}

// --- products

void IAPPlatformManager::RequestProductData(const std::vector<std::string>& productIds, OnProducts onSuccess,
                                            OnError onFailure) {
  if (m_productRequest) return Refuse(onFailure, "Another product data request is pending.");

  m_productRequest = {std::move(onSuccess), std::move(onFailure), ""};
  if (m_billingNotSupported) return Fail(m_productRequest, "Billing not supported");
  StoreBilling::Current().QueryInventory(productIds);
}

void IAPPlatformManager::OnInventory(const std::vector<StorePurchase>& purchases,
                                     const std::vector<StoreProduct>& products) {
  std::set<std::string> listed;
  m_purchasedItems.clear();
  for (const StorePurchase& purchase : purchases)
    if (IsGenuine(purchase) && listed.insert(GetOrderId(purchase)).second)
      m_purchasedItems.push_back(purchase);
  m_knownOrders.merge(listed);
  Succeed(m_productRequest, products);
}

IAPPurchaseQueue IAPPlatformManager::GetUnprovisionedPurchases() const {
  IAPPurchaseQueue queue;
  for (const StorePurchase& purchase : m_purchasedItems)
    queue.push_back({.productId = purchase.productId,
                     .validationCode = purchase.signature,
                     .purchaseData = purchase.purchaseJson});
  return queue;
}

// --- buying

void IAPPlatformManager::PurchaseProduct(const IAPBundleConfig& bundleConfig, const std::string& buyerId,
                                         OnPurchased onSuccess, OnError onFailure) {
  if (m_purchase) return Refuse(onFailure, "Another purchase is pending.");
  if (bundleConfig.type == IAPType::None)
    return Refuse(onFailure, "Unsupported type, purchase aborted: " + EnumUtil::GetName(bundleConfig.type));

  m_purchase = {std::move(onSuccess), std::move(onFailure), bundleConfig.productId()};
  StoreBilling::Current().Buy(m_purchase->subject, CONSUMABLE_PAYLOAD, buyerId);
  m_purchaseTimeOut.Stop();
  m_purchaseTimeOut = StartRoutine(GiveUpPurchaseUnlessAnswered());
}

/// The player may take any time to decide, the store may not. What it has sold all the same is granted at the
/// next start.
Routine IAPPlatformManager::GiveUpPurchaseUnlessAnswered() {
  for (double end = Clock::RealTime() + TIMEOUT; Clock::RealTime() < end; co_await NextFrame())
    if (StoreBilling::Current().IsAskingPlayer()) end = Clock::RealTime() + TIMEOUT;
  Fail(m_purchase, NO_ANSWER);
}

void IAPPlatformManager::OnPurchase(const StorePurchase& purchase) {
  const bool isAwaited = m_purchase && m_purchase->subject == purchase.productId;
  if (!IsGenuine(purchase)) {
    if (isAwaited) Fail(m_purchase, "The purchase is not valid.");
    return;
  }
  const bool isNews = m_knownOrders.insert(GetOrderId(purchase)).second;
  if (isNews && isAwaited) Succeed(m_purchase, purchase.signature, purchase.purchaseJson);
}

// --- consuming

void IAPPlatformManager::ConsumeProduct(const std::string& productId, const std::string& transactionId,
                                        std::function<void()> onSuccess, OnError onFailure) {
  if (m_consumption) return Refuse(onFailure, "Another consumption is pending.");

  m_consumption = {std::move(onSuccess), std::move(onFailure), transactionId};
  StoreBilling::Current().Consume(productId, transactionId);
  StartRoutine(GiveUpUnlessAnswered(transactionId));
}

/// Until it is answered, nothing else can be bought. What the store still holds is consumed at the next
/// start.
Routine IAPPlatformManager::GiveUpUnlessAnswered(std::string transactionId) {
  co_await RealSeconds(TIMEOUT);
  if (m_consumption && m_consumption->subject == transactionId) Fail(m_consumption, NO_ANSWER);
}

void IAPPlatformManager::OnConsumption(const StorePurchase& purchase) {
  if (m_consumption && m_consumption->subject == GetOrderId(purchase)) Succeed(m_consumption);
}

void IAPPlatformManager::RestoreNonConsumablePurchases(OnRestored, OnError) {
  Log::Error("RestoreIOSNonConsumablePurchases call not defined; current platform is not supported", this);
}
