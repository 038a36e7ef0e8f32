#pragma once

#include <utility>

#include "engine/scene/Routine.h"

/// A part of a login, a load or a save. It is written like any routine, but can only be awaited through
/// SessionManager::Complete, which ends the session when the part breaks off with an exception: going on
/// might put a new save in the place of the player's.
class [[nodiscard]] SessionPart {
 public:
  using promise_type = Routine::promise_type;

  SessionPart(Routine routine) : m_routine(std::move(routine)) {}

 private:
  friend class SessionManager;

  Routine m_routine;
};
