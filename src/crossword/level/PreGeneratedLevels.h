#pragma once

#include <string>
#include <vector>

#include "crossword/level/CrossLevelConfig.h"
#include "engine/core/OrderedMap.h"

class CrossLevelDifficultyConfig;

/// The levels that were made beforehand, by their keys, and which of them the player has had. The lists hold
/// for this run; across runs, two tags in the player save remember the plates played and the keys used up.
class PreGeneratedLevels {
 public:
  using Entry = CrossLevelConfigAndAlphaPlateConfigEntry;

  static constexpr const char* ALL_LEVELS_KEY = "All";
  static constexpr const char* USED_PREGENERATED_LEVEL_KEYS_TAGNAME = "UsedPreGeneratedLevelKeys";
  static constexpr const char* USED_PREGENERATED_LEVEL_PLATES_BY_KEY_TAGNAME =
      "UsedPreGeneratedLevelPlatesByKey";

  bool logsDetails = false;

  void AddLevels(const std::string& key, const CrossLevelConfigs& levels);  ///< also under "All"

  /// A level of the first of the bucket's keys that has one left, but not one on the plate just played. It
  /// counts as used from then on.
  Entry Take(const CrossLevelDifficultyConfig& bucket, const std::string& lastPlate);

  CrossLevelConfigs GetLevels(const std::string& key) const;
  CrossLevelConfigs GetUnusedLevels(const std::string& key) const;
  CrossLevelConfigs GetUsedLevels(const std::string& key) const;
  void UseLevel(const std::shared_ptr<CrossLevelConfig>& level);  ///< under each of its keys
  void ResetUsedLevels(const std::string& key);
  void ResetAllUsedLevels();
  static void ResetUsedLevelTags();

 private:
  struct Lists {
    CrossLevelConfigs all, unused, used;
  };
  struct History;

  Lists GetLists(const std::string& key, const char* what) const;
  CrossLevelConfigs GetCandidates(const std::string& key, bool startsOver, History& history);
  Entry Draw(const std::string& key, CrossLevelConfigs candidates, const std::string& lastPlate) const;
  void LogDetail(const std::string& line) const;

  OrderedMap<std::string, Lists> m_listsByKey;
};
