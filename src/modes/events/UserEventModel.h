#pragma once

#include <memory>

#include "plate/level/BaseLevelModel.h"

/// What the player save keeps of one event.
class UserEventModel : public BaseModel {
 public:
  std::shared_ptr<BaseLevelModel> levelModel;

  BOOST_DESCRIBE_CLASS(UserEventModel, (BaseModel), (levelModel), (), ())
};
