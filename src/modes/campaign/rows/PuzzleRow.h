#pragma once

#include <vector>

#include "engine/core/Ref.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"

/// What a line of slots allows a word, and what it does with one.
class PuzzleRow {
 public:
  using Slots = std::vector<Ref<IPuzzleSlot>>;

  virtual ~PuzzleRow() = default;
  virtual Slots GetSlots() const = 0;  ///< from the left

  int GetMaxSpellLength() const;  ///< up to the first slot that blocks
  int GetBestSpellLength() const { return GetMaxSpellLength(); }
  bool CanDrop() const;

  /// What the slots before that one add to a word's points. Armor takes nothing away from it.
  int AccumulateScoreToSlot(int slotIndex) const;

  bool CanTriggerAnyMechanic(int length) const { return !GetMechanicsHitBy(length).empty(); }
  template <class T>
  bool CanTriggerMechanic(int length) const {
    for (const IPuzzleSlotMechanic* mechanic : GetMechanicsHitBy(length))
      if (dynamic_cast<const T*>(mechanic)) return true;
    return false;
  }

 private:
  /// One for each slot; null for a plain one.
  std::vector<const IPuzzleSlotMechanicApplicator*> GetApplicators() const;
  std::vector<const IPuzzleSlotMechanic*> GetMechanicsHitBy(int length) const;
};

/// Brings one row after the other.
class IPuzzleConveyor {
 public:
  virtual ~IPuzzleConveyor() = default;
  virtual const PuzzleRow* currentRow() const = 0;  ///< that words are spelled into; null without rows
};
