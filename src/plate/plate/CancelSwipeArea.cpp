/*
 * Passes a pointer that enters the area on to onEnter's listeners.
 */
#include "plate/plate/CancelSwipeArea.h"

#include "engine/core/Describe.h"
#include "engine/widgets/Input.h"

REGISTER_TYPE(CancelSwipeArea)

void CancelSwipeArea::OnHoverEnter(const PointerEvent& event) {
  onEnter(event);
}
