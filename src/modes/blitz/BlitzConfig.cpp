/*
 * Turns the configured curves and tables into the settings of one level. Numbers are read from a
 * curve at that level, and whole ones are then rounded down; a missing curve gives a warning and a
 * fallback. Mechanics and milestones are instead found by key in ordered maps. Resolved mechanics
 * are kept for each level, so later changes to their names don't reach a level already asked for.
 */
#include "modes/blitz/BlitzConfig.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "economy/Entries.h"
#include "economy/costs/AmountCostConfig.h"
#include "engine/core/Describe.h"
#include "foundation/interpolation/LinearInterpolation.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(BlitzConfig)

static float ValueAt(int level, const BlitzConfig::Curve& curve, const char* what, const char* name,
                     float fallback = 0) {
  if (curve) return curve->Interpolate(float(level));
  Log::Warning(fmt::format("Cannot get {}; {}Interpolation is null.", what, name));
  return fallback;
}

/// A curve of fewer than two points gives infinity, which no integer holds.
static int RoundDown(float value) {
  constexpr float BOUND = 1e9f;
  // The clamp comes before the cast because converting an infinite or too large float to int is
  // undefined. A NaN becomes -BOUND, since fmax returns its other argument.
  return int(std::floor(std::fmin(std::fmax(value, -BOUND), BOUND)));
}

// --- the plates of a level

float BlitzConfig::GetMaxAverageWordDifficulty(int level) const {
  // The fallback is 1 and that of the minimum is 0, so without curves the range is 0 to 1.
  return ValueAt(level, maxAverageWordDifficultyInterpolation, "max average word difficulty",
                 "maxAverageWordDifficulty", 1);
}

float BlitzConfig::GetMinAverageWordDifficulty(int level) const {
  return ValueAt(level, minAverageWordDifficultyInterpolation, "min average word difficulty",
                 "minAverageWordDifficulty");
}

int BlitzConfig::GetMaxWordCount(int level) const {
  return RoundDown(ValueAt(level, maxWordCountInterpolation, "max word count", "maxWordCount"));
}

int BlitzConfig::GetMinWordCount(int level) const {
  return RoundDown(ValueAt(level, minWordCountInterpolation, "min word count", "minWordCount"));
}

int BlitzConfig::GetMinWordLength(int level) const {
  return RoundDown(ValueAt(level, minWordLengthInterpolation, "min word length", "minWordLength"));
}

int BlitzConfig::GetPlateSize(int level) const {
  return RoundDown(ValueAt(level, plateSizeInterpolation, "plate size", "plateSize"));
}

auto BlitzConfig::GetScreenMechanics(int level) const -> const ScreenMechanics& {
  // The returned reference stays valid when other levels are added, because a map doesn't move its
  // entries.
  const auto [entry, isNew] = m_screenMechanics.try_emplace(level);
  if (isNew) entry->second = FindScreenMechanics(level);
  return entry->second;
}

auto BlitzConfig::FindScreenMechanics(int level) const -> ScreenMechanics {
  // The last key not above the level applies. With keys 1, 5 and 10, level 7 finds 10 as the first
  // above and steps back to 5.
  const auto above = screenMechanicNames.upper_bound(level);
  if (above == screenMechanicNames.begin()) return {};
  const auto& [firstLevel, names] = *std::prev(above);
  if (firstLevel <= 0) return {};

  ScreenMechanics mechanics;
  for (const std::string& name : names)
    if (auto mechanic = MechanicManager::instance().GetScreenMechanic(name))
      mechanics.push_back(std::move(mechanic));
  return mechanics;
}

// --- milestones

Rewards BlitzConfig::GetMilestoneRewardsBetween(int highLevel, int level) const {
  Rewards earned;
  for (const auto& [milestone, rewards] : milestoneRewards) {
    // With milestones at 5, 10 and 15, going from 5 to 12 earns only the one at 10, so a milestone
    // already reached isn't paid again.
    if (milestone <= highLevel || milestone > level) continue;
    if (rewards.empty())
      Log::Warning(fmt::format("Cannot grant milestone rewards; value is null for level {}.", milestone));
    Entries::Append(earned, rewards);
  }
  return earned;
}

int BlitzConfig::GetNextMilestone(int level) const {
  const auto next = milestoneRewards.upper_bound(level);
  return next == milestoneRewards.end() ? 0 : next->first;
}
