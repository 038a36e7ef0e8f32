#pragma once

#include "foundation/managers/BaseModel.h"

/// A level in progress, as it is saved. It comes back from the save as the class that it was.
class BaseLevelModel : public BaseModel {
 public:
  BOOST_DESCRIBE_CLASS(BaseLevelModel, (BaseModel), (), (), ())

 protected:
  BaseLevelModel() = default;
};
