/*
 * Reads and writes the compared counter through SessionManager.
 */
#include "economy/conditions/counters/SessionCounterPrerequisite.h"

#include "engine/core/Describe.h"
#include "save/session/SessionManager.h"

REGISTER_TYPE(SessionCounterPrerequisite)

std::optional<int> SessionCounterPrerequisite::GetCurrentValue() const {
  return SessionManager::instance().GetSessionCounter(key);
}

bool SessionCounterPrerequisite::SetCurrentValue(int newValue) {
  SessionManager::instance().SetSessionCounter(key, newValue);
  // The setter's result isn't used, so reaching this point counts as rewritten.
  return true;
}
