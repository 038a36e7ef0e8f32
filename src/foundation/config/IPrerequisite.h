#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Type.h"

/// A condition with which configuration switches something on and off. Views ask in every frame.
class IPrerequisite {
 public:
  virtual ~IPrerequisite() = default;
  virtual bool Check() const = 0;
  virtual std::string Localize() const = 0;  ///< what the player has to do

  BOOST_DESCRIBE_CLASS(IPrerequisite, (), (), (), ())
};

using Prerequisites = std::vector<std::shared_ptr<IPrerequisite>>;
