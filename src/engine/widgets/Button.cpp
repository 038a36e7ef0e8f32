/*
 * Raises onClick for left taps and for calls from code, while the button is interactable.
 */
#include "engine/widgets/Button.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(Button)

void Button::Click() {
  if (IsInteractable()) onClick();
}

void Button::OnTap(const PointerEvent& event) {
  if (event.button != PointerButton::Left) return;
  Click();
}
