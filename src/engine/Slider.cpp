/*
 * Turns a value within a range into the anchors of a fill and a knob, and for the slider a pointer
 * position back into a value. SetValue clamps, rounds and redraws; only Follow, which serves
 * presses and drags, reports through onChange.
 */
#include <algorithm>
#include <cmath>

#include "engine/Describe.h"
#include "engine/Image.h"
#include "engine/SceneObject.h"
#include "engine/Widgets.h"

REGISTER_TYPE(Slider)
REGISTER_TYPE(ProgressBar)

namespace {

/// Of a range of nothing, nothing is filled.
float FractionOf(float value, float minimum, float maximum) {
  // 15 in a range from 10 to 30 gives 0.25. The test also keeps an empty range from dividing by
  // zero.
  return maximum > minimum ? std::clamp((value - minimum) / (maximum - minimum), 0.f, 1.f) : 0;
}

void AnchorFill(SceneObject& fill, float fraction) {
  Placement& placement = fill.placement;
  placement.SetAnchors({0, placement.AnchorMin().y}, {fraction, placement.AnchorMax().y});
}

}  // namespace

void Slider::OnCreate() {
  SetValue(m_value);
}

void Slider::SetValue(float value) {
  // Unlike std::clamp, this is defined for a reversed range too: it gives the minimum.
  m_value = std::max(m_minimum, std::min(value, m_maximum));
  if (m_whole) m_value = std::round(m_value);
  Show();
}

void Slider::SetRange(float minimum, float maximum) {
  m_minimum = minimum;
  m_maximum = maximum;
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
  // The track is the parent of the knob, else of the fill, else the slider's own rectangle.
  const SceneObject* part = m_knob ? m_knob.get() : m_fill.get();
  const Placement& track = part && part->Parent() ? part->Parent()->placement : Place();
  const Rect rect = track.GetRect();
  const float fraction = FractionOf(track.ToLocal(event.position).x, rect.XMin(), rect.XMax());

  const float before = m_value;
  SetValue(Lerp(m_minimum, m_maximum, fraction));
  // Compared after rounding: from 0 to 10 in whole steps, moving from 0.30 to 0.34 stays at 3 and
  // reports nothing.
  if (m_value != before) onChange(m_value);
}

void Slider::Show() {
  const float fraction = FractionOf(m_value, m_minimum, m_maximum);
  if (m_fill) AnchorFill(*m_fill, fraction);
  if (!m_knob) return;
  Placement& knob = m_knob->placement;
  knob.SetAnchors({fraction, knob.AnchorMin().y}, {fraction, knob.AnchorMax().y});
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
  // The width is read after the anchors are set, so it belongs to the new value.
  m_fill->SetActive(Fraction() > 0 && (m_smallest <= 0 || m_fill->placement.Size().x >= m_smallest));
}
