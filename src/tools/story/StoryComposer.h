#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "tools/story/LevelComposer.h"

class AlphaPlateConfig;
class CrossLevelDifficultyConfig;
class CrossLevelsConfig;
class CrossLevelsDifficultyConfig;

/// The levels of one key, which the player meets in any order.
struct StoryChapter {
  struct Level {
    std::string word;  ///< uses all letters of a plate, and the level asks for it
    bool hasLock = false;
  };
  std::string key;
  std::vector<Level> levels;
};

/// Makes the level files of the story from the game's own words, plates and difficulties. Both catalogues
/// must have loaded. Whatever can't be made throws a std::runtime_error that names it.
class StoryComposer {
 public:
  static constexpr int LAYOUTS_OF_A_LEVEL = 1500;
  static constexpr int MAX_RARE_WORDS = 2;

  StoryComposer();

  /// Lines of a key and its words. A star behind a word asks for a lock, and `#` begins a comment.
  static std::vector<StoryChapter> ReadPlan(const std::string& text);
  std::string GetFileName(const StoryChapter& chapter) const;
  std::vector<LevelComposer::Order> GetOrders(const StoryChapter& chapter) const;  ///< finds a slip at once
  std::string Compose(const StoryChapter& chapter);  ///< the text of its file; takes a while

 private:
  using Crosswords = std::vector<LevelComposer::Crossword>;

  float GetFamiliarDifficulty(const CrossLevelDifficultyConfig& bucket) const;
  LevelComposer::Order GetOrder(const std::string& key, const StoryChapter::Level& level) const;
  std::shared_ptr<AlphaPlateConfig> FindPlate(const std::string& word) const;
  std::string Write(const LevelComposer::Crossword& crossword, const LevelComposer::Order& order) const;
  static std::string ChooseFirstObjective(const LevelComposer::Crossword& crossword,
                                          const LevelComposer::Order& order);

  std::shared_ptr<CrossLevelsConfig> m_config;
  std::shared_ptr<CrossLevelsDifficultyConfig> m_difficulties;
  std::map<std::string, std::shared_ptr<AlphaPlateConfig>> m_platesBySortedLetters;
  std::set<std::string> m_outlines;  ///< no level looks like another
};
