#pragma once

/// A level screen whose level a mechanic or a debugging tool can bring to its end.
class IForceableLevel {
 public:
  virtual ~IForceableLevel() = default;
  /// With `forceResolve` at once, instead of after the player's next move.
  virtual void ForceWin(bool forceResolve) = 0;
  virtual void ForceLose(bool forceResolve) = 0;
  virtual void ForceOutOfMoves() = 0;
};

/// What the screens of puzzle levels implement.
class IForceablePuzzleLevel : public virtual IForceableLevel {
 public:
  /// Raises the score to the threshold of that rank.
  virtual void SetScoreToRank(int rank) = 0;
};

/// What the daily challenge's screen implements.
class IForceableDailyChallengeLevel : public virtual IForceableLevel {};
