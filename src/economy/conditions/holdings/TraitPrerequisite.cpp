/*
 * Passes when name and value are both set and the trait has reached that value.
 */
#include "economy/conditions/holdings/TraitPrerequisite.h"

#include "economy/traits/TraitManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(TraitPrerequisite)

bool TraitPrerequisite::Check() const {
  return IsSet(name, "name") && Require(value != UNSET, "value") &&
         TraitManager::instance().GetTraitValue(name) >= value;
}
