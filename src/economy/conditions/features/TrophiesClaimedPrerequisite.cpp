#include "economy/conditions/features/TrophiesClaimedPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/TrophyHooks.h"
#include "foundation/text/StringUtil.h"
#include "foundation/util/ComparisonUtil.h"

REGISTER_TYPE(TrophiesClaimedPrerequisite)

bool TrophiesClaimedPrerequisite::Check() const {
  if (!IsSet(trophyCategory, "trophyCategory") || !IsSet(count, "count")) return false;
  const std::optional<int> claimed = FeatureHooks::countClaimedTrophies(trophyCategory);
  return claimed && ComparisonUtil::Compare(*claimed, count, comparisonType);
}

auto TrophiesClaimedPrerequisite::GetLocalizationReplacements() const -> Replacements {
  return {{"amount", Quorvane::StringUtil::FormatInt(count)}};
}
