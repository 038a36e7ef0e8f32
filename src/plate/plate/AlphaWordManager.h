#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseManager.h"

struct AlphaWordsConfig {
  OrderedMap<int, std::string> textColorsForPoints;  ///< HTML colours, each from that many points on
  std::map<char, int> letterPoints;

  BOOST_DESCRIBE_CLASS(AlphaWordsConfig, (), (textColorsForPoints, letterPoints), (), ())
};

/// The word catalogue: how hard each word is and what each letter is worth. It does not say which words
/// count; each plate brings its own.
class AlphaWordManager : public BaseManager<AlphaWordManager> {
 public:
  static constexpr int WORD_LENGTH_MIN = 2, WORD_LENGTH_MAX = 7;

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);

  /// From 0 to 1, the hardest, which is also that of every word that is not listed.
  float GetWordDifficulty(const std::string& word) const;
  bool HasWordDifficulty(const std::string& word) const;
  int GetLetterPoints(char letter) const;
  int GetWordPoints(std::string_view word) const;
  Color GetPointsTextColor(int points) const;  ///< white below the first threshold

  const std::shared_ptr<AlphaWordsConfig>& config() const { return m_config; }
  const OrderedMap<std::string, float>& wordDifficulties() const { return m_wordDifficulties; }

  BOOST_DESCRIBE_CLASS(AlphaWordManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  bool LoadWordFile(int number);
  void ParseTextColors();

  std::shared_ptr<AlphaWordsConfig> m_config;
  OrderedMap<std::string, float> m_wordDifficulties;
  std::map<int, Color> m_textColorsForPoints;
};
