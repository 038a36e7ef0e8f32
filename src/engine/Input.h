#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"

/// What a pointer hook hears.
struct PointerEvent {
  int pointer = 0;            ///< -1, -2, -3 for the mouse buttons left, right, middle; touches count from 0
  Vector2 position;           ///< on the screen, now
  Vector2 pressPosition;      ///< where it went down
  Vector2 delta;              ///< since the last event of this pointer
  Vector2 wheel;
  bool isDragging = false;
  Ref<SceneObject> pressed;   ///< the object that was pressed, if any
  Ref<SceneObject> hovered;   ///< the object under the pointer, if any

  BOOST_DESCRIBE_CLASS(PointerEvent, (), (), (), ())
};

enum class Key { Escape, Menu, Left, Right, Up, Down, Space, Enter, Backspace, Delete, Home, End, Tab, LeftControl, Y };

/// The player's fingers, mouse and keys. Touches have stable ids; the mouse counts only when there are no touches.
/// Both the window and the stage feed it, event by event, at the beginning of a frame.
namespace Input {

/// The primary pointer: the first touch, or the left button. A tap within one frame is both down and released; a
/// cancelled touch counts as released.
Vector2 Position();
bool WentDown();
bool IsHeld();
bool WasReleased();
/// All fingers that are down (the mouse is one).
std::vector<PointerEvent> Pointers();
float Wheel();

bool IsHeld(Key key);
bool WentDown(Key key);       ///< without repeats
bool WasReleased(Key key);    ///< back (Escape) and menu act on this
std::string TypedText();      ///< in this frame

/// How far a pointer moves before it drags, in whole screen pixels.
int DragThreshold();
void SetDragThreshold(int pixels);
/// Makes an object's press end as a drag, without a click: a scroll view that takes over does this.
void CancelPress(int pointer);

// --- for the window and the stage
void BeginFrame();            ///< forgets what held for the last frame alone
void PointerDown(int pointer, Vector2 screen);
void PointerMove(int pointer, Vector2 screen);
void PointerUp(int pointer, Vector2 screen);
void PointerWheel(Vector2 screen, Vector2 wheel);
void CancelPointers();        ///< the window lost its focus, or the system took the touches
void KeyDown(Key key);
void KeyUp(Key key);
void TypeText(std::string text);

}  // namespace Input
