#include "modes/campaign/rows/PuzzleSlotCell.h"

#include <fmt/core.h>

#include "content/animation/AnimatorParameterNames.h"
#include "content/animation/QuorvaAnimator.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(PuzzleSlotCell)
REGISTER_TYPE(PuzzleSlotCellLayout)

void PuzzleSlotCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  ReleaseMechanicAsset();
  m_index = data->index;
  SetSpellTile(nullptr);
  SetHintLetter(0);
  ApplyMechanic(data->mechanic);
}

void PuzzleSlotCell::HideSlot() {
  if (m_mechanicApplicator) RemoveMechanic(/*releaseAsset=*/true);
  if (slotAnimator) slotAnimator->SetBool(AnimatorParameterNames::PUZZLE_SLOT_HIDE, true);
}

// --- its mechanic

IPuzzleSlotMechanic* PuzzleSlotCell::GetAppliedMechanic() const {
  return m_mechanicApplicator && m_mechanicApplicator->applied() ? &m_mechanicApplicator->mechanic()
                                                                 : nullptr;
}

bool PuzzleSlotCell::CanBeTriggeredByItem() const {
  const IPuzzleSlotMechanic* mechanic = GetAppliedMechanic();
  return mechanic && mechanic->GetPuzzleSlotItemTriggerType() != PuzzleSlotItemTriggerType::None;
}

void PuzzleSlotCell::ApplyMechanic(const std::shared_ptr<IPuzzleSlotMechanic>& mechanic) {
  if (m_mechanicApplicator)
    return Log::Warning("Cannot apply mechanic; a mechanic is already applied.", this);

  if (mechanic) m_mechanicApplicator = mechanic->GetApplicator(*this);
  if (m_mechanicApplicator) m_mechanicApplicator->Apply();
  LoadMechanicAsset();
  RefreshMechanicLabels();
}

void PuzzleSlotCell::RemoveMechanic(bool releaseAsset) {
  if (!m_mechanicApplicator) return Log::Warning("Cannot remove mechanic; a mechanic is not applied.", this);

  std::exchange(m_mechanicApplicator, nullptr)->Remove();
  if (releaseAsset) ReleaseMechanicAsset();
  if (auto* animator =
          m_mechanicSceneObject ? m_mechanicSceneObject->GetComponent<QuorvaAnimator>() : nullptr)
    animator->SetBool(AnimatorParameterNames::PUZZLE_MECHANIC_ACTIVATE, true);
  RefreshMechanicLabels();
}

void PuzzleSlotCell::LoadMechanicAsset() {
  if (!mechanicHolder) return;
  ReleaseMechanicAsset(ACTIVATION_TIME);  // a crate that is still bursting
  m_mechanicSceneObject = m_mechanicApplicator ? m_mechanicApplicator->LoadAsset() : nullptr;
  if (m_mechanicSceneObject) m_mechanicSceneObject->SetParent(mechanicHolder.get());
}

void PuzzleSlotCell::ReleaseMechanicAsset(float delay) {
  if (m_mechanicSceneObject) AssetPoolManager::instance().ReleaseAsset(m_mechanicSceneObject, delay);
  m_mechanicSceneObject = nullptr;
}

void PuzzleSlotCell::RefreshMechanicLabels() {
  RefreshArmor();
  RefreshCounter();
  RefreshMechanicValue();
  RefreshSceneObjectName();
}

void PuzzleSlotCell::RefreshArmor() {
  ShowAmount(armorBadge, armorText, &IPuzzleSlotMechanicApplicator::armor);
}

void PuzzleSlotCell::RefreshCounter() {
  ShowAmount(counterBadge, counterText, &IPuzzleSlotMechanicApplicator::counter);
}

void PuzzleSlotCell::RefreshMechanicValue() {
  ShowAmount(mechanicValueBadge, mechanicValueText, &IPuzzleSlotMechanicApplicator::GetMechanicValue);
}

void PuzzleSlotCell::ShowAmount(const Ref<SceneObject>& badge, const Ref<Label>& label,
                                int (IPuzzleSlotMechanicApplicator::*amountOf)() const) const {
  const int amount = GetAppliedMechanic() ? (*m_mechanicApplicator.*amountOf)() : 0;
  if (badge) badge->SetActive(amount > 0);
  if (label && amount > 0) label->SetText(std::to_string(amount));
}

void PuzzleSlotCell::RefreshSceneObjectName() {
  const IPuzzleSlotMechanic* mechanic = GetAppliedMechanic();
  Owner().name =
      fmt::format("{} ({}:{})", ClassName(*this), m_index, mechanic ? mechanic->GetName() : "null");
}

// --- the word being spelled

void PuzzleSlotCell::SetSpellTile(const Ref<PlateTile>& tile) {
  m_spellTile = tile;
  const AlphaEntry* letter = tile ? tile->alphaEntry().get() : nullptr;
  if (spellText) {
    spellText->SetText(letter ? std::string(1, letter->letter) : "");
    spellText->Owner().SetActive(letter != nullptr);
  }
  if (hintText) hintText->Owner().SetActive(!tile);
  ShowTileMechanic();
  MakeRoomForLetter();
}

int PuzzleSlotCell::GetSpellTilePoints() const {
  return m_spellTile && m_spellTile->alphaEntry() ? m_spellTile->alphaEntry()->points : 0;
}

std::shared_ptr<IPuzzleTileMechanic> PuzzleSlotCell::GetAppliedSpellTileMechanic() const {
  return m_spellTile ? m_spellTile->GetAppliedMechanic() : nullptr;
}

void PuzzleSlotCell::ShowTileMechanic() {
  if (!tileMechanicImage) return;
  const auto mechanic = GetAppliedSpellTileMechanic();
  const bool applies =
      mechanic && m_mechanicApplicator && mechanic->DoesApplyToSlotMechanic(*m_mechanicApplicator);
  if (applies) tileMechanicImage->SetSprite(mechanic->GetIcon());
  tileMechanicImage->Owner().SetActive(applies);
}

void PuzzleSlotCell::SetHintLetter(char letter) {
  const bool isNew = letter != 0 && letter != m_hintLetter;  // it is set again with every tile of a swipe
  m_hintLetter = letter;
  MakeRoomForLetter();
  if (hintText) hintText->SetText(letter ? std::string(1, letter) : "");
  if (isNew && hintAnimator) hintAnimator->SetTrigger(AnimatorParameterNames::PUZZLE_SLOT_HINT);
}

void PuzzleSlotCell::MakeRoomForLetter() {
  if (!slotAnimator) return;
  slotAnimator->SetBool("Spelled", bool(m_spellTile));
  slotAnimator->SetBool("Lettered", m_spellTile || m_hintLetter);
}

void PuzzleSlotCell::RefreshMechanicTriggerability(int spelledWordLength) {
  if (!m_mechanicApplicator) return;
  // No word stops short of a gate as well, but nothing is about to happen then.
  if (spelledWordLength == 0 ||
      !m_mechanicApplicator->CanTriggerEffectOnWordSpelledCurrent(spelledWordLength))
    ResetBackgroundImageColor();
  else
    SetBackgroundImageColor(m_mechanicApplicator->armor() > 0 ? canDecrementArmorColor
                                                              : canTriggerMechanicColor);
}

void PuzzleSlotCell::SetBackgroundImageColor(const Color& color) {
  if (backgroundImage) backgroundImage->SetColor(color);
}

// --- as the target of an item

void PuzzleSlotCell::SetSortingLayer(const std::string& layerName) {
  for (const Ref<Layer>& canvas : {overlayCanvas, clickCanvas}) {
    if (!canvas) continue;
    canvas->layer = layerName;
    canvas->overrides = true;
  }
}

void PuzzleSlotCell::RestoreSortingLayer() {
  for (const Ref<Layer>& canvas : {overlayCanvas, clickCanvas})
    if (canvas) canvas->overrides = false;
}

void PuzzleSlotCell::SetClickEvent(PuzzleSlotCellDelegate onClick) {
  m_onClickEvent = std::move(onClick);
  if (clickCanvas) clickCanvas->Owner().SetActive(bool(m_onClickEvent));
}

void PuzzleSlotCell::OnClick() {
  if (m_onClickEvent) m_onClickEvent(*this);
}

// --- the pool

void PuzzleSlotCell::AssetPoolAwake() {
  m_originalSceneObjectName = Owner().name;
  if (backgroundImage) m_originalBackgroundImageColor = backgroundImage->GetColor();
  SetClickEvent(nullptr);
}

void PuzzleSlotCell::AssetPoolRelease() {
  Owner().name = m_originalSceneObjectName;
  data = nullptr;
  m_index = 0;
  SetSpellTile(nullptr);
  SetHintLetter(0);
  if (m_mechanicApplicator) std::exchange(m_mechanicApplicator, nullptr)->Remove();
  ReleaseMechanicAsset();
  ResetBackgroundImageColor();
  RestoreSortingLayer();
}
