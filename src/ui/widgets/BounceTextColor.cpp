/*
 * Tweens the label's colour back and forth without end, and on deactivation puts back the colour
 * found on activation.
 */
#include "ui/widgets/BounceTextColor.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"

REGISTER_TYPE(BounceTextColor)

void BounceTextColor::OnActivated() {
  Label* label = GetComponent<Label>();
  if (!label) return;
  m_originalColor = label->GetColor();
  label->SetColor(fromColor);
  m_bounce = Tween::TurnColor(*label, toColor, time).Loop(-1, /*thereAndBack=*/true);
}

void BounceTextColor::OnDeactivated() {
  // Without a label no tween was started, and no colour was kept to put back.
  if (!m_bounce.IsRunning()) return;
  m_bounce.Cancel();
  Ref(GetComponent<Label>())->SetColor(m_originalColor);
}
