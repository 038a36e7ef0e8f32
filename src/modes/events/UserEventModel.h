#pragma once

#include <memory>

#include "plate/level/BaseLevelModel.h"

/// What the player save keeps of one event.
class UserEventModel : public BaseModel {
 public:
  std::shared_ptr<BaseLevelModel> levelModel;
  int bestScore = 0;  ///< of all runs, as the event's board takes it; 0 in older saves

  BOOST_DESCRIBE_CLASS(UserEventModel, (BaseModel), (levelModel, bestScore), (), ())
};
