#include "economy/rewards/IReward.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IReward)
