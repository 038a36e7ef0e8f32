#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

/// The components of one object, for code that can't be sure that either is there. What is missing gives null
/// and, unless `suppressDebugLog`, a warning.
namespace ComponentUtil {

/// Logs the warning unless it is suppressed, and gives null: `return Refuse("Cannot …", suppressDebugLog);`
std::nullptr_t Refuse(const std::string& warning, bool suppressDebugLog, const Object* context = nullptr);
void Destroy(Component& component, bool immediate);

template <class T>
T* GetComponent(const Ref<const SceneObject>& go, bool suppressDebugLog = false) {
  if (!go) return Refuse("Cannot get component " + NameOf<T>() + "; go is null", suppressDebugLog);
  if (T* component = go->GetComponent<T>()) return component;
  return Refuse(go->name + " does not have a " + NameOf<T>() + " component.", suppressDebugLog, go.get());
}

/// From its parent up.
template <class T>
T* GetComponentInAncestors(const Ref<const SceneObject>& go, bool suppressDebugLog = false) {
  if (!go)
    return Refuse("Cannot get component " + NameOf<T>() + " in ancestors; go is null.", suppressDebugLog);
  if (T* component = go->GetComponentInAncestors<T>()) return component;
  return Refuse("Could not get component " + NameOf<T>() + " in ancestors of " + go->name + '.',
                suppressDebugLog);
}

Component* GetOrCreateComponent(const Ref<SceneObject>& go, const Type* componentType,
                                bool suppressDebugLog = false);
template <class T>
T* GetOrCreateComponent(const Ref<SceneObject>& go, bool suppressDebugLog = false) {
  return static_cast<T*>(GetOrCreateComponent(go, &TypeOf<T>(), suppressDebugLog));
}

template <class T>
void DestroyComponent(const Ref<SceneObject>& go, bool immediate = false, bool suppressDebugLog = false) {
  if (T* component = GetComponent<T>(go, suppressDebugLog)) Destroy(*component, immediate);
}

/// Those of the object itself too, and of inactive ones.
template <class T>
void DestroyComponentsInChildren(const Ref<SceneObject>& go, bool immediate = false,
                                 bool suppressDebugLog = false) {
  if (!go) {
    Refuse("Cannot destroy components " + NameOf<T>() + " in children; go is null", suppressDebugLog);
    return;
  }
  const std::vector<T*> found = go->GetComponentsInChildren<T>(true);
  // The end of one may take others along.
  for (const Ref<T>& component : std::vector<Ref<T>>(found.begin(), found.end()))
    if (component) Destroy(*component, immediate);
}

}  // namespace ComponentUtil
