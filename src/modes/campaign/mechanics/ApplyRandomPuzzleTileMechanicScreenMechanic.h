#pragma once

#include "plate/mechanics/BaseScreenMechanic.h"

class IPuzzleTileMechanic;
class PlateTile;

/// Puts a tile mechanic on some tiles of the next plate, and leaves the screen.
class ApplyRandomPuzzleTileMechanicScreenMechanic : public BaseScreenMechanic {
 public:
  std::string mechanicName;
  int count = 0;

  bool ShouldTriggerEffectOnPlateRerolled(const IScreenMechanicApplicator&) const override { return true; }
  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;

  BOOST_DESCRIBE_CLASS(ApplyRandomPuzzleTileMechanicScreenMechanic, (BaseScreenMechanic),
                       (mechanicName, count), (), ())

 private:
  void MarkFreeTiles(std::vector<Ref<PlateTile>> tiles,
                     const std::shared_ptr<IPuzzleTileMechanic>& mechanic) const;
};
