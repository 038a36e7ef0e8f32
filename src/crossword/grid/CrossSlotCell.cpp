/*
 * Shows one letter of the grid as a pooled widget with three kinds of state: the letter or its
 * hint, a mechanic with an asset of its own, and the buttons and sorting used while an item picks
 * a target. Populate sets the letter up hidden and later calls reveal it. AssetPoolRelease undoes
 * the mechanic, callback, confirm button, sorting and name, so that the next use does not inherit
 * them.
 */
#include "crossword/grid/CrossSlotCell.h"

#include "content/animation/ParticleSystemGroup.h"
#include "content/pools/AssetPoolManager.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(CrossSlotCell)

void CrossSlotCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  Owner().name = GetId();
  SetText(spellText, std::string(1, letter()));
  SetText(hintText, std::string(1, letter()));
  SetLetterVisible(false);
  SetHintLetterVisible(false);
}

void CrossSlotCell::AssetPoolAwake() {
  m_originalAssetPoolName = Owner().name;
}

void CrossSlotCell::AssetPoolRelease() {
  RemoveMechanic(/*releaseAsset=*/true);
  SetOnCellClickCallback(nullptr);
  SetConfirmButtonVisible(false);
  RestoreSortingLayer();
  Owner().name = m_originalAssetPoolName;
}

// --- the letter

void CrossSlotCell::SetLetterVisible(bool visible) {
  // The old state picks the motion: a letter that was hidden appears, one that already showed
  // fidgets. The hint gives way to the letter and does not come back when the letter is hidden.
  const bool wasVisible = std::exchange(m_letterVisible, visible);
  SetActive(letterFace, visible);
  if (!visible) return;

  SetHintLetterVisible(false);
  letterAnimator->SetTrigger(wasVisible ? "Fidget" : "Appear");
}

void CrossSlotCell::SetHintLetterVisible(bool visible) {
  m_hintLetterVisible = visible;
  SetActive(hintText, visible);
}

void CrossSlotCell::SkipAnimations() {
  animator->Play("Shown");
  // SetLetterVisible may have left this trigger pending, and it would start the appearance after
  // the jump to the end.
  letterAnimator->ResetTrigger("Appear");
  if (m_letterVisible) letterAnimator->Play("Found");
  if (m_hintLetterVisible)
    hintText->GetComponent<Animator>()->Play("Appear", /*layer=*/0, /*normalisedTime=*/1);
  for (Animator* part : mechanicContainer->GetComponentsInChildren<Animator>())
    part->ResetTrigger("CrossMechanicActivate");
}

void CrossSlotCell::PlayPFXByTemplateName(const std::string& name) {
  ParticleSystemGroup::PlayPooled(name, Owner(), PFX_ASSET_POOL_RELEASE_DELAY);
}

// --- the mechanic

void CrossSlotCell::ApplyMechanic(const std::shared_ptr<ICrossMechanic>& mechanic,
                                  std::shared_ptr<CrossWord> word) {
  // One mechanic at a time: RemoveMechanic has to come before another is applied.
  if (m_mechanicApplicator)
    return Log::Warning("Cannot apply mechanic; a mechanic is already applied.", this);
  if (mechanic) m_mechanicApplicator = mechanic->GetApplicator(mechanic, std::move(word), *this);
  if (!m_mechanicApplicator) return;

  LoadMechanicAsset();  // first, so that there is something to animate
  m_mechanicApplicator->Apply();
}

void CrossSlotCell::RemoveMechanic(bool releaseAsset) {
  // The member is emptied before Remove runs, so a call back into the cell finds no mechanic.
  // Without releaseAsset the asset stays in the container until the next load or release.
  if (const auto applicator = std::exchange(m_mechanicApplicator, nullptr)) applicator->Remove();
  if (releaseAsset) ReleaseMechanicAsset();
}

void CrossSlotCell::LoadMechanicAsset() {
  // Clears an asset that RemoveMechanic left behind when told not to release it.
  ReleaseMechanicAsset();
  m_mechanicSceneObject = m_mechanicApplicator->LoadAsset();
  if (!m_mechanicSceneObject) return;
  SetActive(mechanicContainer, true);
  m_mechanicSceneObject->SetParent(mechanicContainer.get());
}

void CrossSlotCell::ReleaseMechanicAsset() {
  if (m_mechanicSceneObject)
    AssetPoolManager::instance().ReleaseAsset(std::exchange(m_mechanicSceneObject, {}));
  SetActive(mechanicContainer, false);
}

// --- as the target of an item

void CrossSlotCell::SetOnCellClickCallback(CrossSlotCellDelegate callback) {
  m_clickCallback = std::move(callback);
  // An empty callback hides the button, so that the cell offers a click only while somebody waits
  // for one.
  SetActive(button, m_clickCallback != nullptr);
}

void CrossSlotCell::SetConfirmButtonVisible(bool visible) {
  SetActive(confirmButton, visible);
}

bool CrossSlotCell::IsConfirmButtonVisible() const {
  return confirmButton && confirmButton->Owner().IsActiveSelf();
}

void CrossSlotCell::OverrideSorting(const std::string& layerName, int order) {
  overlayCanvas->layer = layerName;
  overlayCanvas->order = order;
  overlayCanvas->overrides = true;
}

void CrossSlotCell::RestoreSortingLayer() {
  overlayCanvas->overrides = false;
}

void CrossSlotCell::OnCellClick() {
  if (const auto callback = m_clickCallback) callback(*this);  // a copy: it may take itself off
}
