/*
 * Runs a navigator's own step only if CanNavigate agrees at that moment.
 */
#include "ui/home/BaseNavigator.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(INavigator)
REGISTER_TYPE(BaseNavigator)

void BaseNavigator::Navigate() {
  if (CanNavigate()) NavigateInternal();
}
