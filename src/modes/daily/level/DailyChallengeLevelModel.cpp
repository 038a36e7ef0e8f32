/*
 * Decides whether a saved level can be continued, and returns its plate from the catalogue if so.
 */
#include "modes/daily/level/DailyChallengeLevelModel.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "foundation/util/Lists.h"
#include "modes/daily/calendar/DailyChallengesConfig.h"
#include "plate/plate/AlphaPlateManager.h"

REGISTER_TYPE(DailyChallengeLevelModel)

std::shared_ptr<AlphaPlateConfig> DailyChallengeLevelModel::GetPlateToResume(DateTime day,
                                                                             int levelOfDay) const {
  if (version != MODEL_VERSION || date.Date() != day.Date() || level != levelOfDay || plate.empty())
    return nullptr;
  auto found = AlphaPlateManager::instance().GetPlate(plate);
  if (!found || found->words.empty()) return nullptr;
  const auto isOnPlate = [&](const std::string& word) { return Contains(found->words, word); };
  // A level with no words spelled yet passes, since all_of is true for an empty list; one word
  // missing from the plate rejects the save.
  return std::ranges::all_of(spelledWords, isOnPlate) ? found : nullptr;
}
