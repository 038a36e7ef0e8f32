/*
 * Hands out levels made beforehand so that the player does not meet the same one again too soon.
 * Take goes through a bucket's keys in order, lets GetCandidates sift out what was played, and
 * lets Draw pick a playable level at random. Two records work side by side: the lists in memory,
 * which share their level objects between keys, and the History, which is read from the player
 * save at the start of a pick and written back at its end. Levels must be added before a pick can
 * find them.
 */
#include "crossword/level/PreGeneratedLevels.h"

#include <fmt/core.h>

#include <algorithm>

#include "crossword/level/CrossLevelsDifficultyConfig.h"
#include "engine/core/Random.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaPlateManager.h"
#include "save/user/UserManager.h"

namespace {

using Texts = std::vector<std::string>;

/// Empty for an empty tag; none for one that cannot be read.
template <class T>
std::shared_ptr<T> ReadTag(const std::string& name) {
  const std::string text = UserManager::instance().GetTag(name);
  return text.empty() ? std::make_shared<T>() : JsonUtil::DeserializeObject<T>(text);
}

}  // namespace

/// What the player save remembers.
struct PreGeneratedLevels::History {
  Texts usedKeys;
  OrderedMap<std::string, Texts> usedPlatesByKey;

  static std::optional<History> Read() {
    const auto keys = ReadTag<decltype(usedKeys)>(USED_PREGENERATED_LEVEL_KEYS_TAGNAME);
    const auto plates = ReadTag<decltype(usedPlatesByKey)>(USED_PREGENERATED_LEVEL_PLATES_BY_KEY_TAGNAME);
    // One unreadable tag makes Take give up before it writes, so the tags in the save are not
    // replaced by an empty history.
    if (!keys || !plates) return std::nullopt;
    return History{*keys, *plates};
  }

  void Write() const {
    auto& user = UserManager::instance();
    user.SetTag(USED_PREGENERATED_LEVEL_KEYS_TAGNAME, JsonUtil::SerializeObject(usedKeys));
    user.SetTag(USED_PREGENERATED_LEVEL_PLATES_BY_KEY_TAGNAME, JsonUtil::SerializeObject(usedPlatesByKey));
  }

  bool HasPlayed(const std::string& key, const std::string& plate) const {
    return usedPlatesByKey.contains(key) && Contains(usedPlatesByKey.at(key), plate);
  }
};

// Adding levels refills the unused lists of all keys, not just this one. The saved history stays,
// so plates played in earlier runs are still sifted out. Null levels are dropped here, which lets
// the other methods dereference list entries without a check.
void PreGeneratedLevels::AddLevels(const std::string& key, const CrossLevelConfigs& levels) {
  for (const auto& level : levels) {
    if (!level) continue;
    m_listsByKey[ALL_LEVELS_KEY].all.push_back(level);
    if (key != ALL_LEVELS_KEY) m_listsByKey[key].all.push_back(level);
  }
  ResetAllUsedLevels();
}

// --- the pick

PreGeneratedLevels::Entry PreGeneratedLevels::Take(const CrossLevelDifficultyConfig& bucket,
                                                   const std::string& lastPlate) {
  if (bucket.preGeneratedLevelKeys.empty()) return {};
  std::optional<History> history = History::Read();
  if (!history) return {};

  Entry taken;
  for (const std::string& key : bucket.preGeneratedLevelKeys) {
    // Comparing addresses asks for the last place in the list rather than for equal text, so a key
    // named twice starts over only at its final place.
    const bool startsOver = bucket.reusePreGeneratedLevels && &key == &bucket.preGeneratedLevelKeys.back();
    taken = Draw(key, GetCandidates(key, startsOver, *history), lastPlate);
    if (!taken) {
      LogDetail("No unused " + key + " levels found, will generate a level.");
      continue;
    }
    LogDetail("Using preGenerated " + key + " level, with " + taken.level->plate + " plate.");
    // The plate is saved under the key it was drawn for, whereas UseLevel moves the level to the
    // used list under every key that holds it.
    history->usedPlatesByKey[key].push_back(taken.level->plate);
    UseLevel(taken.level);
    break;
  }
  // This also runs when nothing was taken, because GetCandidates may have marked keys as used up
  // or cleared their plates on the way.
  history->Write();
  return taken;
}

CrossLevelConfigs PreGeneratedLevels::GetCandidates(const std::string& key, bool startsOver,
                                                    History& history) {
  // A key that is used up yields no candidates even though its plates were cleared. Without this
  // test its levels would come back in the next run, when the lists in memory are full again.
  const bool isUsedUp = Contains(history.usedKeys, key);
  CrossLevelConfigs candidates = GetUnusedLevels(key);
  std::erase_if(candidates,
                [&](const auto& level) { return isUsedUp || history.HasPlayed(key, level->plate); });
  if (!candidates.empty()) return candidates;

  // From here on the key's plates need no remembering: either the key itself is marked as used up,
  // or it starts over with all its levels.
  if (history.usedPlatesByKey.contains(key)) history.usedPlatesByKey.at(key).clear();
  if (!startsOver) {
    if (!isUsedUp) history.usedKeys.push_back(key);
    return {};
  }
  LogDetail("Resetting " + key + " levels to guarantee player gets a " + key + " level.");
  ResetUsedLevels(key);
  std::erase(history.usedKeys, key);
  return GetUnusedLevels(key);
}

/// A level that the catalogue can't play is a slip in its file: another one of the key takes its place.
PreGeneratedLevels::Entry PreGeneratedLevels::Draw(const std::string& key, CrossLevelConfigs candidates,
                                                   const std::string& lastPlate) const {
  // The candidates came by value, so shuffling them leaves the stored lists in order.
  Random::Shuffle(candidates);
  for (const auto& level : candidates) {
    // If the only candidate lies on the last plate, this key gives nothing now, but it is not
    // marked as used up and can serve a later pick.
    if (level->plate == lastPlate) {
      LogDetail("Skipping " + level->plate + " because the player just played this level.");
      continue;
    }
    const auto plate = AlphaPlateManager::instance().GetPlate(level->plate);
    if (plate && level->CanBeSpelledFrom(*plate)) return {level, plate};
    Log::Warning(fmt::format("Cannot play the level {} of {}; {}.", level->plate, key,
                             plate ? "its plate lacks one of its words" : "there is no such plate"));
  }
  return {};
}

void PreGeneratedLevels::LogDetail(const std::string& line) const {
  if (logsDetails) Log::Info(line);
}

// --- the lists

PreGeneratedLevels::Lists PreGeneratedLevels::GetLists(const std::string& key, const char* what) const {
  if (key.empty()) Log::Warning(fmt::format("Cannot get {}; key is null or empty.", what));
  // Looking before reading keeps a question about an unknown key from creating an entry; the
  // answer is a copy.
  return m_listsByKey.contains(key) ? m_listsByKey.at(key) : Lists();
}

CrossLevelConfigs PreGeneratedLevels::GetLevels(const std::string& key) const {
  return GetLists(key, "levels").all;
}

CrossLevelConfigs PreGeneratedLevels::GetUnusedLevels(const std::string& key) const {
  return GetLists(key, "unused levels").unused;
}

CrossLevelConfigs PreGeneratedLevels::GetUsedLevels(const std::string& key) const {
  return GetLists(key, "used levels").used;
}

void PreGeneratedLevels::UseLevel(const std::shared_ptr<CrossLevelConfig>& level) {
  if (!level) return Log::Warning("Cannot use level; level is null.");
  // The match is by pointer, so another level object with the same plate stays unused.
  for (auto& [key, lists] : m_listsByKey)
    if (std::erase(lists.unused, level) > 0) lists.used.push_back(level);
}

void PreGeneratedLevels::ResetUsedLevels(const std::string& key) {
  Lists& lists = m_listsByKey[key];
  lists.unused = lists.all;
  lists.used.clear();
}

void PreGeneratedLevels::ResetAllUsedLevels() {
  for (const auto& [key, lists] : m_listsByKey) ResetUsedLevels(key);
}

// Saves an empty history. The lists in memory are not touched, so levels used in this run stay
// used until they are reset too.
void PreGeneratedLevels::ResetUsedLevelTags() {
  History().Write();
}
