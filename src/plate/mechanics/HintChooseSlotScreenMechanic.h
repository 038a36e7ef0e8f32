#pragma once

#include "plate/mechanics/BaseHintScreenMechanic.h"

/// Reveals the letter that the player picks. It is refused where there is nothing to choose from.
class HintChooseSlotScreenMechanic : public BaseHintScreenMechanic {
 public:
  bool IsInstant() const override { return false; }

  BOOST_DESCRIBE_CLASS(HintChooseSlotScreenMechanic, (BaseHintScreenMechanic), (), (), ())

 protected:
  bool CanUseCrossHint(const ICrossHintTarget& grid) const override;
  bool TryUseCrossHint(ICrossHintTarget& grid) override;
  bool CanUseBlitzHint(ILevelScreen& levelScreen, const IBlitzHintTarget& words) const override;
  bool TryUseBlitzHint(ILevelScreen& levelScreen, IBlitzHintTarget& words) override;
};
