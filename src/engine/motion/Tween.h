#pragma once

#include <functional>
#include <memory>

#include "engine/core/Geometry.h"
#include "engine/motion/Ease.h"
#include "engine/scene/Routine.h"

class Group;
class Graphic;
class SceneObject;

/// A value on its way. A tween belongs to an object: it goes when the object does, and runs on while that is
/// inactive. Several may run on one object, even on the same property; none replaces another.
///
///   Tween::Scale(icon, {1.2f, 1.2f}, 0.3f).SetEase(Ease::BackOut).OnComplete([this] { … });
///   co_await Tween::Alpha(group, 0, 0.2f).Wait();
///
/// Tweens run on unscaled time unless OnGameTime is called. The start value is read in the first step, after
/// a delay if there is one. The last step gives the exact end value. A cancelled one never reports
/// completion.
class Tween {
 public:
  static Tween Move(SceneObject& object, Vector2 anchoredPosition, float seconds);
  static Tween MoveLocal(SceneObject& object, Vector2 localPosition, float seconds);
  static Tween MoveWorld(SceneObject& object, Vector2 position, float seconds);
  static Tween Scale(SceneObject& object, Vector2 scale, float seconds);
  static Tween Rotate(SceneObject& object, float degrees, float seconds);
  static Tween Size(SceneObject& object, Vector2 sizeDelta, float seconds);
  static Tween TurnColor(Graphic& graphic, const Color& color, float seconds);
  static Tween Alpha(Graphic& graphic, float alpha, float seconds);
  static Tween Alpha(Group& group, float alpha, float seconds);
  static Tween Value(SceneObject& owner, float from, float to, float seconds,
                     std::function<void(float)> update);
  static Tween Delay(SceneObject& owner, float seconds, std::function<void()> call);

  static void CancelAll(SceneObject& object);
  static bool IsRunning(const SceneObject& object);

  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  Tween& OnGameTime();
  /// Runs that many times (negative: for ever), each from the start, or there and back. The duration is that
  /// of one way; there and back once ends at the start value and completes only then.
  Tween& Loop(int times, bool thereAndBack = false);
  /// Hears after each step how far the value is from its start (0) to its end (1); some eases go beyond.
  Tween& OnUpdate(std::function<void(float progress)> call);
  Tween& OnComplete(std::function<void()> call);

  void Cancel();
  void Finish();  ///< jumps to the end value and completes
  bool IsRunning() const;
  detail::Wait Wait() const;  ///< until it has completed or was cancelled

  static void AdvanceAll();  ///< for the frame, see Animator.cpp

  struct State;
  Tween() = default;
  explicit Tween(std::shared_ptr<State> state) : m_state(std::move(state)) {}

 private:
  std::shared_ptr<State> m_state;
};
