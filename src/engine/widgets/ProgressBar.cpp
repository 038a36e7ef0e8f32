/*
 * Maps a value to a fraction from 0 to 1 and shows it by moving the right anchor of a fill object;
 * the static helpers let other widgets do the same.
 */
#include "engine/widgets/ProgressBar.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(ProgressBar)

float ProgressBar::FractionOf(float value, float minimum, float maximum) {
  return maximum > minimum ? std::clamp((value - minimum) / (maximum - minimum), 0.f, 1.f) : 0;
}

void ProgressBar::AnchorFill(SceneObject& fill, float fraction) {
  Placement& placement = fill.placement;
  placement.SetAnchors({0, placement.AnchorMin().y}, {fraction, placement.AnchorMax().y});
}

void ProgressBar::OnCreate() {
  Show();
}

float ProgressBar::Fraction() const {
  return FractionOf(m_value, 0, m_maximum);
}

void ProgressBar::Set(float value, float maximum) {
  m_value = value;
  m_maximum = maximum;
  Show();
}

void ProgressBar::Show() {
  if (!m_fill) return;
  AnchorFill(*m_fill, Fraction());
  // Measured only after AnchorFill, because the width follows from the anchors just set.
  m_fill->SetActive(Fraction() > 0 && (m_smallest <= 0 || m_fill->placement.Size().x >= m_smallest));
}
