#pragma once

#include <memory>
#include <vector>

#include "engine/core/Type.h"

class IObjective;

/// What the levels of all modes have in common.
class BaseLevelConfig {
 public:
  virtual ~BaseLevelConfig() = default;

  int moves = 0;  ///< that the player begins with
  std::vector<std::shared_ptr<IObjective>> objectives;

  BOOST_DESCRIBE_CLASS(BaseLevelConfig, (), (moves, objectives), (), ())
};
