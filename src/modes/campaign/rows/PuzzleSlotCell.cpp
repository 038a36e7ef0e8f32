/*
 * Runs a slot's mechanic and shows it, with the state kept apart from the picture. ApplyMechanic
 * and RemoveMechanic change m_mechanicApplicator at once, and DidChangeMechanic queues a snapshot
 * of the result. ShowMechanicChanges later plays the queue through ShowMechanic, which compares
 * each snapshot with m_shownApplicator to tell a new number from a new or vanished mechanic.
 * Letters, hints and background colour are set directly, without the queue. Populate and
 * AssetPoolRelease both clear the slot through ForgetMechanic.
 */
#include "modes/campaign/rows/PuzzleSlotCell.h"

#include <fmt/core.h>

#include "content/animation/AnimatorParameterNames.h"
#include "content/animation/QuorvaAnimator.h"
#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(PuzzleSlotCell)
REGISTER_TYPE(PuzzleSlotCellLayout)

void PuzzleSlotCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  m_index = data->index;
  SetSpellTile(nullptr);
  SetHintLetter(0);
  // ApplyMechanic refuses a slot that already has an applicator, so the old one must go first.
  ForgetMechanic();
  ApplyMechanic(data->mechanic);
  // Shows the starting state without the waits of ShowMechanicChanges.
  for (const MechanicChange& change : std::exchange(m_mechanicChanges, {})) ShowMechanic(change);
}

void PuzzleSlotCell::HideSlot() {
  if (m_mechanicApplicator) ForgetMechanic();  // one that has just gone off is still to be seen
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
  // The applicator is stored before it is applied, so code that asks the slot during Apply already
  // finds it.
  if (m_mechanicApplicator) m_mechanicApplicator->Apply();
  DidChangeMechanic("");
}

void PuzzleSlotCell::RemoveMechanic(const std::string& sound) {
  if (!m_mechanicApplicator) return Log::Warning("Cannot remove mechanic; a mechanic is not applied.", this);

  // The slot is empty before Remove runs, and the exchanged pointer keeps the applicator alive
  // until Remove returns.
  std::exchange(m_mechanicApplicator, nullptr)->Remove();
  DidChangeMechanic(sound);
}

/// At once, and without a trace.
void PuzzleSlotCell::ForgetMechanic() {
  if (m_mechanicApplicator) std::exchange(m_mechanicApplicator, nullptr)->Remove();
  // Cleared after Remove, so that anything it may have queued is dropped as well.
  m_mechanicChanges.clear();
  ReleaseMechanicAsset();
  // With both sides null, ShowMechanic only hides the badges and returns before the activation
  // animation.
  m_shownApplicator = nullptr;
  ShowMechanic({});
}

void PuzzleSlotCell::DidChangeMechanic(const std::string& sound) {
  // The numbers are copied now because the applicator may change again before its turn: armor hit
  // twice from 2 is shown as 1 and then 0.
  MechanicChange change{.applicator = m_mechanicApplicator, .sound = sound};
  if (m_mechanicApplicator) {
    change.armor = m_mechanicApplicator->armor();
    change.counter = m_mechanicApplicator->counter();
    change.value = m_mechanicApplicator->GetMechanicValue();
  }
  m_mechanicChanges.push_back(std::move(change));
  RefreshSceneObjectName();
}

Routine PuzzleSlotCell::ShowMechanicChanges() {
  // Takes the whole list out first, so changes queued during a wait land in a new list and wait
  // for the next call.
  for (const MechanicChange& change : std::exchange(m_mechanicChanges, {})) {
    // Must be compared before ShowMechanic, which updates m_shownApplicator. A mere change of
    // numbers causes no wait.
    const bool goesOff = m_shownApplicator != change.applicator;
    ShowMechanic(change);
    if (goesOff) co_await Seconds(TRIGGER_WAIT);
  }
}

static void ShowAmount(const Ref<SceneObject>& badge, const Ref<Label>& label, int amount) {
  // At 0 or below the badge is hidden and the label keeps its old text.
  if (badge) badge->SetActive(amount > 0);
  if (label && amount > 0) label->SetText(std::to_string(amount));
}

void PuzzleSlotCell::ShowMechanic(const MechanicChange& change) {
  ShowAmount(armorBadge, armorText, change.armor);
  ShowAmount(counterBadge, counterText, change.counter);
  ShowAmount(mechanicValueBadge, mechanicValueText, change.value);
  if (!change.sound.empty()) AudioManager::instance().PlayEffect(change.sound);
  // The same applicator means that only its numbers changed, so the asset stays as it is.
  if (std::exchange(m_shownApplicator, change.applicator) == change.applicator) return;

  if (auto* animator =
          m_mechanicSceneObject ? m_mechanicSceneObject->GetComponent<QuorvaAnimator>() : nullptr)
    animator->SetBool(AnimatorParameterNames::PUZZLE_MECHANIC_ACTIVATE, true);
  // After a removal the old asset stays in m_mechanicSceneObject to play its animation, until a
  // new mechanic or ForgetMechanic releases it.
  if (!change.applicator || !mechanicHolder) return;

  ReleaseMechanicAsset(ACTIVATION_TIME);  // a crate that is still bursting
  m_mechanicSceneObject = change.applicator->LoadAsset();
  if (m_mechanicSceneObject) m_mechanicSceneObject->SetParent(mechanicHolder.get());
}

void PuzzleSlotCell::ReleaseMechanicAsset(float delay) {
  if (m_mechanicSceneObject) AssetPoolManager::instance().ReleaseAsset(m_mechanicSceneObject, delay);
  // Let go of even when the release is delayed, so that the next asset can take its place at once.
  m_mechanicSceneObject = nullptr;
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
  // A spelled tile covers the hint; the hint's text is kept and comes back when the tile goes.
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
  // The icon shows only when the tile's mechanic acts on the one in this slot, so a plain slot
  // never shows it.
  const bool applies =
      mechanic && m_mechanicApplicator && mechanic->DoesApplyToSlotMechanic(*m_mechanicApplicator);
  if (applies) tileMechanicImage->SetSprite(mechanic->GetIcon());
  tileMechanicImage->Owner().SetActive(applies);
}

void PuzzleSlotCell::SetHintLetter(char letter) {
  // Setting 0 in between makes the same letter count as new again.
  const bool isNew = letter != 0 && letter != m_hintLetter;  // it is set again with every tile of a swipe
  m_hintLetter = letter;
  MakeRoomForLetter();
  if (hintText) hintText->SetText(letter ? std::string(1, letter) : "");
  if (isNew && hintAnimator) hintAnimator->SetTrigger(AnimatorParameterNames::PUZZLE_SLOT_HINT);
}

void PuzzleSlotCell::MakeRoomForLetter() {
  if (!slotAnimator) return;
  slotAnimator->SetBool("Spelled", bool(m_spellTile));
  // A hint alone sets this one but not "Spelled"; a tile sets both.
  slotAnimator->SetBool("Lettered", m_spellTile || m_hintLetter);
}

void PuzzleSlotCell::RefreshMechanicTriggerability(int spelledWordLength) {
  // No word stops short of a gate as well, but nothing is about to happen then.
  if (!m_mechanicApplicator || spelledWordLength == 0 ||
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
  // Both canvases move together, so the slot's overlay and its tap area end up on the same layer.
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
  // An empty handler switches the canvas off, so the slot stops catching taps.
  if (clickCanvas) clickCanvas->Owner().SetActive(bool(m_onClickEvent));
}

void PuzzleSlotCell::OnClick() {
  if (m_onClickEvent) m_onClickEvent(*this);
}

// --- the pool

void PuzzleSlotCell::AssetPoolAwake() {
  m_originalSceneObjectName = Owner().name;
  // ResetBackgroundImageColor returns to this colour, so it has to be read before any highlight is
  // set.
  if (backgroundImage) m_originalBackgroundImageColor = backgroundImage->GetColor();
  SetClickEvent(nullptr);
}

void PuzzleSlotCell::AssetPoolRelease() {
  Owner().name = m_originalSceneObjectName;
  data = nullptr;
  m_index = 0;
  SetSpellTile(nullptr);
  SetHintLetter(0);
  // Drops the applicator and the asset without delay, so neither stays with a slot that is back in
  // the pool.
  ForgetMechanic();
  ResetBackgroundImageColor();
  RestoreSortingLayer();
}
