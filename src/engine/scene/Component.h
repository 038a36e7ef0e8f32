#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Type.h"
#include "engine/scene/Routine.h"

class Canvas;
class Graphic;
class Group;
class Layer;
class Mask;
class Placement;
class SceneObject;
struct PointerEvent;

/// What a scene object does: views, widgets and managers are components. Override the hooks you need.
///
/// A frame is: input, replies of outside services, OnStart of what is new, OnFrame, tweens and animators,
/// routines, OnLateFrame, layout, end-of-frame waits, destruction, drawing.
class Component : public Object, public std::enable_shared_from_this<Component> {
 public:
  virtual void OnCreate() {}  ///< inside the call that creates the object, also of inactive ones
  virtual void OnStart() {}   ///< before its first frame; waits until the object is first active
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnActivated() {}  ///< follows activity in the tree
  virtual void OnDeactivated() {}
  virtual void OnDestroyed() {}  ///< parents first, while all objects still answer
  virtual Routine OnAppPause(bool paused) { return {}; }
  virtual Routine OnAppQuit() { return {}; }  ///< the loop goes on until these have ended, for some seconds

  // The pointer: an event goes to the nearest object, from the one under the pointer up, that has the hook.
  virtual void OnPress(const PointerEvent&) {}
  virtual void OnRelease(const PointerEvent&) {}  ///< to the object that was pressed, wherever the pointer is
  virtual void OnTap(const PointerEvent&) {}      ///< pressed and released on it, without a drag
  virtual void OnHoverEnter(const PointerEvent&) {}  ///< also while another object is held
  virtual void OnHoverExit(const PointerEvent&) {}
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnDragEnd(const PointerEvent&) {}
  virtual void OnWheel(const PointerEvent&) {}

  SceneObject& Owner() const { return *m_owner; }
  Placement& Place() const;  ///< the object's rectangle
  bool IsActive() const;     ///< the object in the tree, whatever `enabled` says
  std::string Path() const override;

  bool IsEnabled() const { return m_enabled; }
  void SetEnabled(bool enabled);  ///< a disabled one gets no frames, draws, hears and lays out nothing

  /// Lookups on the component's own object, as SceneObject has them; who calls them includes SceneObject.h.
  template <class T>
  inline T* GetComponent() const;
  template <class T>
  inline T* GetComponentInChildren(bool includeInactive = false) const;
  template <class T>
  inline T* GetComponentInAncestors() const;

  RoutineHandle StartRoutine(Routine routine) const { return ::StartRoutine(*this, std::move(routine)); }
  void StopRoutines() const;
  /// Calls a method that was found by its name. One that is a routine is started.
  RoutineHandle Call(const Method& method, const void* argument = nullptr);

  void Destroy();  ///< this component alone, at the end of the frame
  void DestroyNow();

  enum Hook : unsigned {
    HookStart = 1,
    HookFrame = 2,
    HookLateFrame = 4,
    HookPress = 8,
    HookRelease = 16,
    HookTap = 32,
    HookHoverEnter = 64,
    HookHoverExit = 128,
    HookDrag = 256,
    HookWheel = 512,
    // What drawing looks for in every object of every frame.
    IsGraphic = 1024,
    IsGroup = 2048,
    IsLayer = 4096,
    IsMask = 8192,
    IsCanvas = 16384,
  };
  unsigned Hooks() const { return m_type->hooks; }
  const Type& GetType() const { return *m_type; }

  /// Which hooks a class overrides: only those are called. (A private override counts too.)
  template <class T>
  static constexpr unsigned OverriddenHooks() {
    unsigned hooks = 0;
#define HOOK(flag, name) \
  if (!requires { requires std::same_as<decltype(&T::name), decltype(&Component::name)>; }) hooks |= flag;
    HOOK(HookStart, OnStart)
    HOOK(HookFrame, OnFrame)
    HOOK(HookLateFrame, OnLateFrame)
    HOOK(HookPress, OnPress)
    HOOK(HookRelease, OnRelease)
    HOOK(HookTap, OnTap)
    HOOK(HookHoverEnter, OnHoverEnter)
    HOOK(HookHoverExit, OnHoverExit)
    HOOK(HookDrag, OnDragBegin)
    HOOK(HookDrag, OnDrag)
    HOOK(HookDrag, OnDragEnd)
    HOOK(HookWheel, OnWheel)
#undef HOOK
    if (std::is_base_of_v<Graphic, T>) hooks |= IsGraphic;
    if (std::is_base_of_v<Group, T>) hooks |= IsGroup;
    if (std::is_base_of_v<Layer, T>) hooks |= IsLayer;
    if (std::is_base_of_v<Mask, T>) hooks |= IsMask;
    if (std::is_base_of_v<Canvas, T>) hooks |= IsCanvas;
    return hooks;
  }

  BOOST_DESCRIBE_CLASS(Component, (), (), (), (m_enabled))

 private:
  friend class SceneObject;
  friend class World;
  friend RoutineHandle StartRoutine(const Component&, Routine);
  void Create();
  void End();
  void HoldRoutine(std::shared_ptr<detail::Run> run) const;

  SceneObject* m_owner = nullptr;              // which holds this component
  std::shared_ptr<SceneObject> m_formerOwner;  // once destroyed: a callback that holds it may still ask
  const Type* m_type = nullptr;
  bool m_enabled = true;
  bool m_toldActive = false;  // whether OnActivated was the last it heard
  bool m_created = false;     // until OnCreate has returned it hears nothing of activity
  bool m_started = false, m_toldDestroyed = false;
  mutable std::vector<std::shared_ptr<detail::Run>> m_routines;  // what it does, not what it is
};

namespace Templates {
/// Offers the part that a path of the template being read leads to, then each component of that part, until
/// one is taken. Throws JsonError when there is no such part, or when it has nothing of this class.
void FindPart(std::string_view path, std::string_view className,
              const std::function<bool(Object& candidate)>& take);
}  // namespace Templates

/// A member that refers to a part of its template; never written.
template <class T>
struct CodecFor<Ref<T>> {
  static void Read(const JsonView& json, Ref<T>& value) {
    Templates::FindPart(json.Text(), NameOf<T>(), [&](Object& candidate) {
      value = dynamic_cast<T*>(&candidate);
      return bool(value);
    });
  }
  static void Write(JsonWriter& json, const Ref<T>&) { json.Null(); }
  static bool IsDefault(const Ref<T>&) { return true; }
  static void Relink(Ref<T>& value) { value.Relink(); }
};
