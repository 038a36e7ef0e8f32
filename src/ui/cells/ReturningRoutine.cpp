/*
 * Keeps the maker of a routine and starts a fresh one at each activation until one has run to its
 * end.
 */
#include "ui/cells/ReturningRoutine.h"

#include "engine/core/Describe.h"
#include "foundation/util/ScopeExit.h"

REGISTER_TYPE(ReturningRoutine)

void ReturningRoutine::Start(std::function<Routine()> makeRoutine) {
  m_makeRoutine = std::move(makeRoutine);
  if (IsActive()) OnActivated();
}

void ReturningRoutine::GiveUpReturning() {
  if (!m_isRunning) m_makeRoutine = nullptr;
}

void ReturningRoutine::OnActivated() {
  if (m_makeRoutine) StartRoutine(Run());
}

Routine ReturningRoutine::Run() {
  m_isRunning = true;
  // Also runs when the routine is cut off, which lets GiveUpReturning tell that case from a
  // routine still at work.
  const ScopeExit ended([this] { m_isRunning = false; });
  co_await m_makeRoutine();
  m_makeRoutine = nullptr;
}
