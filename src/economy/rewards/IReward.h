#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Type.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

/// Something that configuration can grant the player.
class IReward {
 public:
  virtual ~IReward() = default;
  virtual std::string Summarize() const = 0;  ///< short and in no language, for analytics
  virtual std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const = 0;

  BOOST_DESCRIBE_CLASS(IReward, (), (), (), ())
};

using Rewards = std::vector<std::shared_ptr<IReward>>;

/// A reward that merges with those that have the same key.
class ICombinableReward {
 public:
  virtual ~ICombinableReward() = default;
  virtual std::string GetCombinableKey() const = 0;
  /// A new reward that is worth both; none when they don't go together.
  virtual std::shared_ptr<IReward> TryCombine(const IReward& reward) const = 0;
};
