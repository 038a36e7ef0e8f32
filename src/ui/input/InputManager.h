#pragma once

#include <set>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"
#include "ui/input/SwipeDirection.h"

/// A finger that is down, in screen pixels.
struct InputPositionData {
  int fingerId = 0;  ///< negative for the mouse
  Vector2 initialPosition, currentPosition;
  double since = 0;  ///< unscaled time
};

/// Follows every finger, whatever it touches, and turns the pages of the home screen on a swipe.
class InputManager : public BaseManager<InputManager> {
 public:
  using SwipeDirection = ::SwipeDirection;
  using Pointers = std::vector<InputPositionData>;  ///< in the order in which they went down

  Event<const Pointers&> onInput;    ///< in every frame, also with none
  Event<const Pointers&> onRelease;  ///< one is being lifted, and is still listed

  /// With Y held, a press of the mouse puts a second finger down so far from it: for trying a pinch.
  Vector2 debugSecondTouchOffset{-5, -5};
  bool homeScreenSwipeEnabled = true;
  float swipeDistance = 75;  ///< on the canvas
  float swipeTolerance = 0.85f;

  /// A control has answered that finger: it turns no page.
  void TakeTouch(int fingerId) { m_takenFingers.insert(fingerId); }

  void OnCreate() override;
  void OnFrame() override;

  const InputPositionData* GetInputPositionDataByFingerId(int fingerId) const;
  SwipeDirection GetSwipeDirection(Vector2 heading) const { return ClassifySwipe(heading, swipeTolerance); }

  BOOST_DESCRIBE_CLASS(InputManager, (BaseManager),
                       (debugSecondTouchOffset, homeScreenSwipeEnabled, swipeDistance, swipeTolerance), (),
                       ())

 private:
  void ProcessInput();
  void Track(const PointerEvent& pointer);
  void Forget(int fingerId);
  void OnPointerLifted(const PointerEvent& pointer, Vector2 downPosition);
  void TryTurnHomePage(Vector2 heading) const;

  Pointers m_inputPositionData;
  std::set<int> m_takenFingers;
};
