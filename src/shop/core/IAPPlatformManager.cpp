/*
 * Turns the store's loose events into answers to requests. Products, a purchase and a consumption
 * have one slot each: a call fills the slot and hands over to `StoreBilling`, and the matching
 * event, or the clock in `OnFrame`, empties it and runs one of its callbacks. Purchases first pass
 * a check of signature and record, and those that no slot waits for leave through `lateSaleEvent`.
 * The orders known to be consumed are shared by the handlers, so that a repeated report of one is
 * ignored. `Initialize` starts the store and belongs before the requests.
 */
#include "shop/core/IAPPlatformManager.h"

#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/util/EnumUtil.h"
#include "shop/core/IAPBundleConfig.h"

REGISTER_TYPE(IAPPlatformManager)

namespace {

/// Orders. What the store has said of one before that may arrive later, also after a restart of the scene.
std::set<std::string> g_consumed;

/// A request is over before its callback runs, which may make the next one.
void Succeed(auto& request, const auto&... answer) {
  // The local copy keeps the callback alive while it runs, though the slot is already empty. With
  // an empty slot there is nobody to answer, so a second answer does nothing.
  const auto ended = std::exchange(request, std::nullopt);
  if (ended && ended->onSuccess) ended->onSuccess(answer...);
}

void Fail(auto& request, const std::string& error) {
  const auto ended = std::exchange(request, std::nullopt);
  if (ended && ended->onFailure) ended->onFailure(error);
}

/// Counted in frames: a phone that sleeps has not waited.
void GiveUpIfOverdue(auto& request, bool isStoresTurn = true) {
  if (!request) return;
  // While the player is being asked, the time is refilled on each frame: after 40 seconds of
  // thinking, the store still has its full 10. Otherwise the frame's time is taken off, and at 0
  // or below the request fails.
  request->patience = isStoresTurn ? request->patience - Clock::UnscaledDelta() : IAPPlatformManager::TIMEOUT;
  if (request->patience <= 0) Fail(request, IAPPlatformManager::NO_ANSWER);
}

void Refuse(const IAPPlatformManager::OnError& onFailure, const std::string& reason) {
  // The slot of a running request is not touched; the newcomer alone gets the error.
  Log::Warning(reason);
  if (onFailure) onFailure(reason);
}

/// Empty when there is nothing wrong with it.
std::string FindFault(const StorePurchase& purchase) {
  // The signature comes first, since the record counts for something only when the store has
  // signed it. The product is compared because `productId` is a field beside the signed text, and
  // the two could differ.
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

IAPPurchase ToPurchase(const StorePurchase& purchase) {
  // Callback and context stay empty: nobody in the game is waiting for a purchase that comes this
  // way.
  return {.productId = purchase.productId,
          .validationCode = purchase.signature,
          .purchaseData = purchase.purchaseJson};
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
  store.purchaseFailedEvent.Add(*this, [this](const std::string& productId, const std::string& error, int) {
    Log::Warning("Purchase failed: " + error, this);
    // The answer to a purchase that was given up can arrive while the next one waits, so the
    // product has to match.
    if (m_purchase && m_purchase->subject == productId) Fail(m_purchase, error);
  });
  store.consumptionSucceededEvent.Add(*this, &IAPPlatformManager::OnConsumption);
  store.consumptionFailedEvent.Add(*this, [this](const std::string& orderId, const std::string& error) {
    Log::Warning("Consumption failed: " + error, this);
    if (m_consumption && m_consumption->subject == orderId) Fail(m_consumption, error);
  });
}

Routine IAPPlatformManager::Initialize() {
  // Cleared before `Start`, so that a report which comes during that call is not lost.
  m_billingInformationReceived = false;
  // Neither of its callbacks runs; `IAPManager::Initialize` asks anew right after this routine.
  m_productRequest.reset();  // one from before the player's return may never be answered
  StoreBilling::Current().Start();
  if (!Quorvane::PlatformUtil::isEditor()) {
    const double end = Clock::UnscaledTime() + TIMEOUT;
    co_await Until([this, end] { return m_billingInformationReceived || Clock::UnscaledTime() > end; });
    // Silence is not taken for a refusal: `m_billingNotSupported` keeps its last value, and unless
    // that is true, requests still go to the store.
    if (!m_billingInformationReceived) Log::Warning("The store has not reported on billing in time.", this);
  }
  initialized = true;
}

void IAPPlatformManager::OnBillingReport(bool isSupported) {
  m_billingNotSupported = !isSupported;
  m_billingInformationReceived = true;
}

/// The player may take any time to decide, the store may not.
void IAPPlatformManager::OnFrame() {
  GiveUpIfOverdue(m_productRequest);
  GiveUpIfOverdue(m_purchase, /*isStoresTurn=*/!StoreBilling::Current().IsAskingPlayer());
  GiveUpIfOverdue(m_consumption);
}

// --- products

void IAPPlatformManager::RequestProductData(const std::vector<std::string>& productIds, OnProducts onSuccess,
                                            OnError onFailure) {
  if (m_productRequest) return Refuse(onFailure, "Another product data request is pending.");

  // The slot is filled before anything can answer, because `Fail`, or a store that reports during
  // the call, looks for the callback there.
  m_productRequest = {std::move(onSuccess), std::move(onFailure), "", LIST_TIMEOUT};
  if (m_billingNotSupported) return Fail(m_productRequest, "Billing not supported");
  StoreBilling::Current().QueryInventory(productIds);
}

void IAPPlatformManager::OnInventory(const std::vector<StorePurchase>& purchases,
                                     const std::vector<StoreProduct>& products) {
  // The list is replaced before the answer goes out, because the manager's success callback reads
  // it through `GetUnprovisionedPurchases`. The store's inventory may still have an order that is
  // consumed, hence the second test.
  m_purchasedItems.clear();
  for (const StorePurchase& purchase : purchases)
    if (IsGenuine(purchase) && !g_consumed.contains(GetOrderId(purchase)))
      m_purchasedItems.push_back(purchase);
  if (m_productRequest) return Succeed(m_productRequest, products);
  // The request has timed out or been dropped. The products go unused then, but the purchases are
  // still passed on, one by one.
  for (const IAPPurchase& purchase : GetUnprovisionedPurchases()) lateSaleEvent(purchase);
}

IAPPurchaseQueue IAPPlatformManager::GetUnprovisionedPurchases() const {
  IAPPurchaseQueue queue;
  for (const StorePurchase& purchase : m_purchasedItems) queue.push_back(ToPurchase(purchase));
  return queue;
}

// --- buying

void IAPPlatformManager::PurchaseProduct(const IAPBundleConfig& bundleConfig, const std::string& buyerId,
                                         OnPurchased onSuccess, OnError onFailure) {
  if (m_purchase) return Refuse(onFailure, "Another purchase is pending.");
  if (bundleConfig.type == IAPType::None)
    return Refuse(onFailure, "Unsupported type, purchase aborted: " + EnumUtil::GetName(bundleConfig.type));

  m_purchase = {std::move(onSuccess), std::move(onFailure), bundleConfig.productId(), TIMEOUT, buyerId};
  StoreBilling::Current().Buy(m_purchase->subject, CONSUMABLE_PAYLOAD, buyerId);
}

void IAPPlatformManager::OnPurchase(const StorePurchase& purchase) {
  const bool isOfProduct = m_purchase && m_purchase->subject == purchase.productId;
  if (!IsGenuine(purchase)) {
    // A bad purchase of the awaited product ends the request now, not after the timeout.
    if (isOfProduct) Fail(m_purchase, "The purchase is not valid.");
    return;
  }
  const StoreReceipt receipt = StoreReceipt::Read(purchase.purchaseJson);
  if (g_consumed.contains(receipt.orderId)) return;  // it tells of it twice
  // A record without a buyer is accepted for its product alone. If A's request is waiting and the
  // record names B, it goes out as a late sale, and A's request waits on.
  const bool isAwaited = isOfProduct && (receipt.buyerId.empty() || receipt.buyerId == m_purchase->buyerId);
  isAwaited ? Succeed(m_purchase, purchase.signature, purchase.purchaseJson)
            : lateSaleEvent(ToPurchase(purchase));
}

// --- consuming

void IAPPlatformManager::ConsumeProduct(const std::string& productId, const std::string& transactionId,
                                        std::function<void()> onSuccess, OnError onFailure) {
  if (m_consumption) return Refuse(onFailure, "Another consumption is pending.");

  m_consumption = {std::move(onSuccess), std::move(onFailure), transactionId, TIMEOUT};
  StoreBilling::Current().Consume(productId, transactionId);
}

void IAPPlatformManager::OnConsumption(const StorePurchase& purchase) {
  const std::string orderId = GetOrderId(purchase);
  // Noted even when the request has timed out, so that a later inventory can't bring the order
  // back.
  g_consumed.insert(orderId);
  if (m_consumption && m_consumption->subject == orderId) Succeed(m_consumption);
}

void IAPPlatformManager::RestoreNonConsumablePurchases(OnRestored, OnError) {
  Log::Error("RestoreIOSNonConsumablePurchases call not defined; current platform is not supported", this);
}
