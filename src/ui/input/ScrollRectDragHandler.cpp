/*
 * Adds a drag flag and a pause switch to the inherited watching.
 */
#include "ui/input/ScrollRectDragHandler.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ScrollRectDragHandler)

void ScrollRectDragHandler::OnFrame() {
  if (!preventUpdate) ScrollRectWatcher::OnFrame();
}

void ScrollRectDragHandler::OnDragBegin(const PointerEvent& event) {
  // Set first, so callbacks that ask isDragging() get true.
  m_isDragging = true;
  onBeginDragCallbacks();
}

void ScrollRectDragHandler::Trace(const char* step) const {
  Log::Info(step, this);
}
