#include "engine/widgets/Input.h"

#include <algorithm>
#include <array>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/World.h"

REGISTER_TYPE(PointerEvent)

namespace {

constexpr int MOUSE = -1;

using ObjectRef = Ref<SceneObject>;
using PointerHook = void (Component::*)(const PointerEvent&);

struct Pointer {
  PointerEvent event;
  bool isDown = false;
  bool isGone = false;             ///< a finger that was lifted; forgotten when the next frame begins
  ObjectRef clicked;               ///< hears a click if the pointer is lifted there
  ObjectRef dragged;               ///< hears the drag, once there is one
  std::vector<ObjectRef> entered;  ///< from the object under the pointer up
};

std::vector<std::unique_ptr<Pointer>> g_pointers;  // a hook may add one while others are told

/// The first finger to go down stands for all until it is lifted.
struct Primary {
  int pointer = MOUSE;
  Vector2 position;
  bool isHeld = false, wentDown = false, wasReleased = false;
} g_primary;

struct KeyState {
  bool isHeld = false, wentDown = false, wasReleased = false;
};
std::array<KeyState, size_t(Key::Y) + 1> g_keys;
std::vector<Input::Keystroke> g_keystrokes;
float g_wheel = 0;

KeyState& StateOf(Key key) {
  return g_keys[size_t(key)];
}

// --- who hears what

constexpr int NEVER = -1;
int g_lookedIn = NEVER;  // the frame; what was drawn then still is, unless a hook has run since

ObjectRef ObjectAt(Vector2 screen) {
  static const std::vector<Drawing::Item>* items;
  if (std::exchange(g_lookedIn, Clock::Frame()) != Clock::Frame()) items = &Drawing::Items();
  const Drawing::Item* item = Drawing::ItemAt(screen, *items);
  return item && item->graphic ? &item->graphic->Owner() : nullptr;
}

bool Hears(const Component& component, unsigned hooks) {
  return component.IsAlive() && component.IsEnabled() && component.Hooks() & hooks;
}

bool Hears(const SceneObject& object, unsigned hooks) {
  const auto& components = object.Components();
  return std::any_of(components.begin(), components.end(), [&](const auto& c) { return Hears(*c, hooks); });
}

ObjectRef Nearest(const ObjectRef& from, unsigned hooks) {
  for (SceneObject* object = from.get(); object; object = object->Parent())
    if (Hears(*object, hooks)) return object;
  return nullptr;
}

void Tell(const ObjectRef& target, Component::Hook hook, PointerHook call, const PointerEvent& event) {
  if (!target) return;
  const auto object = target->shared_from_this();  // a hook may destroy it
  const auto components = object->Components();
  const PointerEvent told = event;  // a hook may end the press
  g_lookedIn = NEVER;
  for (const auto& component : components)
    if (Hears(*component, hook)) Guarded([&] { (component.get()->*call)(told); }, component.get());
}

// --- what a pointer does

/// An object counts as entered while the pointer is on it or on anything below it.
void Hover(Pointer& pointer, const ObjectRef& hit) {
  std::vector<ObjectRef> entered;
  for (ObjectRef object = hit; object; object = object->Parent())
    if (Hears(*object, Component::HookHoverEnter | Component::HookHoverExit)) entered.push_back(object);

  pointer.event.hovered = hit;
  const auto before = std::exchange(pointer.entered, entered);
  const auto holds = [](const auto& list, const ObjectRef& object) {
    return std::find(list.begin(), list.end(), object) != list.end();
  };
  for (const ObjectRef& object : before)
    if (!holds(entered, object))
      Tell(object, Component::HookHoverExit, &Component::OnHoverExit, pointer.event);
  for (const ObjectRef& object : entered)
    if (!holds(before, object))
      Tell(object, Component::HookHoverEnter, &Component::OnHoverEnter, pointer.event);
}

void Press(Pointer& pointer) {
  const ObjectRef hit = pointer.event.hovered;
  pointer.clicked = Nearest(hit, Component::HookTap);
  pointer.dragged = Nearest(hit, Component::HookDrag);
  pointer.event.pressed = Nearest(hit, Component::HookPress | Component::HookRelease);
  Tell(pointer.event.pressed, Component::HookPress, &Component::OnPress, pointer.event);
}

void Release(Pointer& pointer) {
  Tell(pointer.event.pressed, Component::HookRelease, &Component::OnRelease, pointer.event);
}

void EndPress(Pointer& pointer) {
  Release(pointer);
  pointer.event.pressed = pointer.clicked = nullptr;
}

void Click(Pointer& pointer) {
  if (!pointer.clicked || pointer.clicked != Nearest(pointer.event.hovered, Component::HookTap)) return;
  pointer.event.hasClicked = true;
  Tell(pointer.clicked, Component::HookTap, &Component::OnTap, pointer.event);
}

/// What has answered the press, and waits for no tap, follows the finger from its first step.
bool FollowsAtOnce(const Pointer& pointer) {
  return pointer.dragged == pointer.event.pressed && pointer.dragged != pointer.clicked;
}

void BeginDrag(Pointer& pointer) {
  pointer.event.isDragging = true;
  pointer.clicked = nullptr;
  if (pointer.event.pressed != pointer.dragged) EndPress(pointer);
  Tell(pointer.dragged, Component::HookDrag, &Component::OnDragBegin, pointer.event);
}

void Drag(Pointer& pointer) {
  if (!pointer.dragged) return;
  const float moved = (pointer.event.position - pointer.event.pressPosition).Length();
  const float threshold = FollowsAtOnce(pointer) ? 1 : Input::DragThreshold(pointer.event.pointer);
  if (!pointer.event.isDragging && moved >= threshold) BeginDrag(pointer);
  if (pointer.event.isDragging) Tell(pointer.dragged, Component::HookDrag, &Component::OnDrag, pointer.event);
}

void EndDrag(Pointer& pointer) {
  if (pointer.event.isDragging)
    Tell(pointer.dragged, Component::HookDrag, &Component::OnDragEnd, pointer.event);
  pointer.event.isDragging = false;
  pointer.dragged = nullptr;
}

void MoveTo(Pointer& pointer, Vector2 screen) {
  pointer.event.delta = screen - pointer.event.position;
  pointer.event.position = screen;
  if (pointer.event.pointer == g_primary.pointer || !g_primary.isHeld) g_primary.position = screen;
  Hover(pointer, ObjectAt(screen));
  if (pointer.isDown) Drag(pointer);
}

/// By the player, who then may have clicked, or by the system.
void Lift(Pointer& pointer, bool byPlayer) {
  if (!std::exchange(pointer.isDown, false)) return;
  pointer.event.wasReleased = true;
  pointer.event.wasCancelled = !byPlayer;
  if (pointer.event.pointer == g_primary.pointer) {
    g_primary.isHeld = false;
    g_primary.wasReleased = true;
  }

  Release(pointer);
  if (byPlayer) Click(pointer);
  EndDrag(pointer);
  pointer.event.pressed = pointer.clicked = nullptr;
  if (pointer.event.pointer == MOUSE) return;
  pointer.isGone = true;
  Hover(pointer, nullptr);
}

/// What was hidden under the pointer has let go of it; what was destroyed reads as null by itself.
void LetGoOfHidden(Pointer& pointer) {
  if (pointer.event.pressed && !pointer.event.pressed->IsActive()) EndPress(pointer);
  if (pointer.dragged && !pointer.dragged->IsActive()) EndDrag(pointer);
}

// --- the pointers there are

Pointer* Find(int id) {
  const auto found = std::find_if(g_pointers.begin(), g_pointers.end(),
                                  [&](const auto& p) { return p->event.pointer == id && !p->isGone; });
  return found == g_pointers.end() ? nullptr : found->get();
}

Pointer& FindOrAdd(int id, Vector2 screen) {
  if (Pointer* pointer = Find(id)) return *pointer;
  Pointer& pointer = *g_pointers.emplace_back(std::make_unique<Pointer>());
  pointer.event.pointer = id;
  pointer.event.position = screen;
  return pointer;
}

bool IsTouched() {
  return std::any_of(g_pointers.begin(), g_pointers.end(),
                     [](const auto& p) { return p->event.pointer != MOUSE && p->isDown; });
}

bool Counts(int id) {
  return id > MOUSE || (id == MOUSE && !IsTouched());
}

/// A touch takes over: the mouse is nowhere until it moves again.
void DismissMouse() {
  Pointer* mouse = Find(MOUSE);
  if (!mouse) return;
  Lift(*mouse, false);
  Hover(*mouse, nullptr);
  mouse->isGone = true;
}

}  // namespace

namespace Input {

Vector2 Position() {
  return g_primary.position;
}
bool WentDown() {
  return g_primary.wentDown;
}
bool IsHeld() {
  return g_primary.isHeld;
}
bool WasReleased() {
  return g_primary.wasReleased;
}

std::vector<PointerEvent> Pointers() {
  std::vector<PointerEvent> found;
  for (const auto& pointer : g_pointers)
    if (pointer->isDown || pointer->event.wasReleased) found.push_back(pointer->event);
  return found;
}

float Wheel() {
  return g_wheel;
}

bool IsHeld(Key key) {
  return StateOf(key).isHeld;
}
bool WentDown(Key key) {
  return StateOf(key).wentDown;
}
bool WasReleased(Key key) {
  return StateOf(key).wasReleased;
}
const std::vector<Keystroke>& Keystrokes() {
  return g_keystrokes;
}

std::string TypedText() {
  std::string text;
  for (const Keystroke& stroke : g_keystrokes) text += stroke.text;
  return text;
}

/// A finger rolls by a millimetre or so as it taps, and that is more pixels on a finer screen. A tablet is
/// not finer for being wide.
float DragThreshold(int pointer) {
  constexpr float LEAST = 10, SHARE_OF_WIDTH = 1.f / 45;
  if (pointer == MOUSE) return LEAST;
  const auto [shorter, longer] = std::minmax({World::ScreenSize().x, World::ScreenSize().y});
  return std::max(LEAST, std::min(shorter, longer * 9 / 16) * SHARE_OF_WIDTH);
}

void CancelPress(int pointer) {
  if (Pointer* found = Find(pointer)) EndPress(*found);
}

void BeginFrame() {
  std::erase_if(g_pointers, [](const auto& pointer) { return pointer->isGone; });
  g_primary.wentDown = g_primary.wasReleased = false;
  for (KeyState& key : g_keys) key.wentDown = key.wasReleased = false;
  g_keystrokes.clear();
  g_wheel = 0;
  g_lookedIn = NEVER;

  for (size_t i = 0; i < g_pointers.size(); ++i) {
    Pointer& pointer = *g_pointers[i];
    pointer.event.wentDown = pointer.event.wasReleased = pointer.event.wasCancelled = false;
    pointer.event.hasClicked = false;
    pointer.event.delta = {};
    Hover(pointer, ObjectAt(pointer.event.position));
    LetGoOfHidden(pointer);
  }
}

void PointerDown(int id, Vector2 screen) {
  if (!Counts(id)) return;
  if (id != MOUSE) DismissMouse();
  if (Pointer* before = Find(id)) Lift(*before, false);  // its release was missed

  Pointer& pointer = FindOrAdd(id, screen);
  pointer.isDown = pointer.event.wentDown = true;
  pointer.event.pressPosition = screen;
  if (!g_primary.isHeld) g_primary = {id, screen, true, true, g_primary.wasReleased};
  MoveTo(pointer, screen);
  if (pointer.isDown) Press(pointer);
}

void PointerMove(int id, Vector2 screen) {
  if (!Counts(id)) return;
  if (id == MOUSE || Find(id)) MoveTo(FindOrAdd(id, screen), screen);
}

void PointerUp(int id, Vector2 screen) {
  Pointer* pointer = Counts(id) ? Find(id) : nullptr;
  if (!pointer || !pointer->isDown) return;
  if (screen != pointer->event.position)
    MoveTo(*pointer, screen);
  else
    Hover(*pointer, ObjectAt(screen));  // another finger may have put something in its way in this frame
  Lift(*pointer, true);
}

static PointerEvent MouseAt(Vector2 screen) {
  return {.pointer = MOUSE, .position = screen, .pressPosition = screen, .hovered = ObjectAt(screen)};
}

void ClickWith(PointerButton button, Vector2 screen) {
  PointerEvent event = MouseAt(screen);
  event.button = button;
  Tell(Nearest(event.hovered, Component::HookTap), Component::HookTap, &Component::OnTap, event);
}

void PointerWheel(Vector2 screen, Vector2 wheel) {
  g_wheel += wheel.y;
  PointerEvent event = MouseAt(screen);
  event.wheel = wheel;
  Tell(Nearest(event.hovered, Component::HookWheel), Component::HookWheel, &Component::OnWheel, event);
}

void CancelPointers() {
  for (size_t i = 0; i < g_pointers.size(); ++i) {
    Lift(*g_pointers[i], false);
    // Some systems report a finger as lifted when they take it away.
    g_pointers[i]->event.wasCancelled = g_pointers[i]->event.wasReleased;
  }
}

void KeyDown(Key key) {
  KeyState& state = StateOf(key);
  if (!std::exchange(state.isHeld, true)) state.wentDown = true;
  g_keystrokes.push_back({"", key});
}

void KeyUp(Key key) {
  KeyState& state = StateOf(key);
  if (std::exchange(state.isHeld, false)) state.wasReleased = true;
}

void TypeText(std::string text) {
  g_keystrokes.push_back({std::move(text)});
}

}  // namespace Input
