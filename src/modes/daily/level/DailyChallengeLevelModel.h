#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "foundation/managers/BaseModel.h"

class AlphaPlateConfig;
class DailyChallengeLevelConfig;

/// The level in progress. Score and moves follow from playing its words again.
class DailyChallengeLevelModel : public BaseModel {
 public:
  static constexpr int MODEL_VERSION = 1;

  int version = 0;
  std::string playId;
  int64_t playStart = 0;  ///< studio time at which the level last became playable
  DateTime date;
  int level = 0;
  std::string plate;
  std::vector<std::string> spelledWords;
  int hintCount = 0;  ///< letters revealed of the word that is being hinted
  int movesPurchased = 0;
  std::shared_ptr<DailyChallengeLevelConfig> levelConfig;  ///< as it was begun; older saves have none

  /// None unless this is that level of that day, and the catalogue still has its plate with all its words.
  std::shared_ptr<AlphaPlateConfig> GetPlateToResume(DateTime day, int levelOfDay) const;

  BOOST_DESCRIBE_CLASS(DailyChallengeLevelModel, (BaseModel),
                       (version, playId, playStart, date, level, plate, spelledWords, hintCount,
                        movesPurchased, levelConfig),
                       (), ())
};
