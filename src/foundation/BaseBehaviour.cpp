/*
 * Switches objects and components on or off through references that may be empty. The overloads
 * that take a reference pass it through Present, which turns an empty one into an optional warning
 * and a skipped call.
 */
#include "foundation/BaseBehaviour.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(BaseBehaviour)

std::string BaseBehaviour::GetLocalizationPrefix() const {
  return ClassName(*this) + '_';
}

void BaseBehaviour::SetActive(bool value) {
  Owner().SetActive(value);
}

/// The part itself; null, with a warning that says what could not be done, when it is missing.
template <class T>
static T* Present(const BaseBehaviour& self, const Ref<T>& part, const char* action, const char* name,
                  bool quiet) {
  // `quiet` drops only the warning: the result is still null, so callers have to test it.
  if (!part && !quiet) Log::Warning(std::string("Cannot set ") + action + "; " + name + " is null.", &self);
  return part.get();
}

void BaseBehaviour::SetActive(const Ref<Component>& component, bool value, bool suppressDebugLog) const {
  // The switch acts on the object that owns the component, whereas SetEnabled touches the
  // component alone.
  if (auto* present = Present(*this, component, "active", "component", suppressDebugLog))
    present->Owner().SetActive(value);
}

void BaseBehaviour::SetActive(const Ref<SceneObject>& object, bool value, bool suppressDebugLog) const {
  if (auto* present = Present(*this, object, "active", "object", suppressDebugLog)) present->SetActive(value);
}

void BaseBehaviour::SetEnabled(const Ref<Component>& behaviour, bool enabled, bool suppressDebugLog) const {
  if (auto* present = Present(*this, behaviour, "enabled", "behaviour", suppressDebugLog))
    present->SetEnabled(enabled);
}
