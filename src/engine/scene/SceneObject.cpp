/*
 * Keeps the tree in which each parent owns its children and carries it through copying, moving,
 * switching on and off, and ending. A copy is cloned whole, then its references are redirected by
 * records left on the originals, then those records are wiped. Activity flags are settled for a
 * whole subtree before any component is told, so hooks find flags that agree. Since hooks may
 * change the tree, the walks that call them go over copies of the lists.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/layout/Layout.h"
#include "engine/scene/World.h"

// --- making

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
  // The local pointer ends with this function; the returned reference stays good because Attach
  // stores another owner in the parent's list. The prototype flag goes first since Attach works
  // out activity from it.
  const auto object = std::make_shared<SceneObject>(std::move(name));
  object->m_prototype = parent && parent->m_prototype;
  object->Attach(parent ? *parent : World::Root());
  return *object;
}

SceneObject& SceneObject::Copy(const SceneObject& original, SceneObject* parent) {
  const auto copy = original.CloneLinked(false);
  copy->Attach(parent ? *parent : World::Root());
  copy->TellCreated();
  return *copy;
}

SceneObject& SceneObject::CopyPlaced(const SceneObject& original,
                                     const std::function<void(SceneObject&)>& place) {
  const auto copy = original.CloneLinked(false);
  copy->Attach(World::Root());
  place(*copy);
  copy->TellCreated();
  return *copy;
}

std::shared_ptr<SceneObject> SceneObject::CreatePrototype(std::string name) {
  auto object = std::make_shared<SceneObject>(std::move(name));
  object->m_prototype = true;
  return object;
}

std::shared_ptr<SceneObject> SceneObject::CopyPrototype() const {
  return CloneLinked(true);
}

void SceneObject::AdoptPrototype(std::shared_ptr<SceneObject> child) {
  child->m_parent = this;
  child->placement.MarkStale();
  m_children.push_back(std::move(child));
}

// Relinking waits for the whole tree, since a component may refer to a sibling that is cloned
// later. The records must go afterwards: they are bare pointers, which would outlive this copy or
// mix with the next one.
std::shared_ptr<SceneObject> SceneObject::CloneLinked(bool prototype) const {
  auto copy = CloneTree(prototype);
  copy->RelinkTree();
  ForgetCopies();
  return copy;
}

std::shared_ptr<SceneObject> SceneObject::CloneTree(bool prototype) const {
  auto copy = std::make_shared<SceneObject>(name);
  copy->m_prototype = prototype;
  copy->m_activeSelf = m_activeSelf;
  copy->placement.CopyFrom(placement);
  GetLife()->copy = copy.get();

  copy->m_components.reserve(m_components.size());
  for (const auto& component : m_components) {
    const Type& type = *component->m_type;
    const auto cloned = type.makeComponent();
    cloned->m_owner = copy.get();
    cloned->m_type = &type;
    // Casting to void* gives the address of the complete object, from which the members are
    // located. A member whose codec has no copy keeps what makeComponent gave it.
    const void* from = dynamic_cast<const void*>(component.get());
    void* to = dynamic_cast<void*>(cloned.get());
    for (const Member& member : type.members)
      if (member.codec->copy) member.codec->copy(member.In(from), member.In(to));
    component->GetLife()->copy = cloned.get();
    copy->m_components.push_back(cloned);
  }

  copy->m_children.reserve(m_children.size());
  for (const auto& child : m_children) {
    if (child->m_beingDestroyed) continue;
    auto cloned = child->CloneTree(prototype);
    cloned->m_parent = copy.get();
    copy->m_children.push_back(std::move(cloned));
  }
  return copy;
}

void SceneObject::RelinkTree() {
  for (const auto& component : m_components) component->m_type->Relink(dynamic_cast<void*>(component.get()));
  for (const auto& child : m_children) child->RelinkTree();
}

void SceneObject::ForgetCopies() const {
  GetLife()->copy = nullptr;
  for (const auto& component : m_components) component->GetLife()->copy = nullptr;
  for (const auto& child : m_children) child->ForgetCopies();
}

Component& SceneObject::AddComponent(const Type& type) {
  if (!IsAlive()) throw NullReference();
  if (!type.makeComponent) throw std::logic_error(type.name + " is no component that can be made");
  const auto component = type.makeComponent();
  component->m_owner = this;
  component->m_type = &type;
  m_components.push_back(component);
  if (m_prototype) return *component;

  World::AddComponent(*component);
  component->Create();
  if (component->IsAlive()) TellActivity();
  return *component;
}

// --- hooks

static void GatherComponents(const SceneObject& object, std::vector<std::shared_ptr<Component>>& all) {
  all.insert(all.end(), object.Components().begin(), object.Components().end());
  for (const auto& child : object.Children()) GatherComponents(*child, all);
}

void SceneObject::TellCreated() {
  // The copy as it was made: what the hooks add to it is told by itself, what they move out is still told.
  std::vector<std::shared_ptr<Component>> components;
  GatherComponents(*this, components);
  // All are registered before the first Create, and all have had their Create before the last
  // round tells activity. A hook that switches something in between reaches only components with
  // m_created set; the last round finds those still owed a call.
  for (const auto& component : components) World::AddComponent(*component);
  for (const auto& component : components) component->Create();
  for (const auto& component : components)
    if (component->IsAlive() && component->m_toldActive != component->IsActive())
      component->Owner().TellActivity();
}

void SceneObject::TellActivity() {
  // Hooks may change activity themselves, so each is told what holds at its turn.
  const auto components = m_components;
  // Say A and B are switched on and A's OnActivated calls SetActive(false). The inner call tells A
  // it is off and skips B, whose m_toldActive is still false; back here B is skipped for the same
  // reason. This needs m_toldActive to be set before the hook is called.
  for (const auto& component : components) {
    if (!component->IsAlive() || !component->m_created || component->m_toldActive == m_active) continue;
    component->m_toldActive = m_active;
    if (m_active) {
      Guarded([&] { component->OnActivated(); }, component.get());
    } else {
      component->StopRoutines();
      Guarded([&] { component->OnDeactivated(); }, component.get());
    }
  }
  const auto children = m_children;
  for (const auto& child : children) child->TellActivity();
}

void SceneObject::TellDestroyed() {
  const auto components = m_components;
  for (const auto& component : components)
    if (!std::exchange(component->m_toldDestroyed, true))
      Guarded([&] { component->OnDestroyed(); }, component.get());
  const auto children = m_children;
  for (const auto& child : children)
    if (child->m_parent == this) child->TellDestroyed();  // a hook may have moved it out of the dying tree
}

// --- activity

void SceneObject::SetActive(bool active) {
  if (m_activeSelf == active) return;
  m_activeSelf = active;
  Layout::MarkStale(*this);
  RefreshActivity();
}

void SceneObject::RefreshActivity() {
  // The parent's m_active already sums up what is above it, so one level is enough. A prototype
  // comes out false, so SetActive on it calls no hook but leaves the flag for its copies.
  const bool active = m_activeSelf && !m_prototype && m_parent && m_parent->m_active;
  if (active == m_active) return;
  SetActiveInTree(active);
  TellActivity();
}

void SceneObject::SetActiveInTree(bool active) {
  m_active = active;
  for (const auto& child : m_children) child->SetActiveInTree(active && child->m_activeSelf);
}

// --- the tree

SceneObject* SceneObject::Parent() const {
  // Hides the scene's root, recognised by having no parent itself. The top of a prototype has none
  // either but is a real part, so it is returned.
  return m_parent && m_parent->m_parent == nullptr && !m_parent->m_prototype ? nullptr : m_parent;
}

// Leaves m_parent as it is; the caller replaces or clears it. Layout is marked while that link
// still leads to the old parent, and the erase relies on the object being in the parent's list.
void SceneObject::LeaveParent() {
  if (!m_parent) return;
  Layout::MarkStale(*this);
  auto& siblings = m_parent->m_children;
  siblings.erase(siblings.begin() + SiblingIndex());
}

void SceneObject::Attach(SceneObject& parent) {
  if (!parent.IsAlive()) throw NullReference();
  // The old parent's list may hold the last owner, so this one carries the object across the move.
  // Flags change here without a hook; telling the components is left to the caller.
  const auto self = shared_from_this();
  LeaveParent();
  m_parent = &parent;
  parent.m_children.push_back(self);
  m_active = !m_prototype && m_activeSelf && parent.m_active;
  for (const auto& child : m_children) child->SetActiveInTree(m_active && child->m_activeSelf);
  placement.MarkStale();
  Layout::MarkStale(*this);
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlacement) {
  SceneObject& target = parent ? *parent : World::Root();
  if (&target == m_parent || !IsAlive() || !target.IsAlive()) return;
  if (target.IsChildOf(*this)) {
    Log::Error("Cannot set parent; " + target.name + " is below " + name + ".", this);
    return;
  }
  const Matrix world = keepWorldPlacement ? placement.ToWorld() : Matrix();
  const Vector2 size = keepWorldPlacement ? placement.Size() : Vector2();
  Attach(target);
  if (keepWorldPlacement) {
    const Matrix local = target.placement.ToWorld().Inverse() * world;
    // The x axis (a, b) gives the angle and the first scale; a negative determinant means
    // mirroring, which is put on y. With a = -2, d = 3 and b = c = 0 the angle is 180 and the
    // scale (2, -3), which together mirror x again. A skew is lost.
    placement.SetRotation(std::atan2(local.b, local.a) * 57.29577951308232f);
    placement.SetScale(
        {std::hypot(local.a, local.b), std::copysign(std::hypot(local.c, local.d), local.Determinant())});
    placement.SetSize(size);
    placement.SetPosition({world.x, world.y});
  }
  TellActivity();
}

int SceneObject::SiblingIndex() const {
  if (!m_parent) return 0;
  const auto& siblings = m_parent->m_children;
  return int(std::find_if(siblings.begin(), siblings.end(), [&](const auto& s) { return s.get() == this; }) -
             siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  if (!m_parent) return;
  auto& siblings = m_parent->m_children;
  // Only the stretch between the two places shifts. In A B C D, moving index 0 to 2 gives B C A D,
  // and 3 to 1 gives A D B C.
  const int from = SiblingIndex(), to = std::clamp(index, 0, int(siblings.size()) - 1);
  if (from < to)
    std::rotate(siblings.begin() + from, siblings.begin() + from + 1, siblings.begin() + to + 1);
  else if (to < from)
    std::rotate(siblings.begin() + to, siblings.begin() + from, siblings.begin() + from + 1);
  Layout::MarkStale(*this);
}

bool SceneObject::IsChildOf(const SceneObject& ancestor) const {
  for (const SceneObject* object = this; object; object = object->m_parent)
    if (object == &ancestor) return true;
  return false;
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (const auto& child : m_children) {
    if (child->name != first) continue;
    if (slash == std::string_view::npos) return child.get();
    // If this child lacks the rest of the path, a later one of the same name still gets its turn.
    if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

std::string SceneObject::Path() const {
  const SceneObject* parent = Parent();
  return parent ? parent->Path() + '/' + name : name;
}

// --- the end

void SceneObject::Destroy() {
  if (!IsAlive() || m_beingDestroyed) return;
  m_beingDestroyed = true;
  Layout::MarkStale(*this);
  World::DestroyLater(shared_from_this());
}

void SceneObject::DestroyNow() {
  if (!IsAlive()) return;
  // Needed past LeaveParent, which drops the parent's ownership. The hooks run before that, while
  // the object still has its place in the tree.
  const auto self = shared_from_this();
  m_beingDestroyed = true;
  if (m_active) {
    SetActiveInTree(false);
    TellActivity();
  }
  TellDestroyed();
  LeaveParent();
  DieWithAllBelow();
}

void SceneObject::DieWithAllBelow() {
  // The lists are emptied before their entries end, so whoever looks at this object meanwhile
  // finds none of them. The exchanged list owns the children until their own calls return, which
  // shared_from_this needs.
  for (const auto& component : std::exchange(m_components, {})) component->End();
  Die();
  m_parent = nullptr;
  for (const auto& child : std::exchange(m_children, {})) child->DieWithAllBelow();
  World::Bury(shared_from_this());
}
