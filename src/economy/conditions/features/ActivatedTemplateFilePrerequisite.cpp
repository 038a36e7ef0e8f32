#include "economy/conditions/features/ActivatedTemplateFilePrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/UserEventHooks.h"

REGISTER_TYPE(ActivatedTemplateFilePrerequisite)

bool ActivatedTemplateFilePrerequisite::Check() const {
  if (!IsSet(templateFile, "templateFile")) return false;
  const std::optional<std::string> running = FeatureHooks::getRunningEventTemplateFile();
  return running && (*running == templateFile) == activated;
}
