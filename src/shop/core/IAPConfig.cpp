/*
 * Gathers the store's bundles from the files that the main document lists and keeps them for later
 * calls.
 */
#include "shop/core/IAPConfig.h"

#include "engine/core/Describe.h"
#include "shop/core/CatalogueReading.h"

REGISTER_TYPE(IAPBundlesConfig)
REGISTER_TYPE(IAPConfig)

const IAPBundleConfigs& IAPBundlesConfig::GetIAPBundleConfigs() {
  // Once only: a second pass would put the common prereqs in front of each bundle's list again.
  if (!std::exchange(m_commonValuesApplied, true)) CatalogueReading::ApplyCommonValues(bundles, commonValues);
  return bundles;
}

const IAPBundleConfigs& IAPConfig::GetBundleConfigs() {
  if (m_bundleConfigs) return *m_bundleConfigs;
  if (!bundlesFileNames) {
    Log::Error("Cannot get iap bundle configs; bundlesFileNames is null.");
    // The empty list is kept, so later calls return it without logging again.
    return m_bundleConfigs.emplace();
  }
  return m_bundleConfigs.emplace(
      CatalogueReading::ReadFiles("iap bundle", *bundlesFileNames, &IAPBundlesConfig::GetIAPBundleConfigs));
}
