/*
 * Adds speed times unscaled frame time to the rotation; fmod keeps the angle within one turn
 * either way, so it does not grow and lose precision.
 */
#include "ui/widgets/IndeterminateSpinner.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(IndeterminateSpinner)

void IndeterminateSpinner::OnFrame() {
  const float turn = (clockwise ? -speed : speed) * Clock::UnscaledDelta();
  Place().SetRotation(std::fmod(Place().Rotation() + turn, 360.f));
}
