/*
 * Gives the score bar a single threshold without ranks, and tells flying point icons where to
 * land.
 */
#include "modes/blitz/screen/BlitzProgressPanel.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

REGISTER_TYPE(BlitzProgressPanel)
REGISTER_TYPE(BlitzPlateScorePanel)

void BlitzProgressPanel::Populate(ILevelScreen& levelScreen) {
  BaseProgressPanel::Populate(levelScreen);
  PopulateRanks({FULL_BAR_SCORE}, {}, /*showRanks=*/false);
}

// Null for another name, and also while the score amount or its icon is unset.
SceneObject* BlitzProgressPanel::TryGetDooberTarget(const std::string& dooberName) {
  return dooberName == "BlitzPoints" && scoreAmount && scoreAmount->icon ? &scoreAmount->icon->Owner()
                                                                         : nullptr;
}
