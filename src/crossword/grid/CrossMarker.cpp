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
  m_pointer = m_word->GetHead();
  m_objectiveTemplate = std::move(objectiveTemplate);
  m_pfxTemplate = std::move(pfxTemplate);

  Owner().name = ClassName(*this) + " (" + m_word->word + ")";
  Owner().SetParent(slotPanel.markerContainer.get());
  Place().SetAnchoredPosition(slotPanel.GetPosition(m_pointer.cell));
}

void CrossMarker::AssetPoolAwake() {
  m_originalSceneObjectName = Owner().name;
}

void CrossMarker::AssetPoolRelease() {
  m_move.Cancel();
  ReleaseObjective();
  ReleasePfx(0);
  m_word = nullptr;
  Owner().name = m_originalSceneObjectName;
}

// --- walking

CrossSlotCell* CrossMarker::GetCell() const {
  return m_word && m_word->Contains(m_pointer.cell) ? m_slotPanel->GetCell(m_pointer.cell) : nullptr;
}

bool CrossMarker::IsOnVisibleLetter() const {
  return GetCell() && GetCell()->IsLetterVisible();
}

bool CrossMarker::IsOnMechanic() const {
  return GetCell() && GetCell()->mechanicApplicator();
}

void CrossMarker::MoveOffHintLetter() {
  if (!GetCell() || !GetCell()->IsHintLetterVisible()) return;
  for (CrossPointer ahead = m_pointer; m_word->Contains(ahead.cell); ahead.MoveNext()) {
    if (!m_slotPanel->GetCell(ahead.cell)->IsBlank()) continue;
    m_pointer = ahead;
    return;
  }
}

void CrossMarker::MoveNextAndRefresh() {
  if (!m_word) return Log::Warning("Cannot move next and refresh; pointer is null.", this);
  MoveNext();
  Refresh(/*tweenMove=*/true);
}

void CrossMarker::Refresh(bool tweenMove) {
  if (!m_word || !m_slotPanel->grid().Contains(m_pointer.cell))
    return Log::Warning("Cannot refresh; pointer, or pointer.cell is null.", this);

  m_move.Cancel();
  m_move = Tween::Move(Owner(), m_slotPanel->GetPosition(m_pointer.cell), TWEEN_MOVE_TIME);
  m_move.SetEase(Ease::CircInOut);
  if (!tweenMove) m_move.Finish();

  if (GetCell() && !IsOnVisibleLetter())
    ShowObjective();
  else
    HideObjective(/*release=*/false);
}

// --- looks

void CrossMarker::ShowObjective() {
  if (!m_objectiveTransform) LoadObjective();
  if (m_objectiveTransform) TweenObjective(1, PERCENTAGE_OF_MAX_SCALE);
}

void CrossMarker::HideObjective(bool release) {
  if (!m_objectiveTransform) return;
  Tween& hiding = TweenObjective(HIDDEN_ALPHA, 0);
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

void CrossMarker::PlayCollectionPFX(bool release) {
  if (!m_pfxSystem)
    if (SceneObject* effect = LoadChild(m_pfxTemplate)) m_pfxSystem = effect->GetComponent<Particles>();
  if (!m_pfxSystem) return;

  m_pfxSystem->Play();
  if (release) ReleasePfx(m_pfxSystem->TotalDuration());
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
  m_objectiveTransform->placement.SetScale(0);
  if (auto* picture = m_objectiveTransform->GetComponent<ObjectiveMarker>())
    picture->PopulateWithCurrentStage();
}

void CrossMarker::ReleaseObjective() {
  if (!m_objectiveTransform) return;
  Tween::CancelAll(*m_objectiveTransform);
  AssetPoolManager::instance().ReleaseAsset(std::exchange(m_objectiveTransform, {}));
}

void CrossMarker::ReleasePfx(float delay) {
  if (m_pfxSystem) AssetPoolManager::instance().ReleaseAsset(std::exchange(m_pfxSystem, {})->Owner(), delay);
}
