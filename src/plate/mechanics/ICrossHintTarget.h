#pragma once

#include <string>

class BaseHintScreenMechanic;

/// A level screen on which hints reveal the cells of a crossword grid. A cell is hidden while it shows
/// neither its letter nor its hint letter.
class ICrossHintTarget {
 public:
  virtual ~ICrossHintTarget() = default;

  /// Whether any word still has a hidden cell that no word is about to fill.
  virtual bool HasUnspelledWords() const = 0;
  /// How many cells that hint could reveal.
  virtual int CountCellsToHint(const BaseHintScreenMechanic& hintMechanic) const = 0;

  // Each plays the named particle effect on what it reveals, and tells whether it revealed anything.

  /// The first hidden cell of the word that the single hint is working on.
  virtual bool TryHintNextCell(const std::string& pfxTemplateName) = 0;
  /// All the cells that CountCellsToHint counts for that hint.
  virtual bool TryHintCandidateCells(const BaseHintScreenMechanic& hintMechanic,
                                     const std::string& pfxTemplateName) = 0;
  /// The cell that the player has picked, if it is hidden.
  virtual bool TryHintChosenCell(const std::string& pfxTemplateName) = 0;
};
