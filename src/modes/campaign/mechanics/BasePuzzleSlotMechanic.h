#pragma once

#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"

/// A slot mechanic that any word covering it sets off, that may stand anywhere and is in nobody's way. Each
/// kind says what it does otherwise, and what its effect is.
class BasePuzzleSlotMechanic : public IPuzzleSlotMechanic {
 public:
  std::string name;
  int armor = 0;
  int counter = 0;

  std::string GetName() const final { return name; }
  std::shared_ptr<Sprite> GetIcon() const override { return LoadIcon(); }
  SceneObject* LoadAsset() const final;
  std::string GetLevelEditorInfo() const override;

  int GetArmor() const final { return armor; }
  int GetCounter() const final { return counter; }
  std::shared_ptr<IPuzzleSlotMechanicApplicator> GetApplicator(IPuzzleSlot& slot) override;

  PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const override {
    return PuzzleSlotEvaluationType::Within;
  }
  PuzzleSlotItemTriggerType GetPuzzleSlotItemTriggerType() const override {
    return PuzzleSlotItemTriggerType::Trigger;
  }
  bool IsBlockable() const override { return false; }
  bool IsSkippable() const override { return true; }
  bool IsAllowedInRepeatedRows() const override { return true; }
  bool IsAllowedInSlot(int) const override { return true; }
  bool ShouldTriggerEffectOnLevelWon() const override { return false; }

  int CalculateScoreDelta(const IPuzzleSlotMechanicApplicator&) const override { return 0; }
  void TriggerEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) override;

  BOOST_DESCRIBE_CLASS(BasePuzzleSlotMechanic, (IPuzzleSlotMechanic), (name, armor, counter), (), ())

 protected:
  /// Before it leaves its slot.
  virtual void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const = 0;
  virtual bool HasTriggerSound() const { return false; }  ///< one for its class
};
