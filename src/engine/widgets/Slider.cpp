/*
 * Keeps a number within a range and shows it by the anchors of a fill and a knob, either of which
 * may be absent. Presses and drags both go through Follow, which turns the pointer's place into a
 * value. SetValue limits, rounds and redraws for every caller, but only Follow raises onChange.
 */
#include "engine/widgets/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/ProgressBar.h"

REGISTER_TYPE(Slider)

void Slider::OnCreate() {
  SetValue(m_value);
}

void Slider::SetValue(float value) {
  m_value = std::max(m_minimum, std::min(value, m_maximum));
  if (m_whole) m_value = std::round(m_value);
  Show();
}

void Slider::SetRange(float minimum, float maximum) {
  m_minimum = minimum;
  m_maximum = maximum;
  SetValue(m_value);
}

void Slider::SetWhole(bool whole) {
  m_whole = whole;
  SetValue(m_value);
}

void Slider::OnPress(const PointerEvent& event) {
  Control::OnPress(event);
  Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) {
  Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
  if (!IsInteractable()) return;
  const SceneObject* part = m_knob ? m_knob.get() : m_fill.get();
  const Placement& track = part && part->Parent() ? part->Parent()->placement : Place();
  const Rect rect = track.GetRect();
  const float fraction = ProgressBar::FractionOf(track.ToLocal(event.position).x, rect.XMin(), rect.XMax());

  const float before = m_value;
  SetValue(Lerp(m_minimum, m_maximum, fraction));
  // With whole numbers from 0 to 10, fractions 0.32 and 0.34 both give 3, so a drag between them
  // tells nobody.
  if (m_value != before) onChange(m_value);
}

void Slider::Show() {
  const float fraction = ProgressBar::FractionOf(m_value, m_minimum, m_maximum);
  if (m_fill) ProgressBar::AnchorFill(*m_fill, fraction);
  if (!m_knob) return;
  Placement& knob = m_knob->placement;
  knob.SetAnchors({fraction, knob.AnchorMin().y}, {fraction, knob.AnchorMax().y});
}
