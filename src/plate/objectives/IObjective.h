#pragma once

#include <memory>
#include <vector>

#include "engine/core/Type.h"

/// A goal that the player reaches.
class IObjective {
 public:
  virtual ~IObjective() = default;
  virtual bool Check() = 0;

  BOOST_DESCRIBE_CLASS(IObjective, (), (), (), ())
};

using Objectives = std::vector<std::shared_ptr<IObjective>>;
