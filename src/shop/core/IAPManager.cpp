// The bundles, and the store's products for them.
#include "shop/core/IAPManager.h"

#include <fmt/format.h>

#include "economy/Entries.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/time/StartEndPrerequisite.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Json.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/log/LogManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/util/Lists.h"
#include "save/user/UserManager.h"
#include "shop/core/IAPConfig.h"
#include "shop/core/IAPPlatformManager.h"

REGISTER_TYPE(IAPManager)

using Quorvane::PlatformUtil::isEditor;

namespace {

std::string ToJson(const std::vector<StoreProduct>& products) {
  ValueList list;
  for (const StoreProduct& product : products)
    list.push_back(ValueMap{{"productId", product.productId},
                            {"title", product.title},
                            {"price", product.price},
                            {"description", product.description},
                            {"currencyCode", product.currencyCode}});
  return WriteJson(Value(std::move(list)));
}

}  // namespace

void IAPManager::Trace(const std::string& message) {
  if (!isEditor()) Log::Info(message);
}

// --- start-up

Routine IAPManager::PreInitialize() {
  // Without a config nothing is registered: no bundles, no listener for late sales, and
  // `Initialize` goes straight to its last line.
  m_config = ConfigManager::instance().GetConfig<IAPConfig>("config", "IAPConfig");
  if (!m_config) co_return;

  for (const Bundle& bundle : m_config->GetBundleConfigs())
    if (bundle) AddBundleConfig(bundle);
  // Listening starts after the bundles are known, because `TakeInHand` may go on to
  // `FindNextProvision`, which throws out purchases whose product has no bundle.
  IAPPlatformManager::instance().lateSaleEvent.Add(
      *this, [this](const IAPPurchase& purchase) { TakeInHand({purchase}); });
  co_await NextFrame();
}

void IAPManager::AddBundleConfig(const Bundle& bundle) {
  if (!Contains(m_bundleConfigs, bundle)) m_bundleConfigs.push_back(bundle);
  // A second bundle of the same name stays in the list, so its product is still requested, but
  // `emplace` leaves the first one in the map, and a lookup by name finds that one.
  if (!m_bundleConfigsByName.emplace(bundle->name, bundle).second)
    Log::Warning("Duplicate bundle name " + bundle->name, this);
  for (const auto& reward : bundle->rewards)
    if (reward) reward->SetIsInAppPurchase(true);
}

Routine IAPManager::Initialize() {
  // This also runs when the player comes back, through `OnAppPause`. As long as `initialized` is
  // false, it holds its caller until the products are listed, the retries have failed or the time
  // is up. At a return the flag is already true, so the wait below ends at once and the answer
  // comes in later.
  if (m_config && !m_config->disabled) {
    auto& adapter = IAPPlatformManager::instance();
    co_await adapter.StartRoutine(adapter.Initialize());
    AskStore();

    const double end = Clock::UnscaledTime() + IAPPlatformManager::TIMEOUT;
    co_await Until([this, end] { return initialized || Clock::UnscaledTime() > end; });
    if (!initialized) Log::Warning("The store has not listed its products in time.", this);
  }
  // Set after a timeout too, and with the store disabled or no config, so that whoever waits for
  // this manager goes on. A late list still fills `m_products`.
  initialized = true;
}

// --- the product request

void IAPManager::AskStore() {
  m_requestAttempts = 0;
  RequestProductData();
}

void IAPManager::RequestProductData() {
  // A second request would be refused by the adapter, and that refusal would count as a failed
  // attempt. The flag makes `OnRequestProductDataSuccess` ask once more instead.
  m_hasToAskAgain = IAPPlatformManager::instance().IsRequestingProductData();
  if (m_hasToAskAgain) return;
  Trace(fmt::format("requesting product data attempt {}...", m_requestAttempts));
  std::vector<std::string> productIds;
  for (const Bundle& bundle : m_bundleConfigs) productIds.push_back(bundle->productId());
  IAPPlatformManager::instance().RequestProductData(
      productIds, Bound(*this, [this](const auto& products) { OnRequestProductDataSuccess(products); }),
      Bound(*this, [this](const std::string& error) { OnRequestProductDataFailure(error); }));
}

void IAPManager::OnRequestProductDataSuccess(const std::vector<StoreProduct>& products) {
  Trace("product data request success: " + ToJson(products));
  // Taken before the list is judged: an answer without products can still come with purchases, and
  // those need not wait for a retry.
  TakeInHand(IAPPlatformManager::instance().GetUnprovisionedPurchases());
  if (products.empty() && !m_bundleConfigs.empty() && !isEditor())  // a desktop has no store
    return OnRequestProductDataFailure("The store lists no products.");

  m_products = products;
  initialized = true;
  Trace("IAPManager initialized.");
  if (m_hasToAskAgain) RequestProductData();
}

void IAPManager::OnRequestProductDataFailure(const std::string& error) {
  Log::Warning("RequestProductDataFailure - product data request failed: " + error, this);
  // With a maximum of 3, the first failure makes the count 1 and the second makes it 2, and each
  // starts a retry. The third makes it 3, which sends the log and lets the start go on without a
  // new list.
  if (++m_requestAttempts < MAX_REQUEST_ATTEMPTS) {
    StartRoutine(RetryProductData());
    return;
  }
  LogManager::instance().SendLog("IAPRequestProductError", Log::StackTrace(), LogType::Error,
                                 {{"error", error}});
  initialized = true;
}

Routine IAPManager::RetryProductData() {
  co_await RealSeconds(RETRY_DELAY);
  RequestProductData();
}

// --- bundles

auto IAPManager::GetBundleConfig(const std::string& bundleName) const -> Bundle {
  if (bundleName.empty()) {
    Log::Warning("Cannot get bundle config; bundleName is null or empty.", this);
    return nullptr;
  }
  return Entries::Find(m_bundleConfigsByName, bundleName);
}

auto IAPManager::GetBundleConfigByProductId(const std::string& productId) const -> Bundle {
  return Entries::FirstOf<IAPBundleConfig>(
      m_bundleConfigs, [&](const auto& bundle) { return bundle.productId() == productId; });
}

bool IAPManager::IsBundleActive(const IAPBundleConfig& bundle) const {
  // The editor has no store to list products, so there the conditions alone decide.
  return (isEditor() || GetProduct(bundle.productId())) &&
         PrerequisiteHelper::CheckPrerequisites(bundle.prereqs);
}

std::optional<StoreProduct> IAPManager::GetProduct(const std::string& productId) const {
  const auto product = std::ranges::find(m_products, productId, &StoreProduct::productId);
  return product == m_products.end() ? std::nullopt : std::optional(*product);
}

std::string IAPManager::GetFormattedProductPrice(const std::string& bundleName) const {
  const Bundle bundle = GetBundleConfig(bundleName);
  if (!bundle) return "";
  if (const auto product = m_products.empty() ? std::nullopt : GetProduct(bundle->productId()))
    return Quorvane::StringUtil::FormatPrice(product->currencyCode, product->price);
  // The store's own price and currency come first. Failing that, the editor shows the configured
  // value, so 499 becomes $4.99, while a device returns an empty text.
  return isEditor() ? fmt::format("${}", GetRealMoneyPrice(bundleName)) : "";
}

double IAPManager::GetRealMoneyPrice(const std::string& bundleName) const {
  const Bundle bundle = GetBundleConfig(bundleName);
  return bundle ? bundle->realMoneyValue / 100.0 : 0;
}

bool IAPManager::AllowNonConsumablePurchaseRestoration() const {
  return m_config && m_config->allowNonConsumablePurchaseRestore &&
         (Quorvane::PlatformUtil::isIPhone() || isEditor());
}

// --- counters

std::string IAPManager::GetBundlePurchaseCounterKey(const std::string& bundleName) {
  // The key is part of the save: under another prefix, earlier purchases would count as none.
  return "IAPPurchase_" + bundleName;
}

int IAPManager::GetBundlePurchaseCounter(const std::string& bundleName) const {
  return UserManager::instance().GetCounter(GetBundlePurchaseCounterKey(bundleName));
}

bool IAPManager::SetBundlePurchaseCounter(const std::string& bundleName, int value) {
  return UserManager::instance().SetCounter(GetBundlePurchaseCounterKey(bundleName), value);
}

void IAPManager::ForgetEarlierSales() {
  for (const Bundle& bundle : m_bundleConfigs) {
    // A limit below 1 is treated as no limit, and a count below 1 leaves nothing to forget.
    if (bundle->GetPurchaseLimit() < 1 || GetBundlePurchaseCounter(bundle->name) < 1) continue;
    const auto sale = bundle->GetValidStartEndPrerequisite();
    const int64_t lastPurchase = UserManager::instance().GetTimer(LAST_PURCHASE_PREFIX + bundle->name);
    // `RecordPayment` sets this timer to the server's time. With a sale from 1000 to 2000, a last
    // purchase at 500 lies outside, so the count goes back to 0; one at 1500 keeps it. Without a
    // valid sale the count stays as it is.
    if (sale && !sale->IsWithinStartEndTimestamps(lastPurchase)) SetBundlePurchaseCounter(bundle->name, 0);
  }
}

int IAPManager::GetRealMoneySpentCounter() const {
  return UserManager::instance().GetCounter(REAL_MONEY_SPENT);
}

bool IAPManager::SetRealMoneySpentCounter(int value) {
  return UserManager::instance().SetCounter(REAL_MONEY_SPENT, value);
}
