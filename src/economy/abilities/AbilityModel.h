#pragma once

#include <cstdint>

#include "foundation/managers/BaseModel.h"

/// An ability in the player save: its last window, in server time.
class AbilityModel : public BaseModel {
 public:
  int64_t startTime = 0, endTime = 0;

  BOOST_DESCRIBE_CLASS(AbilityModel, (BaseModel), (startTime, endTime), (), ())
};
