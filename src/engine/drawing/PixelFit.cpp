/*
 * Tells whether a text's pictures still suit its place on the screen, and picks the scale for new
 * ones. Look notes place and frame at each drawing, from which IsMoving follows; when IsCurrent
 * says no, Renew takes the place over.
 */
#include "engine/drawing/PixelFit.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/SceneObject.h"

namespace {

constexpr float BLURRED = 1.2f;  // growth at which moving letters get new pictures
constexpr float TINY = 0.3f;     // times the canvas's scale; letters that small are about to grow

float ScaleOf(const Matrix& matrix) {
  return std::max(std::hypot(matrix.a, matrix.b), std::hypot(matrix.c, matrix.d));
}

bool IsUpright(const Matrix& matrix) {
  return matrix.b == 0 && matrix.c == 0 && matrix.a > 0 && matrix.a == matrix.d;
}

bool IsWhole(float pixels) {
  return std::abs(pixels - std::round(pixels)) < 0.02f;
}

}  // namespace

void PixelFit::Look(const Component& component) {
  const int frame = Clock::Frame();
  // A text that was not drawn in the last frame and returns elsewhere counts as at rest.
  const bool wasSeen = frame <= std::exchange(m_seenAt, frame) + 1;
  const Matrix& place = component.Place().ToWorld();
  if (std::exchange(m_place, place) == place) return;
  m_isSettled = false;
  if (wasSeen) m_movedAt = frame;
}

bool PixelFit::IsCurrent(const Component& component) {
  Look(component);
  if (m_isSettled) return true;
  if (IsMoving()) return ScaleOf(m_place) <= m_scale * BLURRED;

  // Set before the answer is known: after a false, the next call at this place says true, so Renew
  // has to come in between.
  m_isSettled = true;
  if (!IsUpright(m_place)) return m_scale == ScaleOf(m_place);
  // Moved from x 10 to 13 the letters still lie texel on pixel, but not at 13.5.
  return m_isAligned && m_scale == m_place.a && IsWhole(m_place.x - m_fitted.x) &&
         IsWhole(m_place.y - m_fitted.y);
}

void PixelFit::Renew(const Component& component) {
  Look(component);
  m_fitted = m_place;
  m_scale = ChooseScale(component);
  m_isAligned = !IsMoving() && IsUpright(m_place) && m_scale == m_place.a;
}

float PixelFit::ChooseScale(const Component& component) const {
  const float seen = ScaleOf(m_place);
  const Canvas* const canvas = component.GetComponentInAncestors<Canvas>();
  const float usual = canvas ? canvas->Scale() : 1;
  if (!IsMoving() && seen > usual * TINY) return seen;
  // Beyond that the scale grows by steps of half a power of two: 1.3 times the usual becomes 1.41
  // times.
  if (m_scale > 0 && seen <= m_scale * BLURRED) return m_scale;
  // Growing letters take few steps, so that they share their pictures.
  return seen <= usual ? usual : usual * std::exp2(std::ceil(std::log2(seen / usual) * 2) / 2);
}
