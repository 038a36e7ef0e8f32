#pragma once

/// A level screen on which hints reveal the letter slots of a list of target words. A word whose slots are
/// all revealed is spelled for the player.
class IBlitzHintTarget {
 public:
  virtual ~IBlitzHintTarget() = default;

  virtual bool IsResolvingWordSpelled() const = 0;
  virtual int CountUnusedWords() const = 0;
  virtual int CountHiddenSlots() const = 0;  ///< neither spelled nor hinted, of all target words

  virtual void ShowHintedWord() = 0;  ///< after the plate model has revealed a letter of one word
  /// The next letter of every unused word; false when there was none.
  virtual bool TryHintAllWords() = 0;
  /// The slot that the player has picked; false when there is none.
  virtual bool TryHintChosenSlot() = 0;

  virtual void RefreshCanUseHintButtons() = 0;  ///< of the screen's item bar
};
