#pragma once

/// When a manager or a view does its periodic work: every so many seconds of game time, and never while the
/// game starts or restarts.
///
///   void TrophyManager::OnFrame() {
///     if (m_pace.IsDue()) UpdateActiveTrophiesState();
///   }
class Pace {
 public:
  explicit Pace(float interval) : m_interval(interval) {}

  /// Ask once in each frame. The next interval counts from this frame: a long one is not made up for.
  bool IsDue();

  void ForceNext() { m_elapsed = m_interval; }  ///< something has happened that should not wait
  void Restart() { m_elapsed = 0; }

 private:
  float m_interval;
  float m_elapsed = 0;
};
