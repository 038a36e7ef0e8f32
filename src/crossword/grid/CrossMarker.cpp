/*
 * Moves an icon from cell to cell as a child of a pooled marker. Populate only stores the
 * templates and sets the position; the icon is loaded when ShowObjective first needs it. It goes
 * back to the pool after a hiding that asked for release, or together with the marker. Tweens on
 * the icon are cancelled before it is handed back, so that they do not run on in its next use.
 */
#include "crossword/grid/CrossMarker.h"

#include "content/pools/AssetPoolManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/grid/ObjectiveMarker.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Particles.h"

REGISTER_TYPE(CrossMarker)

static constexpr float HIDDEN_ALPHA = 0.2f;

void CrossMarker::Populate(CrossSlotPanel& slotPanel, std::shared_ptr<CrossWord> word,
                           Template<> objectiveTemplate, Template<> pfxTemplate) {
  m_slotPanel = slotPanel;
  m_word = std::move(word);
  m_cell = m_word->GetHead().cell;
  m_objectiveTemplate = std::move(objectiveTemplate);
  m_pfxTemplate = std::move(pfxTemplate);

  Owner().name = ClassName(*this) + " (" + m_word->word + ")";
  Owner().SetParent(slotPanel.markerContainer.get());
  Place().SetAnchoredPosition(slotPanel.GetPosition(m_cell));
}

void CrossMarker::AssetPoolAwake() {
  // Kept for AssetPoolRelease, as Populate renames the object after its word.
  m_originalSceneObjectName = Owner().name;
}

void CrossMarker::AssetPoolRelease() {
  m_move.Cancel();
  ReleaseObjective();
  m_word = nullptr;
  Owner().name = m_originalSceneObjectName;
}

void CrossMarker::MoveTo(CrossCell cell, bool tweenMove) {
  m_cell = cell;
  m_move.Cancel();
  m_move = Tween::Move(Owner(), m_slotPanel->GetPosition(cell), TWEEN_MOVE_TIME);
  m_move.SetEase(Ease::CircInOut);
  // Comes before the Finish calls, because it starts the tween that m_scaling holds. Without
  // tweenMove both tweens are started and ended at once.
  ShowObjective();
  if (tweenMove) return;
  m_move.Finish();
  m_scaling.Finish();
}

void CrossMarker::ShowObjective() {
  if (!m_objectiveTransform) LoadObjective();
  if (m_objectiveTransform) TweenObjective(1, PERCENTAGE_OF_MAX_SCALE);
}

void CrossMarker::HideObjective(bool release) {
  if (!m_objectiveTransform) return;
  Tween& hiding = TweenObjective(HIDDEN_ALPHA, 0);
  // Waits for the shrinking to end, so that the icon does not vanish at once. Without release it
  // stays loaded for the next ShowObjective.
  if (release) hiding.OnComplete(Bound(*this, [this] { ReleaseObjective(); }));
}

/// Takes over from the motion before it: a hiding that ran on would release an icon that shows again.
Tween& CrossMarker::TweenObjective(float alpha, float scale) {
  Tween::CancelAll(*m_objectiveTransform);
  if (auto* group = m_objectiveTransform->GetComponent<Group>())
    Tween::Alpha(*group, alpha, TWEEN_ALPHA_TIME).SetEase(Ease::CircIn);
  m_scaling = Tween::Scale(*m_objectiveTransform, {scale, scale}, TWEEN_SCALE_TIME);
  return m_scaling.SetEase(Ease::CircIn);
}

void CrossMarker::PlayCollectionPFX() {
  SceneObject* effect = LoadChild(m_pfxTemplate);
  auto* particles = effect ? effect->GetComponent<Particles>() : nullptr;
  if (!particles) return;
  particles->Play();
  AssetPoolManager::instance().ReleaseAsset(*effect, particles->TotalDuration());
}

SceneObject* CrossMarker::LoadChild(const Template<>& childTemplate) {
  SceneObject* child = childTemplate ? AssetPoolManager::instance().LoadAsset(childTemplate) : nullptr;
  if (!child) return nullptr;
  child->SetParent(&Owner());
  child->placement.SetLocalPosition({});
  return child;
}

void CrossMarker::LoadObjective() {
  m_objectiveTransform = LoadChild(m_objectiveTemplate);
  if (!m_objectiveTransform) return;
  // Starts from nothing, so that TweenObjective lets a new icon grow to 0.75.
  m_objectiveTransform->placement.SetScale(0);
  if (auto* picture = m_objectiveTransform->GetComponent<ObjectiveMarker>())
    picture->PopulateWithCurrentStage();
}

void CrossMarker::ReleaseObjective() {
  if (!m_objectiveTransform) return;
  Tween::CancelAll(*m_objectiveTransform);
  // Empties m_objectiveTransform too, so a second release returns early and the next ShowObjective
  // loads anew.
  AssetPoolManager::instance().ReleaseAsset(std::exchange(m_objectiveTransform, {}));
}
