#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Whether an item or an ability of the player's has an effect of exactly this class in force.
class HasAppliedEffectPrerequisite : public BasePrerequisite {
 public:
  std::string effectType;  ///< the class's name
  bool applied = true;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(HasAppliedEffectPrerequisite, (BasePrerequisite), (effectType, applied), (), ())

 private:
  mutable const Type* m_effectType = nullptr;
};
