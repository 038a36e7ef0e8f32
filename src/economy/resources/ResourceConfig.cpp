#include "economy/resources/ResourceConfig.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceGeneratorConfig)
REGISTER_TYPE(ResourceConfig)
REGISTER_TYPE(ResourcesConfig)

bool ResourceConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}
