#pragma once

#include "plate/objectives/IObjective.h"

namespace ObjectiveHelper {

/// Whether all hold; empty places in the list don't count.
bool CheckObjectives(const Objectives& objectives);

}  // namespace ObjectiveHelper
