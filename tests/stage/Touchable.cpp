/*
 * Works out from the drawn items which controls a finger could touch now. FindTouchables collects
 * the controls around items that catch taps, then tests each at its middle; DescribeTouchables
 * turns the result into text for messages.
 */
#include "stage/Touchable.h"

#include <algorithm>

#include "engine/drawing/Graphic.h"
#include "engine/scene/World.h"
#include "engine/widgets/Control.h"

const Control* ControlAround(const SceneObject& part) {
  for (const SceneObject* object = &part; object; object = object->Parent())
    if (const auto* control = object->GetComponent<Control>()) return control;
  return nullptr;
}

Vector2 MiddleOf(const SceneObject& object) {
  return object.placement.ToWorld(object.placement.GetRect().Center());
}

std::vector<Touchable> FindTouchables() {
  std::vector<const Control*> controls;
  for (const Drawing::Item& item : Drawing::Items()) {
    const Control* control =
        item.graphic && item.catchesTaps ? ControlAround(item.graphic->Owner()) : nullptr;
    // A control drawn in several parts is listed once, at its first part's place in the drawing
    // order.
    if (control && control->IsInteractable() && std::ranges::count(controls, control) == 0)
      controls.push_back(control);
  }

  const Rect screen{0, 0, World::ScreenSize().x, World::ScreenSize().y};
  std::vector<Touchable> touchables;
  for (const Control* control : controls) {
    SceneObject& object = control->Owner();
    const Vector2 middle = MiddleOf(object);
    const Drawing::Item* hit = screen.Contains(middle) ? Drawing::ItemAt(middle) : nullptr;
    // A button covered by its own label still counts, since the label leads up to the same
    // control; one covered by another control at its middle does not.
    if (hit && ControlAround(hit->graphic->Owner()) == control) touchables.push_back({&object, middle});
  }
  return touchables;
}

std::string DescribeTouchables() {
  std::string text = "a finger can reach:";
  for (const Touchable& touchable : FindTouchables()) text += "\n  " + touchable.object->Path();
  return text;
}
