#pragma once

#include <cstdint>
#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// Between two dates on the studio's wall clock, both included.
class StartEndPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string start, end;

  /// 0 for a date that is missing or unreadable.
  int64_t GetStartTimestamp() const;
  int64_t GetEndTimestamp() const;
  int64_t GetSecondsRemaining() const;
  bool IsWithinStartEndTimestamps(int64_t timestamp) const;

  BOOST_DESCRIBE_CLASS(StartEndPrerequisite, (BaseValidatablePrerequisite), (start, end), (), ())

 private:
  bool IsComplete() const override;
  bool Holds() const override;
  bool Force(bool passes) override;

  mutable int64_t m_startTimestamp = 0, m_endTimestamp = 0;
};
