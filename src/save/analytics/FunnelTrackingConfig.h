#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/config/IPrerequisite.h"

/// One step on the way that a new player is expected to take.
class FunnelStepConfig {
 public:
  std::string type;  ///< what the reports call its funnel
  std::string description;
  int step = 0;  ///< below 1 it is known by its place in the list
  bool isFinal = false;

  BOOST_DESCRIBE_CLASS(FunnelStepConfig, (), (type, description, step, isFinal), (), ())
};

using FunnelSteps = std::vector<std::shared_ptr<FunnelStepConfig>>;

class FunnelTrackingConfig {
 public:
  Prerequisites prereqs;  ///< no step is reported unless all hold
  OrderedMap<std::string, FunnelSteps> funnels;

  BOOST_DESCRIBE_CLASS(FunnelTrackingConfig, (), (prereqs, funnels), (), ())
};
