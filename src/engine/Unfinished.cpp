// Stands in for modules that are still being built, so that programs link. What is finished wins over it; this file
// goes when all are there.

#include "engine/Graphic.h"
#include "engine/Input.h"

#define UNFINISHED __attribute__((weak))

namespace Drawing {
UNFINISHED const Item* ItemAt(Vector2) { return nullptr; }
UNFINISHED void OpenWindow(const std::string&, Vector2) {}
UNFINISHED void DrawFrame() {}
UNFINISHED void SavePicture(const std::string&) {}
}  // namespace Drawing

namespace Input {
UNFINISHED void BeginFrame() {}
UNFINISHED void PointerDown(int, Vector2) {}
UNFINISHED void PointerMove(int, Vector2) {}
UNFINISHED void PointerUp(int, Vector2) {}
UNFINISHED void PointerWheel(Vector2, Vector2) {}
UNFINISHED void CancelPointers() {}
UNFINISHED void KeyDown(Key) {}
UNFINISHED void KeyUp(Key) {}
UNFINISHED void TypeText(std::string) {}
}  // namespace Input
