/*
 * Gives effects a default description, a base for those that add to others, and the shared rule
 * for counts.
 */
#pragma once

#include <string>

#include "economy/effects/IEffect.h"

/// Base of all effects.
class BaseEffect : public IEffect {
 public:
  std::string GetLocalizedDescription(int applicationCount) const override;

  BOOST_DESCRIBE_CLASS(BaseEffect, (IEffect), (), (), ())
};

class BaseAdditiveEffect : public BaseEffect, public IAdditiveEffect {
  BOOST_DESCRIBE_CLASS(BaseAdditiveEffect, (BaseEffect), (), (), ())
};

namespace EffectUtil {

// Linear: 0.1 applied 3 times gives 0.3, and a count of 0 gives 0.
inline double GetApplicationValue(double value, int applicationCount) {
  return value * applicationCount;
}

}  // namespace EffectUtil
