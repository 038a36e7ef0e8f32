#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"
#include "foundation/util/ICellData.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

class IReward;
class SceneObject;
class Sprite;

using Rewards = std::vector<std::shared_ptr<IReward>>;

/// Something that configuration can grant the player. A reward hands itself out, so one that code makes comes
/// from std::make_shared too. `applicationCount` multiplies it.
class IReward : public ICellData, public std::enable_shared_from_this<IReward> {
 public:
  using Replacements = OrderedMap<std::string, std::string>;

  /// Gives what the player really got: nothing when it was refused. Icons fly from `dooberOrigin`, if any.
  virtual Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) = 0;

  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  virtual std::string LocalizeAmount(int applicationCount) const = 0;
  virtual std::string LocalizeName() const = 0;
  virtual std::string GetLocalizationKey() const = 0;
  virtual Replacements GetLocalizationReplacements(int applicationCount) const = 0;
  virtual std::string Localize(int applicationCount) const = 0;

  virtual std::string Summarize() const = 0;  ///< short and in no language, for analytics
  virtual std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const = 0;
  virtual void SetIsInAppPurchase(bool value) = 0;
  virtual int CompareTo(const IReward& other) const = 0;  ///< below 0: this one is listed first

  BOOST_DESCRIBE_CLASS(IReward, (), (), (), ())
};

/// A reward that merges with those that have the same key.
class ICombinableReward {
 public:
  virtual ~ICombinableReward() = default;
  virtual std::string GetCombinableKey() const = 0;
  /// A new reward that is worth both; none when they don't go together.
  virtual std::shared_ptr<IReward> TryCombine(const IReward& reward) const = 0;
};

/// A reward of which the player can hold only so much. Documents name it as such, so a class that is one
/// lists it among its described bases.
class ILimitedReward {
 public:
  virtual ~ILimitedReward() = default;
  virtual int GetLimit() const = 0;
  virtual int GetCurrentCount() const = 0;
  virtual bool IsWithinLimit(int applicationCount) const = 0;
  /// How many more applications fit, of `wanted`.
  virtual int CountApplicationsThatFit(int wanted) const;

  BOOST_DESCRIBE_CLASS(ILimitedReward, (), (), (), ())
};
