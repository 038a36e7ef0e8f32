/*
 * An item mechanic that needs no target: the item bar starts it right on the tap, and the screen
 * stays undarkened.
 */
#pragma once

#include "plate/mechanics/BaseItemScreenMechanic.h"

/// The item that deals a new plate.
class RerollPlateScreenMechanic : public BaseItemScreenMechanic {
 public:
  bool IsInstant() const override { return true; }
  bool ShouldDarkenScreen() const override { return false; }
  bool TryResolveRowsAfterUse() const override { return false; }
  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;

  BOOST_DESCRIBE_CLASS(RerollPlateScreenMechanic, (BaseItemScreenMechanic), (), (), ())
};
