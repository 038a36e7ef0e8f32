#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Placement.h"

/// A thing on the screen: a name, a rectangle, ordered children and components.
/// Its parent owns it, the scene owns the roots. Whoever else refers to one keeps a Ref.
class SceneObject final : public Object, public std::enable_shared_from_this<SceneObject> {
 public:
  /// An empty object below `parent`, or at the scene's root.
  static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
  /// A copy of an object with all below it, whose references lead to its own parts and whose hooks have run.
  /// It has the original's name and local placement.
  static SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr);
  /// The same at the scene's root; `place` puts it where its hooks are to find it.
  static SceneObject& CopyPlaced(const SceneObject& original, const std::function<void(SceneObject&)>& place);

  std::string name;
  Placement placement{*this};

  // --- activity
  bool IsActiveSelf() const { return m_activeSelf; }  ///< its own flag
  bool IsActive() const { return m_active; }          ///< it and all above it
  void SetActive(bool active);

  // --- the tree
  SceneObject* Parent() const;  ///< null at the scene's root
  const std::vector<std::shared_ptr<SceneObject>>& Children() const { return m_children; }
  int ChildCount() const { return int(m_children.size()); }
  SceneObject& Child(int index) const { return *m_children.at(index); }
  /// Keeps the local placement, or the place in the world.
  void SetParent(SceneObject* parent, bool keepWorldPlacement = false);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);                    ///< clamped to the places there are
  bool IsChildOf(const SceneObject& ancestor) const;  ///< also of itself
  /// A child by its name, or one further below by a path like "Body/Letter".
  SceneObject* Find(std::string_view path) const;
  std::string Path() const override;

  // --- components; T is a class, a base of it, or an interface
  template <class T>
  T& AddComponent() {
    return static_cast<T&>(AddComponent(TypeOf<T>()));
  }
  Component& AddComponent(const Type& type);
  const std::vector<std::shared_ptr<Component>>& Components() const { return m_components; }
  template <class T>
  T* GetComponent() const;
  template <class T>
  std::vector<T*> GetComponents() const;
  /// Depth first, parents before children, beginning with this object.
  template <class T>
  T* GetComponentInChildren(bool includeInactive = false) const;
  template <class T>
  std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const;
  /// From the parent up.
  template <class T>
  T* GetComponentInAncestors() const;

  /// At the end of the frame; until then it works and is still a child, but no longer counts for layout.
  void Destroy();
  void DestroyNow();
  bool IsBeingDestroyed() const { return m_beingDestroyed; }

  // --- for the engine
  /// An object that no scene holds and whose hooks never run: the original of copies.
  static std::shared_ptr<SceneObject> CreatePrototype(std::string name);
  std::shared_ptr<SceneObject> CopyPrototype() const;  ///< the same, copied, references included
  void AdoptPrototype(std::shared_ptr<SceneObject> child);

  explicit SceneObject(std::string name) : name(std::move(name)) {}

 private:
  friend class Component;
  friend class World;
  friend class Placement;
  friend class Layout;
  std::shared_ptr<SceneObject> CloneTree(bool prototype) const;
  std::shared_ptr<SceneObject> CloneLinked(bool prototype) const;
  void RelinkTree();
  void ForgetCopies() const;
  void LeaveParent();
  void Attach(SceneObject& parent);
  void SetActiveInTree(bool active);
  void RefreshActivity();
  void TellCreated();
  void TellActivity();
  void TellDestroyed();
  void DieWithAllBelow();

  SceneObject* m_parent = nullptr;  // the scene's own root for those whose Parent() is null
  std::vector<std::shared_ptr<SceneObject>> m_children;
  std::vector<std::shared_ptr<Component>> m_components;
  bool m_activeSelf = true, m_active = false;
  bool m_beingDestroyed = false, m_prototype = false, m_kept = false;
  bool m_layoutStale = false;       // its size, activity or place has changed since the last layout,
  bool m_layoutStaleBelow = false;  // or that of something below it
};

template <class T>
T* SceneObject::GetComponent() const {
  for (const auto& component : m_components)
    if (T* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponents() const {
  std::vector<T*> found;
  for (const auto& component : m_components)
    if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
  return found;
}

template <class T>
T* SceneObject::GetComponentInChildren(bool includeInactive) const {
  if (!includeInactive && !m_active) return nullptr;
  if (T* found = GetComponent<T>()) return found;
  for (const auto& child : m_children)
    if (T* found = child->GetComponentInChildren<T>(includeInactive)) return found;
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(bool includeInactive) const {
  if (!includeInactive && !m_active) return {};
  std::vector<T*> found = GetComponents<T>();
  for (const auto& child : m_children)
    for (T* match : child->GetComponentsInChildren<T>(includeInactive)) found.push_back(match);
  return found;
}

template <class T>
T* SceneObject::GetComponentInAncestors() const {
  for (SceneObject* ancestor = Parent(); ancestor; ancestor = ancestor->Parent())
    if (T* found = ancestor->GetComponent<T>()) return found;
  return nullptr;
}

template <class T>
T* Component::GetComponent() const {
  return Owner().GetComponent<T>();
}
template <class T>
T* Component::GetComponentInChildren(bool includeInactive) const {
  return Owner().GetComponentInChildren<T>(includeInactive);
}
template <class T>
T* Component::GetComponentInAncestors() const {
  return Owner().GetComponentInAncestors<T>();
}
