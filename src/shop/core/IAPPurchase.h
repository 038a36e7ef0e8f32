#pragma once

#include <deque>
#include <functional>
#include <string>

#include "save/analytics/AnalyticsEvent.h"

/// A purchase on its way from the store to the player.
class IAPPurchase {
 public:
  std::string productId;
  std::function<void(const IAPPurchase&)> purchaseCallback;  ///< when its handling ends, whatever the outcome
  Quorvane::AnalyticsContext context;                        ///< who offered it
  std::string validationCode;                                ///< the store's signature of `purchaseData`
  std::string purchaseData;                                  ///< the store's record
  bool restoredPurchase = false;                             ///< then its resources are not granted again
  bool succeeded = false;                                    ///< the player has it, and that is saved
};

using IAPPurchaseQueue = std::deque<IAPPurchase>;
