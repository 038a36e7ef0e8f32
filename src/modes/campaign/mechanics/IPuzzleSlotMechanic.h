#pragma once

#include <memory>
#include <string>

#include "economy/effects/IApplicator.h"
#include "modes/campaign/mechanics/PuzzleSlotEvaluationUtil.h"
#include "plate/mechanics/INamedMechanic.h"

class ILevelScreen;
class IPuzzleSlot;
class IPuzzleSlotMechanicApplicator;
class SceneObject;
class Sprite;

/// What an item does to a mechanic that has no armor left.
enum class PuzzleSlotItemTriggerType {
  None,     ///< it is no target
  Remove,   ///< it goes without its effect
  Trigger,  ///< it takes effect
};

/// What a slot may hold: a goal, a balloon, a stone. One object serves all slots that name it, and never
/// changes; what does is in each slot's applicator.
class IPuzzleSlotMechanic : public INamedMechanic, public std::enable_shared_from_this<IPuzzleSlotMechanic> {
 public:
  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  virtual SceneObject* LoadAsset() const = 0;  ///< what it looks like in a slot, from the pool
  virtual std::string GetLevelEditorInfo() const = 0;

  virtual int GetArmor() const = 0;    ///< hits that it takes before one sets it off
  virtual int GetCounter() const = 0;  ///< words after which it leaves an active row; 0 for never
  virtual std::shared_ptr<IPuzzleSlotMechanicApplicator> GetApplicator(IPuzzleSlot& slot) = 0;  ///< a new one

  virtual PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const = 0;
  virtual PuzzleSlotItemTriggerType GetPuzzleSlotItemTriggerType() const = 0;
  virtual bool IsBlockable() const = 0;  ///< words have to end before it
  virtual bool IsSkippable() const = 0;  ///< its row may drop while it is there
  virtual bool IsAllowedInRepeatedRows() const = 0;
  virtual bool IsAllowedInSlot(int slotIndex) const = 0;
  virtual bool ShouldTriggerEffectOnLevelWon() const = 0;

  /// What it adds to the points of a word that covers it.
  virtual int CalculateScoreDelta(const IPuzzleSlotMechanicApplicator& applicator) const = 0;
  /// All that it gives, takes and counts. Its slot is left empty, or with what follows it.
  virtual void TriggerEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) = 0;

  BOOST_DESCRIBE_CLASS(IPuzzleSlotMechanic, (INamedMechanic), (), (), ())
};

/// A mechanic in one slot, which owns it. Whoever has it act holds on to it: it may leave its slot. What
/// happens is done at once, and the slot shows it later.
class IPuzzleSlotMechanicApplicator : public IApplicator {
 public:
  virtual IPuzzleSlotMechanic& mechanic() const = 0;
  virtual IPuzzleSlot& slot() const = 0;

  // What is left of each.
  virtual int armor() const = 0;
  virtual int counter() const = 0;
  virtual int GetMechanicValue() const = 0;

  std::shared_ptr<Sprite> GetIcon() const { return mechanic().GetIcon(); }
  SceneObject* LoadAsset() const { return mechanic().LoadAsset(); }
  bool IsBlockable() const { return mechanic().IsBlockable(); }
  bool IsSkippable() const { return mechanic().IsSkippable(); }

  /// Whether such a word hits it, be it only its armor.
  virtual bool CanTriggerEffectOnWordSpelledCurrent(int spelledWordLength) const = 0;
  virtual void OnWordSpelledCurrent(ILevelScreen& screen) = 0;  ///< into its row
  virtual void OnWordSpelledActive(ILevelScreen& screen) = 0;   ///< while its row is active
  virtual void OnLevelWon(ILevelScreen& screen) = 0;
  virtual void OnItemTrigger(ILevelScreen& screen) = 0;
};
