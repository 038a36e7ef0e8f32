#pragma once

#include "economy/conditions/IPrerequisite.h"

namespace PrerequisiteHelper {

/// Whether all hold; empty places in the list don't count.
bool CheckPrerequisites(const Prerequisites& prereqs);

}  // namespace PrerequisiteHelper
