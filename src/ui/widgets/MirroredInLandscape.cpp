#include "ui/widgets/MirroredInLandscape.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(MirroredInLandscape)

namespace {

constexpr float OVERLAP = 2;  // or the sky would shine through where two pictures meet

}  // namespace

void MirroredInLandscape::OnStart() {
  m_original = Owner().GetComponent<Image>();
  if (!m_original || ViewManager::GetCanvasTypeToLoad() != CanvasType::Landscape) return;

  for (const float side : {-1.f, 1.f}) {
    SceneObject& wing = SceneObject::Create("Wing", &Owner());
    wing.placement.SetAnchors({side, 0}, {side + 1, 1});
    wing.placement.SetSizeDelta({0, 0});
    wing.placement.SetAnchoredPosition({-side * OVERLAP, 0});

    auto& image = wing.AddComponent<Image>();
    image.SetSprite(m_original->GetSprite());
    image.SetCatchesTaps(false);
    image.SetFlipped(/*horizontally=*/true);
    m_wings.emplace_back(&image);
  }
}

/// Dusk tints the layers of a scene.
void MirroredInLandscape::OnLateFrame() {
  for (const Ref<Image>& wing : m_wings)
    if (wing && m_original) wing->SetColor(m_original->GetColor());
}
