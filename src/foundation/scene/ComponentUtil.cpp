/*
 * Finds, adds and destroys components where the object or the type may be null. Refuse is the
 * shared way out for the templates in the header and for GetOrCreateComponent.
 */
#include "foundation/scene/ComponentUtil.h"

#include "engine/core/Log.h"

namespace ComponentUtil {

// The return type converts to any pointer, so getters of every component type can return this call
// directly.
std::nullptr_t Refuse(const std::string& warning, bool suppressDebugLog, const Object* context) {
  if (!suppressDebugLog) Log::Warning(warning, context);
  return nullptr;
}

void Destroy(Component& component, bool immediate) {
  immediate ? component.DestroyNow() : component.Destroy();
}

Component* GetOrCreateComponent(const Ref<SceneObject>& go, const Type* componentType,
                                bool suppressDebugLog) {
  // Checked before the object, because the next warning reads the type's name.
  if (!componentType)
    return Refuse("Cannot get or create component; componentType is null", suppressDebugLog);
  if (!go)
    return Refuse("Cannot get or create component " + componentType->name + "; go is null", suppressDebugLog);

  for (const auto& component : go->Components())
    if (component->GetType().Is(*componentType)) return component.get();
  return &go->AddComponent(*componentType);
}

}  // namespace ComponentUtil
