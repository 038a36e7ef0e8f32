#pragma once

#include "plate/mechanics/BaseHintScreenMechanic.h"

/// Reveals one letter of every word. It is refused where the single hint would do the same.
class HintAllWordsScreenMechanic : public BaseHintScreenMechanic {
 public:
  BOOST_DESCRIBE_CLASS(HintAllWordsScreenMechanic, (BaseHintScreenMechanic), (), (), ())

 protected:
  bool CanUseCrossHint(const ICrossHintTarget& grid) const override;
  bool TryUseCrossHint(ICrossHintTarget& grid) override;
  bool CanUseBlitzHint(ILevelScreen& levelScreen, const IBlitzHintTarget& words) const override;
  bool TryUseBlitzHint(ILevelScreen& levelScreen, IBlitzHintTarget& words) override;
};
