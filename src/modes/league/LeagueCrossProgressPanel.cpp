/*
 * Gives flying league points their target: the icon beside the score if there is one, or else the
 * panel itself. The answer for other doobers is null.
 */
#include "modes/league/LeagueCrossProgressPanel.h"

#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

REGISTER_TYPE(LeagueCrossProgressPanel)

SceneObject* LeagueCrossProgressPanel::TryGetDooberTarget(const std::string& dooberName) {
  if (dooberName != std::string(ResourceManager::DOOBER_PREFIX) + ResourceName::LEAGUE_POINT) return nullptr;
  return scoreAmount && scoreAmount->icon ? &scoreAmount->icon->Owner() : &Owner();
}
