#pragma once

#include <optional>

#include "foundation/managers/BaseBehaviour.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "foundation/time/RefreshClock.h"

class Badge;

/// Counts every few seconds what waits in a feature, and shows the number in the middle of its object.
///
///   Routine InboxFeatureBadge::RefreshBadgeCount() {
///     for (const auto& letter : letters) {
///       if (letter->IsUnread()) ++m_refreshBadgeCount;
///       if (CheckRefreshMaxCount()) break;
///       if (CheckRefreshYielder()) co_await NextFrame();
///     }
///   }
class BaseFeatureBadge : public BaseBehaviour {
 public:
  int badgeCount() const { return m_badgeCount; }  ///< of the last count that was finished
  /// What it counts has changed. A count that is under way ends first.
  void ForceRefreshOnNextUpdate() { m_forceRefreshOnNextUpdate = true; }

  void OnFrame() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(BaseFeatureBadge, (BaseBehaviour), (), (), ())

 protected:
  virtual float GetRefreshInterval() const { return 5; }  ///< real seconds from one start to the next
  virtual Routine RefreshBadgeCount() = 0;                ///< into m_refreshBadgeCount, which begins at 0

  bool CheckRefreshMaxCount() const;  ///< counting on would not change what is shown
  bool CheckRefreshYielder();         ///< it is time to let a frame pass

  int m_refreshBadgeCount = 0;

 private:
  Routine Refresh();

  int m_badgeCount = 0;
  bool m_forceRefreshOnNextUpdate = false;
  RoutineHandle m_refreshRoutine;
  std::optional<TargetFrameRateYielder> m_refreshYielder;
  Ref<Badge> m_badge;
  RefreshClock m_refreshClock;
};
