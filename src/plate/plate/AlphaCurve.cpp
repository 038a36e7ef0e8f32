/*
 * Draws the trail of a swipe. Tiles come and go as nodes, and Draw turns their current positions,
 * in the order in which they were added, and then the finger's into points in the line's own
 * space. Populate has to run first, as Draw does nothing without the line.
 */
#include "plate/plate/AlphaCurve.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/drawing/Line.h"
#include "engine/scene/SceneObject.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(AlphaCurve)

void AlphaCurve::Populate() {
  if (!m_line) CreateLine();
  ToggleParticleEffect(false);
}

void AlphaCurve::CreateLine() {
  m_line = SceneObject::Create("Line", &Owner()).AddComponent<Line>();
  m_line->Owner().SetSiblingIndex(0);  // below the particles
  m_line->SetSprites(lineTexture, capTexture);
  m_line->SetSegments(lineSegments);
  m_line->SetWidth(float(lineWidth));
  m_line->SetColor(lineColor);
}

void AlphaCurve::AddNode(PlateTile& tile) {
  // A tile that is already in the trail keeps its first place.
  if (!GetNode(tile)) m_curveNodes.push_back({tile});
}

const AlphaCurve::AlphaCurveNode* AlphaCurve::GetNode(const PlateTile& tile) const {
  const auto found = std::ranges::find_if(m_curveNodes, [&](const auto& node) { return node.tile == &tile; });
  // Points into the vector, so adding or removing nodes can invalidate it.
  return found == m_curveNodes.end() ? nullptr : &*found;
}

void AlphaCurve::RemoveNode(const PlateTile& tile) {
  std::erase_if(m_curveNodes, [&](const auto& node) { return node.tile == &tile; });
}

void AlphaCurve::ClearNodes() {
  m_curveNodes.clear();
  Draw();
}

void AlphaCurve::Draw() {
  if (!m_line || !drawCurve) return;

  std::vector<Vector2> points;
  for (const AlphaCurveNode& node : m_curveNodes)
    if (node.tile) points.push_back(m_line->Place().ToLocal(node.tile->Place().Position()));
  // The finger gets a point only behind at least one tile: three tiles give four points, no tiles
  // give none, which empties the line and hides the particles.
  if (!points.empty()) {
    points.push_back(m_line->Place().ToLocal(finger));
    AttachParticleEffectToMouse();
  }
  ToggleParticleEffect(!points.empty());
  // Leaves the line alone while neither tiles nor finger have moved.
  if (points != m_line->Points()) m_line->SetPoints(std::move(points));
}

void AlphaCurve::ToggleParticleEffect(bool active) {
  if (particleEffect) particleEffect->SetActive(active);
}

void AlphaCurve::AttachParticleEffectToMouse() {
  if (particleEffect) particleEffect->placement.SetPosition(finger);
}
