#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Type.h"

/// A counted goal from configuration: a tier of a trophy, an achievement, what a puzzle level asks for.
class IObjective {
 public:
  virtual ~IObjective() = default;

  virtual int GetRequiredAmount() const = 0;
  virtual int GetCurrentAmount() const = 0;
  virtual int GetRemainingProgress() const = 0;  ///< negative once it is exceeded
  virtual bool Check() const = 0;

  virtual std::string LocalizeRequiredAmount() const = 0;
  virtual std::string LocalizeCurrentAmount() const = 0;
  virtual std::string Localize() const = 0;  ///< its description

  BOOST_DESCRIBE_CLASS(IObjective, (), (), (), ())
};

using Objectives = std::vector<std::shared_ptr<IObjective>>;
