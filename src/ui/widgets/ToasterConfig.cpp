#include "ui/widgets/ToasterConfig.h"

#include <algorithm>

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ToasterConfig)

bool ToasterConfig::IsEnabled() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

bool ToasterConfig::IsScreenInBlackList(const std::string& screenName) const {
  return !screenName.empty() && std::ranges::count(screenBlackList, screenName) > 0;
}
