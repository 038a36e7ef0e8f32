#include "ui/widgets/MirroredInLandscape.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(MirroredInLandscape)

namespace {

constexpr float OVERLAP = 2;      // or the sky would shine through where two pictures meet
constexpr float SKY_STRETCH = 8;  // so that a window may be higher than a phone, and see one colour alone

}  // namespace

void MirroredInLandscape::OnStart() {
  m_original = Owner().GetComponent<Image>();
  if (!m_original || ViewManager::GetCanvasTypeToLoad() != CanvasType::Landscape) return;

  if (upwards) return AddWing({0, 1}, {1, 1 + SKY_STRETCH}, {});
  for (const float side : {-1.f, 1.f}) AddWing({side, 0}, {side + 1, 1}, {-side * OVERLAP, 0});
}

void MirroredInLandscape::AddWing(Vector2 anchorMin, Vector2 anchorMax, Vector2 shift) {
  SceneObject& wing = SceneObject::Create("Wing", &Owner());
  wing.placement.SetAnchors(anchorMin, anchorMax);
  wing.placement.SetSizeDelta({0, 0});
  wing.placement.SetAnchoredPosition(shift);

  auto& image = wing.AddComponent<Image>();
  image.SetSprite(m_original->GetSprite());
  image.SetCatchesTaps(false);
  image.SetFlipped(/*horizontally=*/!upwards, /*vertically=*/upwards);
  m_wings.emplace_back(&image);
}

/// Dusk tints the layers of a scene.
void MirroredInLandscape::OnLateFrame() {
  for (const Ref<Image>& wing : m_wings)
    if (wing && m_original) wing->SetColor(m_original->GetColor());
}
