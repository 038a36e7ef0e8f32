// The way of a purchase: bought, granted, saved, consumed.
#include "economy/rewards/RewardHelper.h"
#include "engine/core/ContentHash.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/log/LogManager.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/EnumUtil.h"
#include "platform/CrashReporter.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/RescueCopy.h"
#include "save/session/SessionLogin.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "shop/core/IAPManager.h"
#include "shop/core/IAPPlatformManager.h"
#include "shop/core/PurchasableItemConfigHelper.h"

namespace AnalyticsHelper = Quorvane::AnalyticsHelper;

namespace {

constexpr const char* PENDING = "Pending purchase in progress";
constexpr const char* NO_BUNDLE = "Bundle config not found";
// Part of the keys in the save: under another prefix, the marks of purchases not yet consumed
// would go unseen, and those would be granted again.
constexpr const char* MARK_PREFIX = "IAPGranted_";

// --- whose purchase it is, and whether the player has it already

bool IsPlaying() {
  // A restart can make this false during any wait, so the code below tests it again after each
  // one.
  return GameManager::IsReady() && SessionManager::instance().initialized &&
         UserManager::instance().HasUser();
}

StoreReceipt GetReceipt(const IAPPurchase& purchase) {
  return StoreReceipt::Read(purchase.purchaseData);
}

bool BelongsToPlayer(const IAPPurchase& purchase) {
  const std::string buyerId = GetReceipt(purchase).buyerId;
  const std::string& playerId = PlayFabManager::instance().playFabId;
  const auto& user = UserManager::instance();
  // The account may have changed since the purchase. If a save has bought as A and then as B, its
  // tag is B and a flag remains for A, so the records of both are its own. A record that names no
  // buyer goes to whoever is playing.
  return buyerId.empty() || buyerId == playerId || RescueCopy::HasReplaced(buyerId, playerId) ||
         buyerId == user.GetTag(IAPManager::BUYER_TAG) || user.GetFlag(SessionLogin::FORMER_GUEST + buyerId);
}

/// The order, since a store may word its record differently the next time.
std::string GetMarkKey(const IAPPurchase& purchase) {
  return MARK_PREFIX + GetReceipt(purchase).orderId;
}

/// Older saves may still have a mark of the whole record.
std::string GetFormerMarkKey(const IAPPurchase& purchase) {
  return MARK_PREFIX + ContentHash::Of(purchase.purchaseData).ToString();
}

bool IsGranted(const IAPPurchase& purchase) {
  const auto& user = UserManager::instance();
  // A mark counts when its text is not empty, so `Grant` has to write some.
  return !user.GetTag(GetMarkKey(purchase)).empty() || !user.GetTag(GetFormerMarkKey(purchase)).empty();
}

auto IsSaleOf(const IAPPurchase& sold) {
  // The order is copied into the test, which therefore stays valid when the purchase it came from
  // is moved or erased.
  return [orderId = GetReceipt(sold).orderId](const IAPPurchase& purchase) {
    return GetReceipt(purchase).orderId == orderId;
  };
}

/// One that stays, because its save is not the one that is loaded, does no harm.
void DropMark(const IAPPurchase& purchase) {
  auto& user = UserManager::instance();
  if (!user.HasUser()) return;
  // Both marks have to go, and `+` evaluates both sides where `||` would stop at the first hit.
  // With nothing erased the sum is 0, and no save is made.
  if (user.GetTags()->erase(GetMarkKey(purchase)) + user.GetTags()->erase(GetFormerMarkKey(purchase)) > 0)
    SessionManager::instance().SaveUser();
}

// --- telling the logs; none of them may see the store's record or its signature

ValueMap Describe(const IAPBundleConfig& bundle, const char* itemType) {
  // The configured value is in cents, so 499 is reported as 4.99.
  return {{"price", bundle.realMoneyValue / 100.0},
          {"currency", IAPManager::REAL_MONEY_DEFAULT_CURRENCY_CODE},
          {"itemName", bundle.name},
          {"itemType", itemType},
          {"itemId", bundle.productId()}};
}

void LogStart(const IAPBundleConfig& bundle, const char* itemType,
              const Quorvane::AnalyticsContext& context) {
  ValueMap item = Describe(bundle, itemType);
  auto& reporter = CrashReporter::Current();
  reporter.RecordEvent("addToCart", item);
  reporter.RecordEvent("startCheckout",
                       {{"price", item["price"]}, {"currency", item["currency"]}, {"itemCount", 1}});
  AnalyticsHelper::TrackStartPurchase(&bundle, context, 1);
}

void LogOutcome(const IAPBundleConfig& bundle, const std::optional<std::string>& error) {
  ValueMap outcome = Describe(bundle, "IAP");
  outcome["success"] = !error;
  if (error) outcome["error"] = *error;
  CrashReporter::Current().RecordEvent("purchase", outcome);
}

void LogPurchaseProcessError(const std::string& message, LogManager::Fields fields) {
  // Records are sent from the one environment named here; elsewhere the caller's warning in the
  // log has to do.
  if (Quorvane::PlatformUtil::isEditor() || EnvironmentManager::instance().environmentName() != "harbinda")
    return;
  LogManager::instance().SendLog(message, Log::StackTrace(), LogType::Error, std::move(fields));
}

void Refuse(const char* record, const char* field, const std::string& value, const char* error) {
  // Neither the pending purchase nor the queue is changed here, and no callback runs.
  Log::Warning(error);
  LogPurchaseProcessError(record, {{field, value}, {"error", error}});
}

}  // namespace

// --- buying

void IAPManager::Purchase(const std::string& bundleName, Quorvane::AnalyticsContext context,
                          IAPPurchaseDelegate callback) {
  // One from the queue counts as pending too, so buying is refused until its handling ends.
  if (m_pendingPurchase) {
    DisplayAlert("PurchasePending");
    return Refuse("IAPPurchaseError", "bundleName", bundleName, PENDING);
  }
  const Bundle bundle = GetBundleConfig(bundleName);
  if (!bundle) return Refuse("IAPPurchaseError", "bundleName", bundleName, NO_BUNDLE);

  // Filled before the store is called, since both answers look for it, and a refusal, such as that
  // of an unsupported type, comes back within the call.
  m_pendingPurchase = {
      .productId = bundle->productId(), .purchaseCallback = std::move(callback), .context = context};
  // It is the account that pays, whichever game is in it when the purchase arrives. The save remembers it,
  // since the backend may lose it, and those before it, whose purchases may still be on their way.
  const std::string buyerId = PlayFabManager::instance().playFabId;
  auto& user = UserManager::instance();
  // The former buyer has to be read before the tag is overwritten below. The flag lets
  // `BelongsToPlayer` go on accepting that account's purchases.
  if (const std::string former = user.GetTag(BUYER_TAG); !former.empty() && former != buyerId)
    user.SetFlag(SessionLogin::FORMER_GUEST + former, true);
  // Without an account id, the last known buyer stays.
  if (!buyerId.empty()) user.SetTag(BUYER_TAG, buyerId);
  LogStart(*bundle, "IAP", context);
  IAPPlatformManager::instance().PurchaseProduct(
      *bundle, buyerId,
      Bound(*this,
            [this](const auto& signature, const auto& record) { OnPurchaseSuccess(signature, record); }),
      Bound(*this, [this](const std::string& error) { OnPurchaseFailure(error); }));
}

void IAPManager::OnPurchaseSuccess(const std::string& validationCode, const std::string& purchaseData) {
  Trace("OnPurchaseSuccess");
  if (!m_pendingPurchase) return Log::Error("OnPurchaseSuccess: Pending purchase was null", this);

  // The record goes in before the queue is searched, because `IsSaleOf` takes the order from it. A
  // listed copy that stayed in the queue would go the whole way a second time.
  m_pendingPurchase->validationCode = validationCode;
  m_pendingPurchase->purchaseData = purchaseData;
  // The store may have listed it before.
  std::erase_if(m_pendingProvisionQueue, IsSaleOf(*m_pendingPurchase));
  LogOutcome(*GetBundleConfigByProductId(m_pendingPurchase->productId), std::nullopt);
  ProvisionRewards(Arrival::FromStore);
}

void IAPManager::OnPurchaseFailure(const std::string& error) {
  Trace("OnPurchaseFailure " + error);
  // The store may have sold the bundle without saying so, so this error alone has an alert here.
  // `Grant` takes it back when a purchase arrives.
  if (error == IAPPlatformManager::NO_ANSWER) {
    TakeBackSilence();  // of an earlier purchase: one alert says it all
    m_silence = StartRoutine(TellOfSilence());
  }
  AnalyticsHelper::TrackFailedPurchase(error);
  if (m_pendingPurchase) {
    // This refers into the pending purchase, so it can't be used after `OnPurchaseComplete`, which
    // clears that.
    const std::string& productId = m_pendingPurchase->productId;
    LogOutcome(*GetBundleConfigByProductId(productId), error);
    LogManager::instance().SendLog("IAPPurchaseError", Log::StackTrace(), LogType::Error,
                                   {{"productId", productId}, {"error", error}});
  } else {
    Log::Error("OnPurchaseFailure: Pending purchase was null", this);
  }
  // The callback gets `succeeded` as false. Should the purchase turn up later, it comes through
  // the queue and without this callback.
  OnPurchaseComplete();
  AskStore();  // it may have sold something all the same
}

// --- granting

/// Only a purchase that has a bundle ever becomes the pending one.
void IAPManager::ProvisionRewards(Arrival arrival) {
  Trace("ProvisionRewards " + m_pendingPurchase->productId);
  StartRoutine(FinalizeProvision(GetBundleConfigByProductId(m_pendingPurchase->productId), arrival));
}

/// Lives through soft restarts. After each, the save may be another player's, or one that lacks the grant.
Routine IAPManager::FinalizeProvision(Bundle bundle, Arrival arrival) {
  auto& session = SessionManager::instance();
  // Shared with the save's callback, which may run when this routine has moved on or ended.
  const auto isSaved = std::make_shared<bool>(false);
  // Stays empty when the save already has the mark: the purchase is then saved and consumed
  // without being reported again.
  std::optional<Quorvane::EconomyAnalyticsEvent> row;
  // Each turn finds out anew who is playing. Say the first save fails: the goods and the mark are
  // in memory, so the second turn skips `Grant`, keeps the row and saves again. After a restart
  // into a save without the mark, the goods are granted there.
  while (!*isSaved) {
    co_await Until(IsPlaying);
    if (!BelongsToPlayer(*m_pendingPurchase)) {
      KeepForItsBuyer();
      co_return;
    }
    if (!IsGranted(*m_pendingPurchase)) row = Grant(*bundle, arrival);

    // A save that is asked for during another one never calls back.
    const auto canGoOn = [&] { return !IsPlaying() || !session.IsSavingUser(); };
    co_await Until(canGoOn);
    // A restart during the wait may have swapped the save, so owner and mark are checked again
    // before anything is written.
    if (!IsPlaying()) continue;
    // Consuming has to wait until this has called back. Up to then the store's record is what
    // brings the purchase back if the game is stopped.
    session.SaveUserImmediately([isSaved] { *isSaved = true; });
    // At least one frame passes in each turn, so a save that fails at once is tried again without
    // freezing the game.
    co_await NextFrame();
    co_await Until(canGoOn);
  }

  // Set before consuming, because `OnPurchaseComplete` passes it to the callback whether or not
  // the store ticks the purchase off.
  m_pendingPurchase->succeeded = true;
  if (row && IsPlaying()) AnalyticsHelper::TrackEvent(*row);
  if (row) AnalyticsHelper::TrackSuccessfulPurchase(bundle.get(), &*m_pendingPurchase);
  Consume(/*isNews=*/row.has_value());
}

Quorvane::EconomyAnalyticsEvent IAPManager::Grant(IAPBundleConfig& bundle, Arrival arrival) {
  IAPPurchase& purchase = *m_pendingPurchase;
  if (!purchase.context) purchase.context.emplace();
  (*purchase.context)["bundleName"] = bundle.name;
  (*purchase.context)["bundleType"] = EnumUtil::GetName(bundle.type);

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "PurchaseIAP";
  row.context = purchase.context;
  // Mark and goods are set without a wait between them, so that they reach the save together. The
  // product stands in for an empty bundle name, since an empty mark would read as not granted.
  UserManager::instance().SetTag(GetMarkKey(purchase),
                                 bundle.name.empty() ? purchase.productId : bundle.name);
  // The row and the dialog use this result and not the bundle's list, since a restored purchase
  // may get less than the bundle holds.
  const Rewards applied =
      RewardHelper::ApplyRewards(bundle.rewards, 1, /*displayMessages=*/false, nullptr,
                                 /*applyNonResourceRewardsOnly=*/purchase.restoredPurchase);
  row.AddRewards(applied);
  RecordPayment(bundle);
  // A queued purchase raises the bundle's counter in `RecordPayment`, but not these. The first
  // purchase of a restoration comes as `FromStore` too.
  if (arrival == Arrival::FromStore) {
    PurchasableItemConfigHelper::TryIncrementPurchaseCounters(bundle);
    if (bundle.isStarterOffer) AnalyticsHelper::TrackCPEEvent("PURCHASE_STARTER_OFFER");
  }
  TakeBackSilence();
  // Started but not waited for: the dialog may be held back until a run ends, and the save must
  // not be.
  StartRoutine(DisplayRewards(applied, arrival));
  return row;
}

void IAPManager::RecordPayment(const IAPBundleConfig& bundle) {
  auto& user = UserManager::instance();
  const auto& time = TimeManager::instance();
  // This count and the bundle's timer below belong together: `ForgetEarlierSales` compares the
  // timer with the current sale to decide whether the count still holds.
  user.IncrementCounter(GetBundlePurchaseCounterKey(bundle.name));
  user.SetFlag("IsPayer", true);
  if (!bundle.name.empty()) user.SetTimer(LAST_PURCHASE_PREFIX + bundle.name, time.GetServerTime());
  user.SetTimer("MostRecentPurchaseTime", time.GetServerTime());
  // In cents: 1000 spent before and a bundle of 499 make 1499.
  SetRealMoneySpentCounter(Amounts::Sum(GetRealMoneySpentCounter(), bundle.realMoneyValue));
  if (bundle.type != IAPType::NonConsumable) return;

  user.SetTag("LastNonConsumableBundleProductId", bundle.productId());
  user.SetTimer("LastNonConsumableBundleGrantedTime", time.GetServerTime(/*ignoreTimeTravel=*/true));
}

void IAPManager::KeepForItsBuyer() {
  // The slot is emptied first, or `ProcessPendingProvisions` would turn back at its check. This
  // does not go round in circles, since `FindNextProvision` skips what is not this player's.
  IAPPurchase purchase = *std::exchange(m_pendingPurchase, std::nullopt);
  purchase.purchaseCallback = nullptr;  // the views that waited for it went with the restart
  m_pendingProvisionQueue.push_back(std::move(purchase));
  ProcessPendingProvisions();
}

// --- consuming

/// Nobody wants to hear at each return that the store has not ticked off an old purchase.
void IAPManager::Consume(bool isNews) {
  // If this fails, the mark stays in the save. When the store lists the purchase again,
  // `IsGranted` is true, so nothing is granted, `isNews` is false, and consuming is simply tried
  // once more.
  IAPPlatformManager::instance().ConsumeProduct(
      m_pendingPurchase->productId, GetReceipt(*m_pendingPurchase).orderId,
      Bound(*this, [this] { OnConsumeSuccess(); }), Bound(*this, [this, isNews](const std::string& reason) {
        if (isNews) StartRoutine(TellOfFailedConsumption(reason));
        OnConsumeFailure(reason);
      }));
}

void IAPManager::OnConsumeSuccess() {
  // Dropped before `OnPurchaseComplete` clears the purchase that the key is made from. The mark
  // has done its work: the adapter now knows the order as consumed and ignores it if it is listed
  // again.
  DropMark(*m_pendingPurchase);
  OnPurchaseComplete();
}

void IAPManager::OnConsumeFailure(const std::string& reason) {
  Log::Error("ConsumeFailure: " + reason, this);
  OnPurchaseComplete();
}

void IAPManager::OnPurchaseComplete() {
  // The purchase is still pending while its callback runs, so a new `Purchase` from within it is
  // refused. After that the slot is freed, and the next in the queue has its turn.
  if (m_pendingPurchase && m_pendingPurchase->purchaseCallback)
    Guarded([this] { m_pendingPurchase->purchaseCallback(*m_pendingPurchase); }, this);
  m_pendingPurchase.reset();
  ProcessPendingProvisions();
}

// --- the queue

/// What the store has sold, and no request waits for.
void IAPManager::TakeInHand(const IAPPurchaseQueue& purchases) {
  for (const IAPPurchase& purchase : purchases) {
    const auto isSame = IsSaleOf(purchase);
    // Orders are compared, not products, so two purchases of one product both get in. Each is
    // queued before the next is looked at, so an order that is listed twice is added once.
    const bool isInHand = (m_pendingPurchase && isSame(*m_pendingPurchase)) ||
                          std::ranges::any_of(m_pendingProvisionQueue, isSame);
    if (!isInHand) m_pendingProvisionQueue.push_back(purchase);
  }
  // Otherwise they stay queued; when another purchase is pending, `OnPurchaseComplete` takes up
  // the next one at its end.
  if (GameManager::IsReady() && !m_pendingPurchase) ProcessPendingProvisions();
}

/// What no bundle stands for is passed over, and stays in the store for a version that knows it.
IAPPurchaseQueue::iterator IAPManager::FindNextProvision() {
  // Erasing comes before the search, since it would invalidate the iterator that is returned.
  std::erase_if(m_pendingProvisionQueue, [this](const IAPPurchase& purchase) {
    const bool isUnknown = !GetBundleConfigByProductId(purchase.productId);
    if (isUnknown)
      Log::Warning("Cannot provision " + purchase.productId + "; no bundle has that product.", this);
    return isUnknown;
  });
  // `BelongsToPlayer` reads tags and flags of the save, so without a loaded one no purchase can be
  // matched to its buyer.
  const bool hasSave = UserManager::instance().HasUser() && !GameManager::instance().restarting;
  return hasSave ? std::ranges::find_if(m_pendingProvisionQueue, BelongsToPlayer)
                 : m_pendingProvisionQueue.end();
}

void IAPManager::ProcessPendingProvisions(std::optional<IAPPurchaseQueue> queueOverride) {
  // The queue is replaced even when a purchase is pending; the new one is then worked through
  // after it.
  if (queueOverride) m_pendingProvisionQueue = *std::move(queueOverride);
  if (m_pendingPurchase)
    return Log::Warning("ProcessPendingProvisions - another iap transaction is pending.", this);
  const auto next = FindNextProvision();
  if (next == m_pendingProvisionQueue.end()) return;

  // The slot is filled before the entry is erased, as that ends the iterator, and before
  // `ProvisionRewards`, which reads the slot.
  m_pendingPurchase = std::move(*next);
  m_pendingProvisionQueue.erase(next);
  ProvisionRewards(Arrival::FromQueue);
}

// --- restoring

void IAPManager::RestoreNonConsumablePurchases(Quorvane::AnalyticsContext context,
                                               IAPPurchaseDelegate callback,
                                               StringErrorDelegate onFailedRestoration) {
  // Where restoring is not allowed, neither callback hears of it.
  if (!AllowNonConsumablePurchaseRestoration()) return;
  // The answer may come after this call has returned, so context and callback are copied into the
  // lambda.
  IAPPlatformManager::instance().RestoreNonConsumablePurchases(
      Bound(*this,
            [=, this](IAPPurchaseQueue queue) { RestorePurchase(std::move(queue), context, callback); }),
      std::move(onFailedRestoration));
}

void IAPManager::RestorePurchase(IAPPurchaseQueue queue, Quorvane::AnalyticsContext context,
                                 IAPPurchaseDelegate callback) {
  constexpr const char* RECORD = "IAPPurchaseRestoreError";
  if (queue.empty()) return;
  // Put in place before the check, so that these purchases still have their turn when the pending
  // one ends.
  m_pendingProvisionQueue = std::move(queue);
  if (m_pendingPurchase)
    return Refuse(RECORD, "PurchasesToRestore", std::to_string(m_pendingProvisionQueue.size()), PENDING);

  const IAPPurchase first = std::move(m_pendingProvisionQueue.front());
  m_pendingProvisionQueue.pop_front();
  const Bundle bundle = GetBundleConfigByProductId(first.productId);
  if (!bundle) return Refuse(RECORD, "productId", first.productId, NO_BUNDLE);

  // A copy goes into the slot, as `first` is needed again below. The rest of the queue follows
  // through `OnPurchaseComplete`.
  m_pendingPurchase = first;
  if (callback) m_pendingPurchase->purchaseCallback = std::move(callback);
  LogStart(*bundle, "IAPRestore", context);
  // No request goes to the store: from here on the purchase takes the way of one just bought, and
  // its `restoredPurchase` decides in `Grant` whether resources are left out.
  OnPurchaseSuccess(first.validationCode, first.purchaseData);
}
