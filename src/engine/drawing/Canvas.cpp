/*
 * Each frame, and once on creation, centres an outermost canvas on the screen and sizes it in its
 * own units to cover all of it.
 */
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/World.h"

REGISTER_TYPE(Canvas)

float Canvas::Scale() const {
  const Vector2 screen = World::ScreenSize();
  const Vector2 reference = landscape ? Vector2{referenceSize.y, referenceSize.x} : referenceSize;
  // The smaller ratio lets the whole reference area fit: 1000 by 2000 on a screen of 500 by 1200
  // gives 0.5, and a canvas of 1000 by 2400.
  return std::min(screen.x / reference.x, screen.y / reference.y);
}

Vector2 Canvas::ToCanvas(Vector2 screen) const {
  return screen / Scale();
}
Vector2 Canvas::ToScreen(Vector2 canvas) const {
  return canvas * Scale();
}

void Canvas::OnCreate() {
  OnFrame();
}

void Canvas::OnFrame() {
  if (GetComponentInAncestors<Canvas>()) return;  // one within another is a plain part of it
  Place().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  Place().SetPivot({0.5f, 0.5f});
  Place().SetAnchoredPosition({});
  Place().SetScale(Scale());
  Place().SetSizeDelta(ToCanvas(World::ScreenSize()));
}
