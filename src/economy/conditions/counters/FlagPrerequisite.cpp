/*
 * Compares a save flag with the configured value, and forces the condition by writing that value
 * or its opposite.
 */
#include "economy/conditions/counters/FlagPrerequisite.h"

#include "engine/core/Describe.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(FlagPrerequisite)

bool FlagPrerequisite::Holds() const {
  return UserManager::instance().GetFlag(key) == value;
}

bool FlagPrerequisite::Force(bool passes) {
  return UserManager::instance().SetFlag(key, passes ? value : !value);
}
