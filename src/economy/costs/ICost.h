#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Type.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

/// Something that configuration can charge the player.
class ICost {
 public:
  virtual ~ICost() = default;
  virtual std::string Summarize() const = 0;  ///< short and in no language, for analytics
  virtual std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const = 0;

  BOOST_DESCRIBE_CLASS(ICost, (), (), (), ())
};

using Costs = std::vector<std::shared_ptr<ICost>>;
