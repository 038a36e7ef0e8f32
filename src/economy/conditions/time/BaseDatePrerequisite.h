#pragma once

#include <cstdint>
#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// A condition about one date. While that is missing or unreadable, it fails.
class BaseDatePrerequisite : public BaseValidatablePrerequisite {
 public:
  static constexpr int VALIDATION_PADDING = 3600;  ///< seconds by which forcing travels back beyond a date

  std::string date;  ///< "2027-01-31 18:00:00" on the studio's wall clock

  int64_t GetTimestamp() const { return ReadDate(date, "date", m_timestamp); }

  BOOST_DESCRIBE_CLASS(BaseDatePrerequisite, (BaseValidatablePrerequisite), (date), (), ())

 protected:
  bool IsComplete() const final { return GetTimestamp() >= 1; }

 private:
  mutable int64_t m_timestamp = 0;
};
