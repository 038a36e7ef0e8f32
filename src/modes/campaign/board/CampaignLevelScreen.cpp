#include "modes/campaign/board/CampaignLevelScreen.h"

#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"
#include "modes/campaign/rows/PuzzleRow.h"
