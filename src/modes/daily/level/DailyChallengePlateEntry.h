#pragma once

#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/BasePlateEntry.h"

class DailyChallengeLevelConfig;

/// The plate of a daily level. It is drawn by chance, not from the date: only a level in progress keeps it.
/// Hints give away the longest word that is left, and of those the easiest, letter by letter.
class DailyChallengePlateEntry : public BasePlateEntry {
 public:
  /// With the plate of a saved level, or none for a new one.
  void Populate(std::shared_ptr<DailyChallengeLevelConfig> levelConfig,
                std::shared_ptr<AlphaPlateConfig> plateConfig);
  bool TryRerollPlate();
  /// Those of the level's size, unused in this run of the game, that offer enough words for its moves.
  AlphaPlates GetEligiblePlates() const;

  /// Without a finger, for the replay of a saved level.
  void SpellWord(std::string_view word) { SpellLetters(word); }

  bool CanGenerateHint() override;
  bool TryGenerateHint() override;
  std::string GetHintedLetters() const override;  ///< "TO???"

 private:
  std::string GetPlateKey() const;
  std::shared_ptr<AlphaPlateConfig> GetRandomPlate() const;
  std::string ChooseWordToHint() const;

  std::shared_ptr<DailyChallengeLevelConfig> m_levelConfig;
};
