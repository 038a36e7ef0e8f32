#pragma once

#include <vector>

#include "engine/widgets/WidgetEvent.h"

class Animator;
class ScrollView;

/// Looks at the scroll view on its object now and then, and tells when that begins to move and when it comes
/// to rest. Meanwhile the animators in it can stand still.
class ScrollRectWatcher : public Component {
 public:
  static constexpr float UPDATE_INTERVAL = 0.1f;  ///< real seconds between two looks

  WidgetEvent<> onBeginMoveCallbacks, onEndMoveCallbacks;
  float moveThreshold = 0;  ///< of the normalised position, from one look to the next

  void OnStart() override;
  void OnFrame() override;

  ScrollView* scrollRect() const { return m_scrollRect.get(); }
  bool isMoving() const { return m_isMoving; }
  Vector2 lastPosition() const { return m_lastPosition; }

  /// Those that are off already are left alone. The two must alternate; a call out of turn only warns.
  void DisableAnimators();
  void ReenableAnimators();
  bool areAnimatorsDisabled() const { return m_areAnimatorsDisabled; }

  BOOST_DESCRIBE_CLASS(ScrollRectWatcher, (Component),
                       (onBeginMoveCallbacks, onEndMoveCallbacks, moveThreshold), (), ())

 protected:
  virtual bool StopsAnimators() const = 0;
  virtual void Trace(const char* step) const {}

 private:
  void SetMoving(bool moving);

  Ref<ScrollView> m_scrollRect;
  Vector2 m_lastPosition;
  double m_lastUpdateTime = 0;
  bool m_isMoving = false, m_areAnimatorsDisabled = false;
  std::vector<Ref<Animator>> m_disabledAnimators;
};
