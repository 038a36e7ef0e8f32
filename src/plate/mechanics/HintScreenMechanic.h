/*
 * Declares the single-letter hint, which overrides the grid and target-word pairs and inherits the
 * default pair, so it has a working path for each kind of screen.
 */
#pragma once

#include "plate/mechanics/BaseHintScreenMechanic.h"

/// Reveals one letter of one word.
class HintScreenMechanic : public BaseHintScreenMechanic {
 public:
  BOOST_DESCRIBE_CLASS(HintScreenMechanic, (BaseHintScreenMechanic), (), (), ())

 protected:
  bool CanUseCrossHint(const ICrossHintTarget& grid) const override;
  bool TryUseCrossHint(ICrossHintTarget& grid) override;
  bool CanUseBlitzHint(ILevelScreen& levelScreen, const IBlitzHintTarget& words) const override;
  bool TryUseBlitzHint(ILevelScreen& levelScreen, IBlitzHintTarget& words) override;
};
