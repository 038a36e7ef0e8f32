/*
 * Takes an item from the tap on its button to the board's next move. An aimed item darkens the
 * screen, lifts its possible targets above a tint and waits for a tap, which leaves the target on
 * the level screen before the item is used. Afterwards the panel compares the plate with the
 * current row to decide whether the row must be resolved, dropped and followed by a new plate. The
 * target is shared state, so it has to be cleared after each use.
 */
#include "modes/campaign/board/PuzzleItemButtonPanel.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "foundation/util/Lists.h"
#include "modes/campaign/board/BasePuzzleLevelScreen.h"
#include "modes/campaign/mechanics/PuzzleTriggerMechanicsScreenMechanic.h"
#include "modes/campaign/rows/PuzzleRowPanel.h"
#include "plate/mechanics/HintScreenMechanic.h"

REGISTER_TYPE(PuzzleItemButtonPanel)

using SlotItem = PuzzleSlotTriggerMechanicsScreenMechanic;
using RowItem = PuzzleRowTriggerMechanicsScreenMechanic;

bool PuzzleItemButtonPanel::CanTryUseItem(const ItemButtonCell& itemButton) const {
  const BasePuzzleLevelScreen* board = levelScreen();
  if (IsTransitioningFocus() || !board || !board->rowPanel) return false;
  // Turn::Target passes as well as Turn::Word, so only the board's own turn and a falling row
  // block the items.
  if (board->rowPanel->isDroppingRow() || board->GetTurn() == BasePuzzleLevelScreen::Turn::Board)
    return false;

  const bool isHint = dynamic_cast<HintScreenMechanic*>(itemButton.itemScreenMechanic().get());
  return !isHint || !board->plateEntry().IsFullyHinted();  // it would be paid for, and show nothing
}

// --- aiming

template <class Mechanic>
bool PuzzleItemButtonPanel::IsAiming() const {
  // The cast yields null for no item as well as for one of another kind, so the turn is only
  // looked at when the right kind is in use.
  return dynamic_cast<Mechanic*>(GetCurrentItemMechanic()) &&
         levelScreen()->GetTurn() == BasePuzzleLevelScreen::Turn::Target;
}

void PuzzleItemButtonPanel::OnDarkenScreen() {
  levelScreen()->CancelSwipe();  // another finger's, whose letters would count as a word
  levelScreen()->FadeFeedbackText();
  SetTargetPrompt("PuzzleItemButtonPanel_ChooseTarget");  // which may be a whole row
  // A slot item lifts the single slots and a row item the whole rows; what isn't lifted stays
  // under the tint and gets no click event here.
  for (const Ref<PuzzleRowCell>& row : levelScreen()->rowPanel->GetActiveRows()) {
    if (IsAiming<SlotItem>()) RaiseSlots(*row);
    if (IsAiming<RowItem>()) RaiseRow(*row);
  }
  FadeRowPanelTint(ROW_PANEL_TINT_ALPHA);
}

void PuzzleItemButtonPanel::RaiseSlots(PuzzleRowCell& row) {
  for (const Ref<PuzzleSlotCell>& slot : row.GetCells()) {
    slot->SetSortingLayer(DARKEN_SCREEN_SORTING_LAYER);
    slot->SetClickEvent(Bound(*this, [this](PuzzleSlotCell& target) { OnSlotClicked(target); }));
    // Remembered so that RemoveCanvasOverrideSorting can put back the layer and take off the click
    // event.
    m_slots.push_back(slot);
  }
}

void PuzzleItemButtonPanel::RaiseRow(PuzzleRowCell& row) {
  row.SetSortingLayer(DARKEN_SCREEN_SORTING_LAYER);
  row.SetClickEvent(Bound(*this, [this](PuzzleRowCell& target) { OnRowClicked(target); }));
  m_rows.push_back(row);
}

void PuzzleItemButtonPanel::FadeRowPanelTint(float alpha) {
  if (!m_imageRowPanelTint) {
    SceneObject& tint = SceneObject::Create("Tint", &levelScreen()->rowPanel->Owner());
    tint.placement.Stretch();
    m_imageRowPanelTint = tint.AddComponent<Image>();
    // The tint covers the whole row panel and must let taps through.
    m_imageRowPanelTint->SetCatchesTaps(false);
    m_imageRowPanelTint->SetColor({0, 0, 0, 0});
  }
  // A fade still under way is stopped first, or darkening and undarkening would pull the same
  // alpha towards 0.3 and 0 at once.
  m_rowPanelTintFade.Cancel();
  m_rowPanelTintFade = Tween::Alpha(*m_imageRowPanelTint, alpha, SCREEN_ITEM_DARKEN_TIME);
  m_rowPanelTintFade.SetEase(Ease::SineInOut).OnGameTime();
}

void PuzzleItemButtonPanel::RemoveCanvasOverrideSorting() {
  BaseItemButtonPanel::RemoveCanvasOverrideSorting();
  const auto lower = [](const auto& targets) {
    for (const auto& target : targets) {
      if (!target) continue;
      target->RestoreSortingLayer();
      target->SetClickEvent(nullptr);
    }
  };
  // The exchange empties the list before the loop, so a second call finds nothing to lower.
  lower(std::exchange(m_slots, {}));
  lower(std::exchange(m_rows, {}));
}

void PuzzleItemButtonPanel::OnSlotClicked(PuzzleSlotCell& slot) {
  // A tap on something the item can't trigger is ignored, and the player goes on aiming.
  if (!IsAiming<SlotItem>() || !slot.CanBeTriggeredByItem()) return;
  // Set before the item is used, because its mechanic finds the slot here and does nothing without
  // one.
  levelScreen()->lastClickedSlot = slot;
  StartRoutine(UseCurrentItem());
}

void PuzzleItemButtonPanel::OnRowClicked(PuzzleRowCell& row) {
  if (!IsAiming<RowItem>() || !row.CanBeTriggeredByItem()) return;
  levelScreen()->lastClickedRow = row;
  StartRoutine(UseCurrentItem());
}

// --- afterwards

Routine PuzzleItemButtonPanel::DidUseCurrentItem() {
  const Ref<BasePuzzleLevelScreen> board = levelScreen();
  if (!board) co_return;
  // The questions up to resolvesRows have to be answered before ForgetTarget and
  // AdoptSpellLengths, which wipe out what they compare.
  const BaseItemScreenMechanic* mechanic = GetCurrentItemMechanic();
  const bool wasAimed = mechanic && !mechanic->IsInstant();
  const bool concernsCurrentRow = IsTargetInCurrentRow() || (mechanic && mechanic->TryResolveRowsAfterUse());
  const bool hasRowChanged = HasSpellLengthChanged() || IsCurrentRowCleared();
  // Both are needed: an item that changes nothing about the row's lengths and doesn't clear it
  // leaves the row unresolved, and so does one that neither hit the current row nor asks for
  // resolving.
  const bool resolvesRows = hasRowChanged && concernsCurrentRow;
  ForgetTarget();
  AdoptSpellLengths();

  if (resolvesRows) board->ResolveRows();
  StartRoutine(BaseItemButtonPanel::DidUseCurrentItem());  // it is spent in the call that books what it did
  co_await board->ShowRows();
  if (wasAimed) co_await Seconds(SCREEN_ITEM_DARKEN_TIME);
  if (board->state() != LevelScreenState::Playing) co_return;  // the rows are about to be the next attempt's

  // Asked only now: a countdown may just have taken away the last thing that held the row.
  const bool movesOn = resolvesRows && IsCurrentRowCleared();
  if (movesOn) co_await board->TryDropCurrentRow();
  // Called even if the row stays, since the item may have met the last objective; false then keeps
  // the plate.
  board->ResolveLevelStateOne(/*reroll=*/movesOn);
}

bool PuzzleItemButtonPanel::IsCurrentRowCleared() const {
  const PuzzleRowCell* row = levelScreen()->rowPanel->currentRow();
  // Having no current row counts as cleared, so the caller can move on.
  return !row || row->CanDrop();
}

/// As when a stone has gone.
bool PuzzleItemButtonPanel::HasSpellLengthChanged() const {
  const BasePuzzleLevelScreen& board = *levelScreen();
  // The plate keeps the length it was given earlier. If it says 5 and the row now allows 6, the
  // row has changed; AdoptSpellLengths then makes both 6, and the next comparison finds no
  // difference.
  return board.plateEntry().bestSpellLength != board.rowPanel->GetCurrentRowBestSpellLength();
}

void PuzzleItemButtonPanel::AdoptSpellLengths() {
  PuzzlePlateEntry& plate = levelScreen()->plateEntry();
  plate.maxSpellLength = levelScreen()->rowPanel->GetCurrentRowMaxSpellLength();
  plate.bestSpellLength = levelScreen()->rowPanel->GetCurrentRowBestSpellLength();
}

bool PuzzleItemButtonPanel::IsTargetInCurrentRow() const {
  const BasePuzzleLevelScreen& board = *levelScreen();
  // The null test matters: with no row clicked and no current row, two empty references would
  // count as a match.
  return (board.lastClickedRow && board.lastClickedRow == board.rowPanel->currentRow()) ||
         (board.lastClickedSlot && Contains(board.rowPanel->GetCurrentRowSlots(), board.lastClickedSlot));
}

/// Rows and slots come round again, and would pass for the target of a later item.
void PuzzleItemButtonPanel::ForgetTarget() {
  levelScreen()->lastClickedRow = nullptr;
  levelScreen()->lastClickedSlot = nullptr;
}
