#pragma once

/// The clock of a timed run. It looks at the time once a second of play and then charges whichever is more,
/// the seconds that it has counted or the real ones: putting the game aside gains nothing. The time in which
/// a level was loading is given back.
class TimedRunClock {
 public:
  explicit TimedRunClock(float timeAlloted = 0)
      : m_timeAlloted(timeAlloted), m_secondsRemaining(timeAlloted) {}

  void Start(double realTime);
  void Pause() { SetTiming(false); }
  void Resume(float timeSpentLoading);
  /// For every frame. True when it has looked at the time; at 0 seconds it has stopped for good.
  bool Tick(float frameTime, double realTime);

  void SetTiming(bool on) { m_timing = on && m_secondsRemaining > 0; }  ///< one without seconds never runs
  void SetStartRealTime(double realTime) { m_startRealTime = realTime; }

  bool isTiming() const { return m_timing; }
  float secondsRemaining() const { return m_secondsRemaining; }
  float secondsPlayed() const { return m_timeAlloted - m_secondsRemaining; }
  double startRealTime() const { return m_startRealTime; }

 private:
  float m_timeAlloted, m_secondsRemaining;
  float m_timeSpentLoading = 0;
  float m_elapsedSecond = 0;  // frame time towards the next whole second
  int m_secondsCounted = 0;
  double m_startRealTime = 0;
  bool m_timing = false;
};
