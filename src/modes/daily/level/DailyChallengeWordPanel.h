#pragma once

#include <string>

#include "foundation/managers/BaseBehaviour.h"

class DailyChallengeLevelScreen;
class DailyChallengeWordCell;
class DailyChallengeWordCellLayout;

/// The words found so far. Until the first one it says what the level asks for.
class DailyChallengeWordPanel : public BaseBehaviour {
 public:
  Ref<DailyChallengeWordCellLayout> wordCellLayout;
  Ref<SceneObject> infoOverlay;
  Ref<Label> infoText;

  void Populate(DailyChallengeLevelScreen& levelScreen);  ///< for every level
  /// With its points, so it must still be spelled. The hinted one keeps its place.
  void AddWord(const std::string& word);
  void RefreshHintedWord();

  BOOST_DESCRIBE_CLASS(DailyChallengeWordPanel, (BaseBehaviour), (wordCellLayout, infoOverlay, infoText), (),
                       ())

 private:
  void OnWordsChanged();

  Ref<DailyChallengeLevelScreen> m_levelScreen;
  Ref<DailyChallengeWordCell> m_hintedWordCell;
};
