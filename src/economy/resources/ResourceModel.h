#pragma once

#include "foundation/managers/BaseModel.h"

/// A resource in the player save.
class ResourceModel : public BaseModel {
 public:
  int amount = 0;
  float generatorTime = 0;  ///< seconds gathered towards the next generation

  BOOST_DESCRIBE_CLASS(ResourceModel, (BaseModel), (amount, generatorTime), (), ())
};
