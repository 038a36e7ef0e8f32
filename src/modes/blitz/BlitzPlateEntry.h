#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/BasePlateEntry.h"

class BlitzConfig;
class IScreenMechanic;

/// The plates of a run, one for each level. Its unused words are the targets: a plate is finished when all
/// are found. It also knows which of their letters hints have given away.
class BlitzPlateEntry : public BasePlateEntry {
 public:
  using HintedLetters = std::vector<bool>;  ///< one for each letter of a word

  /// Begins a run. Its plates are none of those that earlier ones were dealt, as long as there are others.
  void Populate(std::shared_ptr<BlitzConfig> levelConfig, int index);

  int index() const { return m_index; }  ///< the level
  void SetIndex(int value);
  void IncrementIndex() { SetIndex(m_index + 1); }
  std::vector<std::shared_ptr<IScreenMechanic>> GetScreenMechanics() const;  ///< of the level

  // --- dealing
  std::string GetPlateKey() const;
  AlphaPlates GetEligiblePlates() const;  ///< the unused ones within the level's bounds
  bool TryRerollPlate();                  ///< keeps the old plate when there is no other

  // --- hints
  bool CanGenerateHint() override { return !unusedWords().empty(); }
  bool TryGenerateHint() override;  ///< the next letter of the longest word, until that is found
  bool TryGenerateHints();          ///< the next letter of every word
  bool TryHintLetter(const std::string& word, int position);
  /// Of words that are still to be found.
  const OrderedMap<std::string, HintedLetters>& hintedLettersByWord() const { return m_hintedLettersByWord; }
  bool IsWordFullyHinted(const std::string& word) const;

  void AcceptWord(const std::string& word);  ///< it is used from now on, and no hint works on it any more

 private:
  std::shared_ptr<AlphaPlateConfig> GetRandomPlate() const;
  std::shared_ptr<AlphaPlateConfig> GetEasiestPlate() const;
  bool TryHintNextLetter(const std::string& word);

  std::shared_ptr<BlitzConfig> m_levelConfig;
  int m_index = 0;
  OrderedMap<std::string, HintedLetters> m_hintedLettersByWord;
};
