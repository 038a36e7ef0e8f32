#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"

/// All objects that live, and the frame that moves them. The first scene is the template "Main".
class World {
 public:
  /// Destroys every object that is not kept, then makes the first scene anew, at the end of the frame.
  static void Reload();
  static void SetFirstScene(std::function<void()> make);  ///< how the first scene is made
  /// Marks an object to survive reloads, with its routines; it moves to the scene's root.
  static void KeepAcrossReloads(SceneObject& object);

  static const std::vector<std::shared_ptr<SceneObject>>& Roots();

  /// An active component of a class, a base or an interface, anywhere in the scene.
  template <class T>
  static T* Find() {
    for (const auto& root : Roots())
      if (T* found = root->GetComponentInChildren<T>()) return found;
    return nullptr;
  }

  /// The screen in pixels: the rectangle in which the scene's roots lie.
  static Vector2 ScreenSize();
  static void SetScreenSize(Vector2 pixels);

  // --- for the game loop
  /// One whole frame but for drawing. `input` is called at its place in it.
  static void Step(double seconds, const std::function<void()>& input = {});
  /// What is called in every frame at its place; each module adds itself once. Outside services answer after
  /// the input, so that all hooks of the frame see the answer. Tweens and animators move before the routines.
  static void AddAfterInput(std::function<void()> update);
  static void AddBeforeRoutines(std::function<void()> update);
  static void AddBeforeDrawing(std::function<void()> update);

  static void Pause(bool paused);  ///< the application went to the background, or came back
  /// Paused, and the routines started by OnAppPause have ended, or taken too long. To quit it wakes.
  static bool IsAsleep();
  static void RequestQuit();
  static bool IsQuitRequested();
  static bool HasQuit();  ///< the routines started by OnAppQuit have ended, or taken too long
  static void Clear();    ///< destroys everything, kept objects included

 private:
  friend class SceneObject;
  friend class Component;
  friend class Layout;
  static SceneObject& Root();
  static void AddComponent(Component& component);
  static void StartNew();
  static bool IsRunning(const Component& component);
  static void DestroyAllBut(const std::function<bool(const SceneObject&)>& isKept);
  static std::vector<RoutineHandle> ForEachActive(const std::function<Routine(Component&)>& call);
  /// Keeps the memory of what was destroyed until the frame is over: its own hook may be running.
  static void Bury(std::shared_ptr<Object> object);
  static void DestroyLater(std::shared_ptr<SceneObject> object);
  static void DestroyLater(std::shared_ptr<Component> component);
};
