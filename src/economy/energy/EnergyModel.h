#pragma once

#include <cstdint>

#include "foundation/managers/BaseModel.h"

/// An energy in the player save. What has recharged since `timer` comes on top of `amount`.
class EnergyModel : public BaseModel {
 public:
  int amount = 0;
  int64_t timer = 0;  ///< server time; 0 while nothing recharges

  BOOST_DESCRIBE_CLASS(EnergyModel, (BaseModel), (amount, timer), (), ())
};
