#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"
#include "modes/campaign/mechanics/BasePuzzleSlotMechanicApplicator.h"

/// A crate. Spelling over it opens it, and what was inside takes its slot.
class ContainerPuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  std::string lootTableName;

  std::shared_ptr<IPuzzleSlotMechanicApplicator> GetApplicator(IPuzzleSlot& slot) override;
  void TriggerEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) override;
  std::shared_ptr<IPuzzleSlotMechanic> RollForContainedMechanic() const;  ///< none for an empty one

  BOOST_DESCRIBE_CLASS(ContainerPuzzleSlotMechanic, (BasePuzzleSlotMechanic), (lootTableName), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
  bool HasTriggerSound() const override { return true; }
};

/// Packs the crate when it is put into its slot.
class ContainerPuzzleSlotMechanicApplicator : public BasePuzzleSlotMechanicApplicator {
 public:
  ContainerPuzzleSlotMechanicApplicator(ContainerPuzzleSlotMechanic& crate, IPuzzleSlot& slot)
      : BasePuzzleSlotMechanicApplicator(crate, slot), m_crate(crate) {}

  const std::shared_ptr<IPuzzleSlotMechanic>& containedMechanic() const { return m_containedMechanic; }

 protected:
  void ApplyInternal() override;
  void RemoveInternal() override { m_containedMechanic = nullptr; }

 private:
  const ContainerPuzzleSlotMechanic& m_crate;
  std::shared_ptr<IPuzzleSlotMechanic> m_containedMechanic;
};
