#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseModel.h"

/// What the backend keeps of a player: a text for each key.
using UserData = OrderedMap<std::string, std::string>;

/// A line in one of the save's logs.
class GameLogModel : public BaseModel {
 public:
  int64_t ts = 0;  ///< server time
  std::string msg;

  BOOST_DESCRIBE_CLASS(GameLogModel, (BaseModel), (ts, msg), (), ())
};
using GameLog = std::vector<std::shared_ptr<GameLogModel>>;  ///< oldest first
