#pragma once

#include "ui/input/ScrollRectWatcher.h"

/// The watcher for long lists, which overlooks a slow drift.
class ScrollRectMoveHandler : public ScrollRectWatcher {
 public:
  bool disableAnimatorsDuringMove = true;

  ScrollRectMoveHandler() { moveThreshold = 0.005f; }

  BOOST_DESCRIBE_CLASS(ScrollRectMoveHandler, (ScrollRectWatcher), (disableAnimatorsDuringMove), (), ())

 private:
  bool StopsAnimators() const override { return disableAnimatorsDuringMove; }
};
