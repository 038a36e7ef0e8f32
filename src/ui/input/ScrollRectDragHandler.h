#pragma once

#include "ui/input/ScrollRectWatcher.h"

/// The watcher that also tells when the player takes hold of the view.
class ScrollRectDragHandler : public ScrollRectWatcher {
 public:
  WidgetEvent<> onBeginDragCallbacks;
  bool disableAnimatorsDuringDrag = true;
  bool preventUpdate = false;  ///< while set, it does not look

  ScrollRectDragHandler() { moveThreshold = 0.0005f; }

  void OnFrame() override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override { m_isDragging = false; }

  bool isDragging() const { return m_isDragging; }

  BOOST_DESCRIBE_CLASS(ScrollRectDragHandler, (ScrollRectWatcher),
                       (onBeginDragCallbacks, disableAnimatorsDuringDrag, preventUpdate), (), ())

 private:
  bool StopsAnimators() const override { return disableAnimatorsDuringDrag; }
  void Trace(const char* step) const override;

  bool m_isDragging = false;
};
