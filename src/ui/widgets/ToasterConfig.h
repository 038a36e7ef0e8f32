#pragma once

#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"

struct ToasterConfig {
  Prerequisites prereqs;                     ///< while they fail, toasts are dropped
  float displayTime = 0;                     ///< seconds that a toast stands
  float cooldownTime = 0;                    ///< and until the next one comes
  std::vector<std::string> screenBlackList;  ///< screens and pages, by their classes, on which toasts wait

  bool IsEnabled() const;
  bool IsScreenInBlackList(const std::string& screenName) const;

  BOOST_DESCRIBE_CLASS(ToasterConfig, (), (prereqs, displayTime, cooldownTime, screenBlackList), (), ())
};
