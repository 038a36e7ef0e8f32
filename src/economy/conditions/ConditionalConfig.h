#pragma once

#include <typeindex>
#include <vector>

#include "foundation/config/IPrerequisite.h"

/// What a document offers only while its conditions hold.
struct ConditionalConfig {
  Prerequisites prereqs;

  bool CheckPrerequisites() const;
  /// Asks only those whose exact class is listed.
  bool CheckPrerequisites(const std::vector<std::type_index>& types) const;

  BOOST_DESCRIBE_CLASS(ConditionalConfig, (), (prereqs), (), ())
};
