#pragma once

#include <string>

#include "save/analytics/AnalyticsEvent.h"

/// A purchase on its way from the store to the player.
class IAPPurchase {
 public:
  std::string productId;
  Quorvane::AnalyticsContext context;  ///< who offered it
  std::string validationCode;          ///< the store's signature of `purchaseData`
  std::string purchaseData;            ///< the store's record
};
