#pragma once

#include <memory>
#include <string>

#include "plate/mechanics/BaseScreenMechanic.h"

/// Draws a word mechanic from a loot table and puts it on one target word of a new plate. It then takes
/// itself off the screen: each application places one at most.
class ApplyLootBlitzWordMechanicScreenMechanic : public BaseScreenMechanic {
 public:
  std::string lootTableName;

  bool ShouldTriggerEffectOnPlateRerolled(const IScreenMechanicApplicator&) const override { return true; }
  bool ShouldTriggerEffectOnLevelStart(const IScreenMechanicApplicator&) const override { return true; }
  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;

  /// One of the blitz word family; none when the table gives nothing of use.
  std::shared_ptr<INamedMechanic> RollForMechanic() const;

  BOOST_DESCRIBE_CLASS(ApplyLootBlitzWordMechanicScreenMechanic, (BaseScreenMechanic), (lootTableName), (),
                       ())
};
