#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

enum class PointerButton { Left, Right, Middle };

/// What a pointer hook hears.
struct PointerEvent {
  int pointer = 0;                             ///< touches count from 0; -1 is the mouse
  PointerButton button = PointerButton::Left;  ///< which fingers are too; the others only click
  Vector2 position;                            ///< on the screen, now
  Vector2 pressPosition;                       ///< where it went down
  Vector2 delta;                               ///< since the last event of this pointer
  Vector2 wheel;
  bool wentDown = false;      ///< in this frame
  bool wasReleased = false;   ///< in this frame; a short tap is both
  bool wasCancelled = false;  ///< released, but not by the player: the system took it away
  bool hasClicked = false;    ///< in this frame, on some control
  bool isDragging = false;
  Ref<SceneObject> pressed;  ///< the object that heard the press, until a drag ends it
  Ref<SceneObject> hovered;  ///< the object under the pointer, if any

  BOOST_DESCRIBE_CLASS(PointerEvent, (), (), (), ())
};

enum class Key {
  Escape,
  Menu,
  Left,
  Right,
  Up,
  Down,
  Space,
  Enter,
  Backspace,
  Delete,
  Home,
  End,
  Tab,
  LeftControl,
  Y
};

/// The player's fingers, mouse and keys. Touches have stable ids; the mouse counts only when there are no
/// touches. Both the window and the stage feed it, event by event, at the beginning of a frame.
namespace Input {

/// The primary pointer: the first touch, or the left button. A tap within one frame is both down and
/// released; a cancelled touch counts as released.
Vector2 Position();
bool WentDown();
bool IsHeld();
bool WasReleased();
/// All fingers that are down (the mouse is one) or were lifted in this frame, in the order in which they went
/// down.
std::vector<PointerEvent> Pointers();
float Wheel();

bool IsHeld(Key key);
bool WentDown(Key key);     ///< without repeats
bool WasReleased(Key key);  ///< back (Escape) and menu act on this
std::string TypedText();    ///< in this frame
/// What was typed in this frame, in its order: a text, or a key (its repeats included) when the text is
/// empty.
struct Keystroke {
  std::string text;
  Key key = Key::Escape;
};
const std::vector<Keystroke>& Keystrokes();

/// How far a pointer moves until it drags, in screen pixels.
float DragThreshold(int pointer);
/// Ends a press without a click, as a drag does that goes to another object: for who takes over by other
/// means.
void CancelPress(int pointer);

// --- for the window and the stage
/// Forgets what held for the last frame alone, and notices what has moved or gone under the pointers since.
void BeginFrame();
void PointerDown(int pointer, Vector2 screen);
void PointerMove(int pointer, Vector2 screen);
void PointerUp(int pointer, Vector2 screen);
void ClickWith(PointerButton button, Vector2 screen);  ///< the right or the middle one
void PointerWheel(Vector2 screen, Vector2 wheel);
void CancelPointers();  ///< the window lost its focus, or the system took the touches
void KeyDown(Key key);  ///< also when it repeats
void KeyUp(Key key);
void TypeText(std::string text);

}  // namespace Input
