/*
 * Builds, walks and tears down the tree below a scene object. The functions that take a `Ref`
 * first pass it through `IsMissing`, so a null ends the call with a null, a false or nothing done.
 * Loops that may run foreign code go over a snapshot of the children from `ChildrenAsOfNow` and
 * test each entry again when its turn comes. `AddChild` ends in `AttachChild`, `DestroyChildren`
 * in `DestroyChildrenIf`, and `SetChildrenActive` in `IterateChildren`, so the care for changing
 * lists sits in two loops.
 */
#include "foundation/scene/SceneObjectUtil.h"

#include <fmt/core.h>

#include <algorithm>

namespace SceneObjectUtil {

using ComponentUtil::Refuse;

// True means that the caller must return at once; the warning has then been dealt with.
static bool IsMissing(const Ref<const SceneObject>& object, const char* action, const char* name,
                      bool suppressDebugLog) {
  if (!object) Refuse(fmt::format("Cannot {}; {} is null.", action, name), suppressDebugLog);
  return !object;
}

/// For loops whose steps run hooks, which may add, move or destroy children.
static std::vector<Ref<SceneObject>> ChildrenAsOfNow(const SceneObject& go) {
  return {go.Children().begin(), go.Children().end()};
}

// Only a missing template gives null. A missing parent is left to `AttachChild`, which warns and
// returns, and the copy is still handed back.
SceneObject* AddChild(const Ref<SceneObject>& parent, const Ref<const SceneObject>& childTemplate,
                      bool worldPositionStays, bool suppressDebugLog) {
  if (IsMissing(childTemplate, "add child", "childTemplate", suppressDebugLog)) return nullptr;

  SceneObject& child = SceneObject::CopyPlaced(*childTemplate, [&](SceneObject& copy) {
    copy.placement.SetRotation(0);
    // The position cleared is the one that attaching keeps: the world position if that is to stay,
    // otherwise the one relative to the anchor.
    if (worldPositionStays)
      copy.placement.SetPosition({});
    else if (!copy.placement.IsStretched())  // whose position is made of its margins
      copy.placement.SetAnchoredPosition({});
  });
  AttachChild(parent, child, worldPositionStays, suppressDebugLog);
  return &child;
}

void AttachChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& child, bool worldPositionStays,
                 bool suppressDebugLog) {
  if (IsMissing(parent, "attach child", "parent", suppressDebugLog)) return;
  if (IsMissing(child, "attach child", "child", suppressDebugLog)) return;
  child->SetParent(parent.get(), worldPositionStays);
}

// The null test must come first, since `DestroyChildrenIf` takes a reference.
void DestroyChildren(const Ref<SceneObject>& go, bool immediate, bool suppressDebugLog) {
  if (IsMissing(go, "destroy children", "go", suppressDebugLog)) return;
  DestroyChildrenIf(*go, immediate, [](SceneObject&) { return true; });
}

void DestroyChildrenIf(SceneObject& go, bool immediate, const std::function<bool(SceneObject&)>& isDoomed) {
  const auto children = ChildrenAsOfNow(go);
  for (auto it = children.rbegin(); it != children.rend(); ++it) {
    SceneObject* child = it->get();
    // Destroying one child can affect those still to come. If the end of C moves A to another
    // parent, A is spared; an entry that has become null never reaches `isDoomed`.
    if (!child || child->Parent() != &go || !isDoomed(*child)) continue;
    immediate ? child->DestroyNow() : child->Destroy();
  }
}

void IterateChildren(const Ref<SceneObject>& go, const SceneObjectDelegate& iterator, bool recursive,
                     bool suppressDebugLog) {
  if (IsMissing(go, "iterate children", "go", suppressDebugLog)) return;
  for (const auto& child : ChildrenAsOfNow(*go)) {
    if (!child) continue;
    iterator(*child);
    // The child's own snapshot is taken after `iterator` has run on it, so children added to it
    // there are visited too, while those added to `go` are not.
    if (recursive) IterateChildren(child, iterator, true);
  }
}

SceneObject* FindChild(const Ref<SceneObject>& go, const std::string& childName, bool suppressDebugLog) {
  if (IsMissing(go, "find child", "go", suppressDebugLog)) return nullptr;
  if (SceneObject* child = go->Find(childName)) return child;
  return Refuse("Could not find child " + childName + " of " + go->name, suppressDebugLog, go.get());
}

SceneObject* FindAncestor(const Ref<SceneObject>& go, const std::string& ancestorName,
                          bool suppressDebugLog) {
  if (IsMissing(go, "find ancestor", "go", suppressDebugLog)) return nullptr;
  // The search begins at the parent, so `go` itself never matches, and the nearest wins: from
  // Button in Panel/Panel/Button, "Panel" gives the inner one.
  for (SceneObject* ancestor = go->Parent(); ancestor; ancestor = ancestor->Parent())
    if (ancestor->name == ancestorName) return ancestor;
  return Refuse("Could not find ancestor " + ancestorName + " of " + go->name + '.', suppressDebugLog,
                go.get());
}

bool HasActiveChildren(const Ref<SceneObject>& go, bool suppressDebugLog) {
  if (IsMissing(go, "check has active children", "go", suppressDebugLog)) return false;
  // Without children this is false.
  return std::any_of(go->Children().begin(), go->Children().end(),
                     [](const auto& child) { return child->IsActiveSelf(); });
}

void SetChildrenActive(const Ref<SceneObject>& go, bool activeValue, bool suppressDebugLog) {
  if (IsMissing(go, "set children active", "go", suppressDebugLog)) return;
  IterateChildren(go, [&](SceneObject& child) { child.SetActive(activeValue); });
}

}  // namespace SceneObjectUtil
