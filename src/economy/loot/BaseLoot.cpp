/*
 * Gives derived loot a shared check for its fields, with a warning that names the loot's class and
 * the field.
 */
#include "economy/loot/BaseLoot.h"

#include <fmt/format.h>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(ILoot)
REGISTER_TYPE(BaseLoot)

bool BaseLoot::Require(bool isSet, const char* field) const {
  if (!isSet)
    Log::Warning(fmt::format("Cannot get reward for {}; \"{}\" field is not set.", ClassName(*this), field));
  return isSet;
}
