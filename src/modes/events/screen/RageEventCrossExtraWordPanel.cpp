/*
 * Adds a fidget to the base class's container animation, if one is asked for and the container is
 * active.
 */
#include "modes/events/screen/RageEventCrossExtraWordPanel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(RageEventCrossExtraWordPanel)

void RageEventCrossExtraWordPanel::TryAnimateContainer(bool fidget) {
  BaseCrossExtraWordPanel::TryAnimateContainer(fidget);
  if (fidget && IsContainerActive()) AnimateFidget();
}
