#include "ui/features/Badge.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "ui/features/BadgeHelper.h"

REGISTER_TYPE(Badge)

static constexpr float TEXT_MARGINS = 20;

void Badge::OnCreate() {
  if (backgroundImage) m_minWidth = backgroundImage->Place().Size().x;
}

/// The count may have changed while it was hidden and could run no routine.
void Badge::OnActivated() {
  StartResizing();
}

/// Its next owner gets it as narrow as a new one.
void Badge::AssetPoolRelease() {
  m_count = 0;
  if (backgroundImage) backgroundImage->Place().SetWidth(m_minWidth);
}

void Badge::SetCount(int value) {
  if (value == m_count) return;
  m_count = value;
  SetText(countText, BadgeHelper::FormatCount(value));
  StartResizing();
}

void Badge::StartResizing() {
  if (!IsActive()) return;
  StopRoutines();
  StartRoutine(ResizeBackground());
}

Routine Badge::ResizeBackground() {
  co_await NextFrame();
  if (!backgroundImage || !countText) co_return;
  const float width = countText->Place().Size().x + TEXT_MARGINS;
  if (width > m_minWidth) backgroundImage->Place().SetWidth(width);
}
