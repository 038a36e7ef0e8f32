#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Type.h"
#include "foundation/util/ICellData.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

class IReward;
class Sprite;

/// Something that configuration can charge the player. A cost hands itself out, so one that code makes comes
/// from std::make_shared too. `deductionCount` multiplies it; below 2 it counts as 1.
class ICost : public ICellData, public std::enable_shared_from_this<ICost> {
 public:
  struct Charge {
    std::string balanceName;
    int balance;
    int price;  ///< of one payment
  };

  virtual bool Check(int deductionCount) const = 0;  ///< whether the player can pay
  /// Gives what was paid; none when it could not be.
  virtual std::shared_ptr<ICost> TryDeduct(int deductionCount, bool skipCheck) = 0;
  virtual int GetPurchasableCount() const = 0;
  /// What the player lacks to pay; none when that is nothing.
  virtual std::shared_ptr<IReward> GetAllowanceReward(int deductionCount) const = 0;
  /// By which a list knows the costs that are paid from the same balance. None for one that is not valid.
  virtual std::optional<Charge> GetCharge() const = 0;

  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  virtual double GetMultiplier() const = 0;  ///< below 1 while there is a discount
  virtual std::string LocalizeName() const = 0;
  virtual std::string LocalizeAmount(int deductionCount) const = 0;
  virtual std::string Localize(int deductionCount) const = 0;

  virtual std::string Summarize() const = 0;  ///< short and in no language, for analytics
  virtual std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const = 0;

  BOOST_DESCRIBE_CLASS(ICost, (), (), (), ())
};

using Costs = std::vector<std::shared_ptr<ICost>>;
