/*
 * Moves the object's height towards the layout group's preferred one in each late frame, by
 * exponential decay.
 */
#include "ui/widgets/EasedHeight.h"

#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"

REGISTER_TYPE(EasedHeight)

static constexpr float HALF_LIFE = 0.02f;  // real seconds in which half of the way is gone

void EasedHeight::OnLateFrame() {
  const auto* group = LayoutPart::Of<LayoutGroup>(Owner());
  if (!group) return;

  const float height = Place().Size().y, wanted = group->PreferredSize().y;
  // The first frame after activation jumps, and so does a remainder of at most 1, which decay
  // alone would only approach.
  const bool glides = std::exchange(m_hasHeight, true) && std::abs(wanted - height) > 1;
  // Half of the difference is left after 0.02 s and a quarter after 0.04 s, whatever the frame
  // rate.
  if (glides)
    Place().SetHeight(std::lerp(wanted, height, std::exp2(-Clock::UnscaledDelta() / HALF_LIFE)));
  else if (height != wanted)
    Place().SetHeight(wanted);
}
