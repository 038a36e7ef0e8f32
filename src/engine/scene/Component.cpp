/*
 * Switches a component on and off, runs its routines and takes it down. DestroyNow tells the hooks
 * first, then calls End, which stops the routines, marks the component dead and hands it to the
 * World, and at last drops it from its owner's list.
 */
#include "engine/scene/Component.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/layout/Layout.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

REGISTER_TYPE(Component)

Placement& Component::Place() const {
  return m_owner->placement;
}

bool Component::IsActive() const {
  return IsAlive() && m_owner->IsActive();
}

std::string Component::Path() const {
  return m_owner->Path();
}

void Component::SetEnabled(bool enabled) {
  if (m_enabled == enabled) return;
  m_enabled = enabled;
  Layout::MarkStale(*m_owner);
}

void Component::HoldRoutine(std::shared_ptr<detail::Run> run) const {
  // Ended ones are let go of now and then, so that starting and ending many costs no search.
  if (m_routines.size() == m_routines.capacity())
    std::erase_if(m_routines,
                  [](const auto& held) { return held->finished || (held->stopped && !held->executing); });
  m_routines.push_back(std::move(run));
}

void Component::StopRoutines() const {
  // The list is emptied before the loop, because stopping a routine destroys its locals, whose
  // destructors may reach m_routines again.
  for (const auto& run : std::exchange(m_routines, {}))
    if (!run->finished && !run->stopped) run->Stop();
}

RoutineHandle Component::Call(const Method& method, const void* argument) {
  Routine routine;
  method.Call(dynamic_cast<void*>(this), argument,
              *method.resultType == typeid(Routine) ? &routine : nullptr);
  // After a method with another result type `routine` is still empty, and the handle returned
  // counts as finished.
  return StartRoutine(std::move(routine));
}

void Component::Destroy() {
  if (IsAlive()) World::DestroyLater(shared_from_this());
}

void Component::DestroyNow() {
  if (!IsAlive()) return;
  // Keeps this component alive through the hooks and past the erase at the end.
  const auto self = shared_from_this();
  StopRoutines();
  // The flag is cleared before the hook runs, so a nested DestroyNow does not tell it twice.
  if (std::exchange(m_toldActive, false)) Guarded([&] { OnDeactivated(); }, this);
  if (!m_owner->m_prototype && !std::exchange(m_toldDestroyed, true)) Guarded([&] { OnDestroyed(); }, this);
  End();
  std::erase(m_owner->m_components, self);
}

void Component::Create() {
  if (IsAlive()) Guarded([&] { OnCreate(); }, this);
  m_created = true;
}

void Component::End() {
  if (!IsAlive()) return;
  m_formerOwner = m_owner->shared_from_this();
  StopRoutines();
  Die();
  World::Bury(shared_from_this());
}
