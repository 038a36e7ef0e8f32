#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"
#include "shop/core/IAPBundleConfig.h"

/// A file of bundles.
class IAPBundlesConfig {
 public:
  /// Fills what the bundles leave unset, and puts its conditions before theirs. When it has conditions, it
  /// can't give the bundles their purchase limit: their lists are built before that is filled.
  std::shared_ptr<IAPBundleConfig> commonValues;
  IAPBundleConfigs bundles;

  const IAPBundleConfigs& GetIAPBundleConfigs();

  BOOST_DESCRIBE_CLASS(IAPBundlesConfig, (), (commonValues, bundles), (), ())

 private:
  bool m_commonValuesApplied = false;
};

class IAPConfig {
 public:
  bool allowNonConsumablePurchaseRestore = false;
  bool disabled = false;  ///< the store is not even started
  /// For each file, whether it needs all content packs.
  std::optional<OrderedMap<std::string, bool>> bundlesFileNames;

  const IAPBundleConfigs& GetBundleConfigs();  ///< of all files; read at the first call

  BOOST_DESCRIBE_CLASS(IAPConfig, (), (allowNonConsumablePurchaseRestore, disabled, bundlesFileNames), (), ())

 private:
  std::optional<IAPBundleConfigs> m_bundleConfigs;
};
