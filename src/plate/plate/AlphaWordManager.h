#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/core/OrderedMap.h"
#include "foundation/managers/FeatureManager.h"

struct AlphaWordsConfig {
  OrderedMap<int, std::string> textColorsForPoints;  ///< HTML colours, each from that many points on
  std::map<char, int> letterPoints;

  BOOST_DESCRIBE_CLASS(AlphaWordsConfig, (), (textColorsForPoints, letterPoints), (), ())
};

/// The word catalogue: how hard each word is and what each letter is worth. It does not say which words
/// count; each plate brings its own.
class AlphaWordManager : public FeatureManager<AlphaWordManager, AlphaWordsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load AlphaWordsConfig.";

  static constexpr int WORD_LENGTH_MIN = 2, WORD_LENGTH_MAX = 7;

  /// From 0 to 1, the hardest, which is also that of every word that is not listed.
  float GetWordDifficulty(const std::string& word) const;
  bool HasWordDifficulty(const std::string& word) const;
  int GetLetterPoints(char letter) const;
  int GetWordPoints(std::string_view word) const;
  Color GetPointsTextColor(int points) const;  ///< white below the first threshold

  const OrderedMap<std::string, float>& wordDifficulties() const { return m_wordDifficulties; }

  BOOST_DESCRIBE_CLASS(AlphaWordManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  Routine ReadFiles() override;

  bool LoadWordFile(int number);
  void ParseTextColors();

  OrderedMap<std::string, float> m_wordDifficulties;
  std::map<int, Color> m_textColorsForPoints;
};
