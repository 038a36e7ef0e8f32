#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"
#include "foundation/scene/ComponentUtil.h"

/// Builds and walks the tree for views that make their content at run time. Any object may be missing: that
/// gives null or does nothing and, unless `suppressDebugLog`, a warning.
namespace SceneObjectUtil {

using SceneObjectDelegate = std::function<void(SceneObject&)>;

/// A copy of the template, upright and at position 0. Without a parent it stays at the scene's root.
SceneObject* AddChild(const Ref<SceneObject>& parent, const Ref<const SceneObject>& childTemplate,
                      bool worldPositionStays = false, bool suppressDebugLog = false);
/// The same for the object of a component: `AddChildComponent(list, cellTemplate.get())`.
template <class T>
T* AddChildComponent(const Ref<SceneObject>& parent, const T* childComponent, bool worldPositionStays = false,
                     bool suppressDebugLog = false) {
  if (!childComponent)
    return ComponentUtil::Refuse("Cannot add child component " + NameOf<T>() + "; childComponent is null.",
                                 suppressDebugLog);
  SceneObject* child = AddChild(parent, childComponent->Owner(), worldPositionStays, suppressDebugLog);
  return child ? ComponentUtil::GetComponent<T>(child, suppressDebugLog) : nullptr;
}
void AttachChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& child,
                 bool worldPositionStays = false, bool suppressDebugLog = false);

/// These go from the last child to the first; unless `immediate`, the children last until the frame's end.
void DestroyChildren(const Ref<SceneObject>& go, bool immediate = false, bool suppressDebugLog = false);
void DestroyChildrenIf(SceneObject& go, bool immediate, const std::function<bool(SceneObject&)>& isDoomed);
template <class T>
void DestroyChildrenWithComponent(const Ref<SceneObject>& go, bool immediate = false,
                                  bool suppressDebugLog = false) {
  if (go)
    DestroyChildrenIf(*go, immediate, [](SceneObject& child) { return child.GetComponent<T>() != nullptr; });
  else
    ComponentUtil::Refuse("Cannot destroy children with component " + NameOf<T>() + "; go is null.",
                          suppressDebugLog);
}

/// With `recursive` depth first, each before its own children.
void IterateChildren(const Ref<SceneObject>& go, const SceneObjectDelegate& iterator, bool recursive = false,
                     bool suppressDebugLog = false);
/// By a name, or by a path like "Body/Letter".
SceneObject* FindChild(const Ref<SceneObject>& go, const std::string& childName,
                       bool suppressDebugLog = false);
SceneObject* FindAncestor(const Ref<SceneObject>& go, const std::string& ancestorName,
                          bool suppressDebugLog = false);

/// Both are about the children's own flags, whatever holds above them.
bool HasActiveChildren(const Ref<SceneObject>& go, bool suppressDebugLog = false);
void SetChildrenActive(const Ref<SceneObject>& go, bool activeValue, bool suppressDebugLog = false);

}  // namespace SceneObjectUtil
