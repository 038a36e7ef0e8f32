#pragma once

#include "plate/mechanics/BaseScreenMechanic.h"

/// What an item does, and what the item bar has to know about it.
class BaseItemScreenMechanic : public BaseScreenMechanic {
 public:
  /// An item that is not instant first waits for the player to pick a target.
  virtual bool IsInstant() const { return false; }
  virtual bool ShouldDarkenScreen() const { return true; }  ///< while it waits
  /// Whether the puzzle board resolves its rows again even when the item acted outside the current row.
  virtual bool TryResolveRowsAfterUse() const { return true; }
  virtual bool CanTrigger(ILevelScreen& levelScreen) const { return true; }

  BOOST_DESCRIBE_CLASS(BaseItemScreenMechanic, (BaseScreenMechanic), (), (), ())

 protected:
  BaseItemScreenMechanic() = default;
};
