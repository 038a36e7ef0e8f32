/*
 * Counts the claimed trophies of one category and compares the number with the configured count;
 * without a trophy list it fails whatever the comparison.
 */
#include "economy/conditions/features/TrophiesClaimedPrerequisite.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "foundation/text/StringUtil.h"
#include "foundation/util/ComparisonUtil.h"
#include "rewards/trophies/TrophyManager.h"

REGISTER_TYPE(TrophiesClaimedPrerequisite)

bool TrophiesClaimedPrerequisite::Check() const {
  if (!IsSet(trophyCategory, "trophyCategory") || !IsSet(count, "count")) return false;
  const TrophyModels* trophies = TrophyManager::instance().GetActiveTrophiesInCategory(trophyCategory);
  // Null entries are not counted.
  const auto isClaimed = [](const auto& trophy) { return trophy && trophy->IsClaimed(); };
  return trophies &&
         ComparisonUtil::Compare(std::ranges::count_if(*trophies, isClaimed), count, comparisonType);
}

// The text shows the required count, not how many trophies are claimed so far.
auto TrophiesClaimedPrerequisite::GetLocalizationReplacements() const -> Replacements {
  return {{"amount", Quorvane::StringUtil::FormatInt(count)}};
}
