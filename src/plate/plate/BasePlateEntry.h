#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "plate/plate/AlphaEntry.h"

class AlphaPlateConfig;

/// The plate as the rules see it: its letters, the words that are still to be found, what the player has
/// strung together so far and what a hint has given away. Each mode derives its own and sets the two lengths.
///
///   plate.PopulatePlate(AlphaPlateManager::instance().GetPlate("NOTES"));
///   plate.SpellLetter(plate.letters()[2]);
///   if (plate.IsSpelledWordValid()) plate.MarkWordAsUsed(plate.spelledWord());
class BasePlateEntry {
 public:
  int minSpellLength = 0;  ///< of a word that counts
  int maxSpellLength = 0;  ///< of what can be strung together

  virtual ~BasePlateEntry() = default;

  // --- the plate
  /// Forgets all but the two lengths, and shuffles the new letters. None leaves the plate empty.
  void PopulatePlate(std::shared_ptr<AlphaPlateConfig> plateConfig);
  void ShuffleLetters();
  const std::shared_ptr<AlphaPlateConfig>& plateConfig() const { return m_plateConfig; }
  const AlphaEntries& letters() const { return m_letters; }  ///< in the order of the tiles

  // --- its words
  const std::vector<std::string>& usedWords() const { return m_usedWords; }  ///< in the order of finding
  const std::vector<std::string>& unusedWords() const { return m_unusedWords; }
  bool IsWordUnused(std::string_view word) const;
  bool IsWordUsed(std::string_view word) const;
  bool IsWordWithinSpellLength(std::string_view word) const;
  void MarkWordAsUsed(std::string word);

  // --- spelling
  /// Refuses a letter of another plate, one that is spelled already, and one too many.
  bool SpellLetter(const std::shared_ptr<AlphaEntry>& letterToSpell);
  bool UnspellLetter(const std::shared_ptr<AlphaEntry>& letterToUnspell);  ///< whether it was spelled
  void ResetSpelled();
  const AlphaEntries& spelledLetters() const { return m_spelledLetters; }
  const std::string& spelledWord() const { return m_spelledWord; }
  int GetSpelledWordLength() const { return int(m_spelledWord.size()); }
  bool IsSpelledWordMaxed() const;
  /// There is no other dictionary: a word counts when it is an unused one of this plate, of a fitting length.
  bool IsSpelledWordValid() const;
  virtual int GetSpelledWordPoints() const;

  // --- hints, for the modes that give them on the plate
  const std::string& hintedWord() const { return m_hintedWord; }
  const std::string& hintedLetters() const { return m_hintedLetters; }
  virtual std::string GetHintedLetters() const { return m_hintedLetters; }  ///< as the player is to see them
  virtual bool CanGenerateHint() { return false; }
  virtual bool TryGenerateHint() { return false; }  ///< whether it has revealed a letter
  void SpellHintedLetters();                        ///< adds them to what is spelled
  void ResetHinted();

 protected:
  void ResetPlate();
  void Reset();  ///< the two lengths as well
  /// For a word that no finger has spelled: it has a length and may be valid, but has no letters or points.
  void SetSpelledWord(std::string word) { m_spelledWord = std::move(word); }
  /// Adds them to what is spelled, a tile for each; one that the plate lacks is left out.
  void SpellLetters(std::string_view letters);
  bool TryRevealNextHintedLetter();  ///< of the hinted word, from its beginning

  std::vector<std::string> m_unusedWords;
  std::string m_hintedWord, m_hintedLetters;

 private:
  void RebuildSpelledWord();

  std::shared_ptr<AlphaPlateConfig> m_plateConfig;
  AlphaEntries m_letters, m_spelledLetters;
  std::vector<std::string> m_usedWords;
  std::string m_spelledWord;
};
