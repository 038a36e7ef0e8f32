/*
 * Tells whether toasts are enabled at all, by their prerequisites, and whether a screen or page is
 * on the list of those that hold them back.
 */
#include "ui/widgets/ToasterConfig.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/util/Lists.h"

REGISTER_TYPE(ToasterConfig)

bool ToasterConfig::IsEnabled() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

bool ToasterConfig::IsScreenInBlackList(const std::string& screenName) const {
  // An empty name counts as not listed, which is what the window passes for the page when no home
  // screen panel is active.
  return !screenName.empty() && Contains(screenBlackList, screenName);
}
