/*
 * Fetches the named document as a ConditionalConfig and passes on the verdict of its own
 * prerequisites; an unset name or a null document fails.
 */
#include "economy/conditions/features/FeatureEnabledPrerequisite.h"

#include "economy/conditions/ConditionalConfig.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"

REGISTER_TYPE(FeatureEnabledPrerequisite)

bool FeatureEnabledPrerequisite::Check() const {
  if (!IsSet(config, "config")) return false;
  const auto document = ConfigManager::instance().GetConfig<ConditionalConfig>("config", config);
  return document && document->CheckPrerequisites();
}
