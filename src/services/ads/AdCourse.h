#pragma once

/// How far an ad that fills the screen has come, by what the service reports. That may be late, twice or
/// never: one that was given up may still begin, and one that is open may fail or end unheard.
class AdCourse {
 public:
  static constexpr float MAX_WAIT = 10;  ///< seconds; an ad that has not begun by then failed
  /// Seconds after which one that is open lies over the game for sure. Until then a finger may be quicker.
  static constexpr float APPEARING_TIME = 1;

  void AskFor();
  bool TryBegin();  ///< false when it is open already
  bool TryFail();   ///< false when it has not ended by that
  bool TryEnd();    ///< false when it is over already

  bool IsOver() const { return m_state == State::Over; }
  bool IsOpen() const { return m_state == State::Open; }
  bool IsOverdue() const { return m_state == State::AskedFor && m_secondsInState > MAX_WAIT; }
  bool HasAppeared() const { return IsOpen() && m_secondsInState > APPEARING_TIME; }
  double GetRealSecondsOpen() const;  ///< of all so far

  void OnFrame();

 private:
  enum class State { Over, AskedFor, Open };

  void Enter(State state);

  State m_state = State::Over;
  float m_secondsInState = 0;  // counted in frames: a phone that sleeps has not waited
  int m_unansweredRequests = 0;
  // In real time. Some phones put the game to sleep for an ad, which then hears of its opening afterwards: so
  // it counts from the last frame without it.
  double m_lastFrameAt = 0, m_openedAt = 0;
  double m_realSecondsOpen = 0;  // without one that is open now
};
