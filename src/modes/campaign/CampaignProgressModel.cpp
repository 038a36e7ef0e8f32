/*
 * Registers the campaign's level, stage, world and progress models as types.
 */
#include "modes/campaign/CampaignProgressModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(CampaignLevelModel)
REGISTER_TYPE(CampaignStageModel)
REGISTER_TYPE(CampaignWorldModel)
REGISTER_TYPE(CampaignProgressModel)
