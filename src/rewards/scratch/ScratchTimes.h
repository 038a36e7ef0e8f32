#pragma once

#include <cstdint>

/// The clock of the current card at one moment. All are seconds, and times are server time.
struct ScratchTimes {
  int64_t now = 0;
  int64_t opened = 0;     ///< 0 before the very first card
  int64_t completed = 0;  ///< 0 until it has paid
  int64_t openPeriod = 0, closePeriod = 0;
  bool hasPaid = false;

  int64_t GetRemainingOpenTime() const;  ///< 0 once it has paid; negative when it was missed
  int64_t GetNextClaimTime() const;      ///< 0 until it has paid, like the next
  int64_t GetTimeUntilNextClaim() const;

  /// There has been no card yet, or the player has let one pass: this one or the next.
  bool MustStartOver() const;
  bool IsNextCardDue() const;

  /// When the card that follows opens; 0 when that can't be told. While the game runs that is one window on.
  int64_t GetNextOpeningOnline() const;
  /// After an absence it is the window that holds the present, which begins at the same time of day.
  int64_t GetNextOpeningOffline() const;
};
