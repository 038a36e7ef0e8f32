#include "economy/energy/EnergyConfig.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(EnergyConfig)
REGISTER_TYPE(EnergiesConfig)

bool EnergyConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}
