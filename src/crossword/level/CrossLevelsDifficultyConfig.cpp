/*
 * Answers which difficulty settings a crossword level gets, by reading the loaded tables without
 * changing them. Ordinary and timed lookups walk their lists through PickBucket, which relies on
 * ascending order. A league level is first turned into a difficulty by a curve and then looked up
 * like an ordinary one. A lookup without a match gives null, or 0 for a difficulty delta.
 */
#include "crossword/level/CrossLevelsDifficultyConfig.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "foundation/interpolation/LinearInterpolation.h"

REGISTER_TYPE(CrossLevelDifficultyConfig)
REGISTER_TYPE(OffsetDifficultyConfig)
REGISTER_TYPE(StageDifficultyConfig)
REGISTER_TYPE(CrossLevelsDifficultyConfig)

namespace {

using Bucket = CrossLevelsDifficultyConfig::Bucket;

/// A curve and an offset that add up to a bucket's difficulty must not miss it by a rounding error.
constexpr float DIFFICULTY_TOLERANCE = 1e-6f;

/// The last bucket before the first that is too hard; the very first when even that one is.
template <class Test>
Bucket PickBucket(const std::vector<Bucket>& buckets, Test isTooHard) {
  // With buckets at 0.2, 0.5 and 0.8, a request for 0.6 stops at 0.8 and gives 0.5, while 0.1
  // gives 0.2. A request beyond the last bucket gives the last.
  Bucket picked;
  for (const Bucket& bucket : buckets) {
    if (!bucket) continue;
    if (isTooHard(*bucket)) return picked ? picked : bucket;
    picked = bucket;
  }
  return picked;
}

template <class Value>
const Value* Find(const std::map<int, Value>* map, int key) {
  return map && map->contains(key) ? &map->at(key) : nullptr;
}

}  // namespace

Bucket CrossLevelsDifficultyConfig::GetLevelDifficultyConfig(float levelDifficulty) const {
  return PickBucket(levelDifficulties, [&](const CrossLevelDifficultyConfig& bucket) {
    return bucket.levelDifficulty > levelDifficulty + DIFFICULTY_TOLERANCE;
  });
}

Bucket CrossLevelsDifficultyConfig::GetLevelDifficultyConfigOfKey(
    const std::string& preGeneratedLevelKey) const {
  Bucket found;
  std::ptrdiff_t foremost = 0;
  for (const Bucket& bucket : levelDifficulties) {
    if (!bucket) continue;
    const auto& keys = bucket->preGeneratedLevelKeys;
    const std::ptrdiff_t place = std::ranges::find(keys, preGeneratedLevelKey) - keys.begin();
    // The bucket that names the key nearest the front of its list wins; on a tie the one found
    // earlier stays.
    if (place == std::ssize(keys) || (found && place >= foremost)) continue;
    found = bucket;
    foremost = place;
  }
  return found;
}

Bucket CrossLevelsDifficultyConfig::GetTimedLevelDifficultyConfig(int level) const {
  return PickBucket(timedLevelDifficulties,
                    [&](const CrossLevelDifficultyConfig& bucket) { return bucket.level > level; });
}

Bucket CrossLevelsDifficultyConfig::GetLeagueLevelDifficultyConfig(int level) const {
  const auto curve =
      std::dynamic_pointer_cast<LinearInterpolation>(leagueLevelDifficultyByLevelInterpolation);
  if (!curve || curve->points.empty()) return nullptr;

  int period = 0;
  for (const Vector2 point : curve->points) period = std::max(period, ToInt(point.x));
  // The period is the largest x on the curve: with 30, level 30 is read at 0 and level 31 at 1.
  // The test for a positive period also keeps the remainder from dividing by zero.
  if (shouldLoopLeagueDifficulty && period > 0) level %= period;
  return GetLevelDifficultyConfig(curve->Interpolate(float(level)));
}

std::shared_ptr<StageDifficultyConfig> CrossLevelsDifficultyConfig::GetStageDifficultyConfig(
    int world, int scene, int stage) const {
  // Find hands a null map on as null, so a gap at the world, scene or stage ends in null without
  // inserting an entry.
  const auto* found = Find(Find(Find(&stageDifficultyConfigs, world), scene), stage);
  return found ? *found : nullptr;
}

std::shared_ptr<OffsetDifficultyConfig> CrossLevelsDifficultyConfig::GetOffsetDifficultyConfig() const {
  for (const auto& offset : offsetDifficultyByLevelConfigs)
    if (offset && offset->CheckPrerequisites()) return offset;
  return nullptr;
}

float CrossLevelsDifficultyConfig::GetDifficultyDelta(int stars) const {
  const float* delta = Find(&difficultyDeltaByLevelRank, stars);
  return delta ? *delta : 0;
}
