#pragma once

#include <memory>
#include <string>

#include "foundation/config/IPrerequisite.h"

class StartEndPrerequisite;

/// Something that can be bought only so often: in all, and in each refill period. A limit below 1 is none.
/// PurchasableItemConfigHelper does the counting.
class IPurchasableItemConfig {
 public:
  virtual ~IPurchasableItemConfig() = default;

  /// Its own list, to which others add. The first call puts the purchase limit into it.
  virtual Prerequisites& GetPrerequisites() = 0;
  virtual std::string GetPurchaseItemName() const = 0;  ///< under which its counters are kept
  virtual int GetPurchaseCountRefillLimit() const = 0;
  virtual int GetPurchaseRefillPeriod() const = 0;  ///< seconds
  virtual int GetPurchaseLimit() const = 0;
  /// The sale window that is open now, if any.
  virtual std::shared_ptr<StartEndPrerequisite> GetValidStartEndPrerequisite() = 0;
};
