#pragma once

#include <memory>
#include <vector>

#include "engine/core/Type.h"

/// A condition with which configuration switches something on and off.
class IPrerequisite {
 public:
  virtual ~IPrerequisite() = default;
  virtual bool Check() = 0;

  BOOST_DESCRIBE_CLASS(IPrerequisite, (), (), (), ())
};

using Prerequisites = std::vector<std::shared_ptr<IPrerequisite>>;
