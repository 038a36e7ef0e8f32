/*
 * Keeps a list of the pointers that are down, updated from the engine's pointer events in each
 * frame. A press adds an entry, movement updates it, and a lift may turn a home page, then tells
 * the listeners, then removes the entry. Controls can claim a finger in the meantime, which rules
 * out the page turn for that touch.
 */
#include "ui/input/InputManager.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Input.h"
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/startup/GameManager.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/Cover.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(InputManager)

static constexpr int MOUSE = -1, DEBUG_SECOND_TOUCH = -2;
static constexpr Key DEBUG_SECOND_TOUCH_KEY = Key::Y;

void InputManager::OnCreate() {
  if (Quorvane::QualitySettingsHelper::IsLowEndDevice()) homeScreenSwipeEnabled = false;
}

void InputManager::OnFrame() {
  if (GameManager::IsReady()) return ProcessInput();
  // A finger held until the game is ready again has no entry, so its lift is ignored until it
  // presses anew.
  m_inputPositionData.clear();  // their lifts would go unseen
  m_takenFingers.clear();
}

void InputManager::ProcessInput() {
  for (const PointerEvent& pointer : Input::Pointers()) Track(pointer);
  // Comes after all pointers are tracked, so a finger lifted in this frame is already gone from
  // the list.
  onInput(m_inputPositionData);
}

void InputManager::Track(const PointerEvent& pointer) {
  const int fingerId = pointer.pointer;
  if (fingerId != MOUSE) Log::Info("fingerId " + std::to_string(fingerId));
  if (pointer.wentDown) {
    // Drops a leftover entry with the same id, so that each id is listed once.
    Forget(fingerId);
    const double now = Clock::UnscaledTime();
    m_inputPositionData.push_back({fingerId, pointer.pressPosition, pointer.pressPosition, now});
    if (fingerId == MOUSE && Input::IsHeld(DEBUG_SECOND_TOUCH_KEY)) {
      const Vector2 beside = pointer.pressPosition + debugSecondTouchOffset;
      m_inputPositionData.push_back({DEBUG_SECOND_TOUCH, beside, beside, now});
    }
  }

  const auto finger = std::ranges::find(m_inputPositionData, fingerId, &InputPositionData::fingerId);
  if (finger == m_inputPositionData.end()) return;
  finger->currentPosition = pointer.position;
  if (!pointer.wasReleased) return;
  OnPointerLifted(pointer, finger->initialPosition);
  Forget(fingerId);
}

void InputManager::Forget(int fingerId) {
  std::erase_if(m_inputPositionData, [&](const InputPositionData& finger) {
    // The second touch gets no events of its own: it stays where it was put and leaves with the
    // mouse.
    return finger.fingerId == fingerId || (fingerId == MOUSE && finger.fingerId == DEBUG_SECOND_TOUCH);
  });
}

// The pointer leads into the list, so it must not be kept: the next press or lift may invalidate
// it.
const InputPositionData* InputManager::GetInputPositionDataByFingerId(int fingerId) const {
  const auto finger = std::ranges::find(m_inputPositionData, fingerId, &InputPositionData::fingerId);
  return finger == m_inputPositionData.end() ? nullptr : &*finger;
}

void InputManager::OnPointerLifted(const PointerEvent& pointer, Vector2 downPosition) {
  // Erased on every lift, even after a click, or the claim would carry over to the next touch with
  // this id.
  const bool wasTaken = m_takenFingers.erase(pointer.pointer) > 0;
  if (!wasTaken && !pointer.hasClicked) TryTurnHomePage(pointer.position - downPosition);
  onRelease(m_inputPositionData);
}

void InputManager::TryTurnHomePage(Vector2 heading) const {
  ViewManager& views = ViewManager::instance();
  // The conversion is for points, so the converted origin is subtracted to cancel any offset. At
  // half scale with an offset of 10, a swipe of 200 pixels gives 110 - 10 = 100, which passes the
  // limit of 75.
  const Vector2 way = views.ScreenToCanvasPosition(heading) - views.ScreenToCanvasPosition({});
  if (way.Length() < swipeDistance || !homeScreenSwipeEnabled) return;
  if (LocalPrefsManager::instance().disableSwipe() || views.activeDialog()) return;
  HomeScreen* home = HomeScreen::GetActive();
  if (!home || IsGameCovered()) return;

  // The pages follow the finger: a swipe to the left brings in the one on the right.
  const SwipeDirection direction = GetSwipeDirection(heading);
  if (direction == SwipeDirection::Left) home->ScrollToRightPanel(/*swiped=*/true);
  if (direction == SwipeDirection::Right) home->ScrollToLeftPanel(/*swiped=*/true);
}
