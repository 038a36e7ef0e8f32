/*
 * Runs a puzzle level: it deals plates, takes swiped words, applies them to the rows and settles
 * whether play goes on. A valid word starts ResolveWordSpelled, which scores it, spends a move,
 * triggers the slots' mechanics, shows the changes and may drop the row. While m_isResolving is
 * set, no new word can be started. ResolveLevelStateOne then looks for a win or a forced loss and
 * ResolveLevelStateTwo for spent moves, after which a new plate is dealt or the ending starts.
 */
#include "modes/campaign/board/BasePuzzleLevelScreen.h"

#include <fmt/core.h>

#include <algorithm>
#include <climits>

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "modes/campaign/board/PuzzleItemButtonPanel.h"
#include "modes/campaign/board/PuzzlePlateScorePanel.h"
#include "modes/campaign/board/PuzzleProgressPanel.h"
#include "modes/campaign/rows/PuzzleRowPanel.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/objectives/ObjectiveHelper.h"
#include "plate/plate/PlateTilePanel.h"
#include "ui/root/FullScreenEffectHelper.h"

REGISTER_TYPE(BasePuzzleLevelScreen)

// --- a new level

Routine BasePuzzleLevelScreen::LoadLevel(std::shared_ptr<PuzzleLevelConfig> config) {
  // Comes first, so that routines of the last attempt cannot go on changing the score and state of
  // the new one.
  ForgetLastAttempt();
  SetState(LevelScreenState::Playing);
  // Swipes are blocked while the level loads, and allowed again before the first plate is dealt.
  m_isResolving = true;
  co_await BaseLevelScreen::LoadLevel(config);
  m_isResolving = false;
  if (config) co_await RerollPlate();
}

void BasePuzzleLevelScreen::ForgetLastAttempt() {
  m_word.Stop();
  m_ending.Stop();
  m_forceWin = m_forceLose = m_isShowingRows = false;
  m_pointsObstacleDelta = 0;
  while (!mechanicApplicators().empty()) RemoveMechanic(mechanicApplicators().back());
}

Routine BasePuzzleLevelScreen::PopulateLevel(std::shared_ptr<PuzzleLevelConfig> config) {
  plateEntry().Populate(rowPanel.get());  // first, or the last attempt's tiles would be laid out once more
  co_await BaseLevelScreen::PopulateLevel(config);
  if (rowPanel) rowPanel->Populate(config, tilePanel);
  if (progressPanel()) progressPanel()->PopulateObjectives(config->objectives);
  if (itemButtonPanel()) itemButtonPanel()->Populate(*this, {"RerollPlate", "Hint"});
}

// --- plates and hints

Routine BasePuzzleLevelScreen::RerollPlate() {
  if (!rowPanel) co_return Log::Warning("RefreshAlphaPlate: alphaPuzzle is null.", this);
  const int size = rowPanel->GetCurrentRowLength();
  if (size <= 0) co_return Log::Warning("RefreshAlphaPlate: requiredPlateSize is zero.", this);
  if (!PuzzleLevelConfig::CanDealPlateFor(size))
    co_return Log::Warning(fmt::format("RerollPlate: unable to get a plate of size {}.", size), this);

  plateEntry().TryRerollPlate(rowPanel->GetCurrentRowMaxSpellLength(),
                              rowPanel->GetCurrentRowBestSpellLength(), size);
  if (tilePanel) tilePanel->PopulateTiles(/*toggleShuffleButton=*/true);
  // After the tiles are laid out, so the mechanics meet the new plate; the score panel is
  // refreshed last to show what they changed.
  co_await TriggerMechanics(&IScreenMechanicApplicator::OnPlateRerolled);
  if (scorePanel()) scorePanel()->Refresh();
}

IPuzzleSlot* BasePuzzleLevelScreen::GetLastClickedSlot() const {
  return lastClickedSlot.get();
}

std::vector<Ref<IPuzzleSlot>> BasePuzzleLevelScreen::GetLastClickedRowSlots() const {
  if (!lastClickedRow) return {};
  const auto& slots = lastClickedRow->GetCells();
  return {slots.begin(), slots.end()};
}

Routine BasePuzzleLevelScreen::TryRerollPlate() {
  PuzzlePlateEntry& plate = plateEntry();
  // Asks for the same size and spell lengths as the present plate, where RerollPlate asks for
  // those of the current row. If no plate is dealt, tiles and swipe stay as they are.
  if (!plate.TryRerollPlate(plate.maxSpellLength, plate.bestSpellLength, int(plate.letters().size())))
    co_return;
  if (tilePanel) tilePanel->PopulateTiles(/*toggleShuffleButton=*/true);
  CancelSwipe();  // the old plate's hint and letters leave the row
  co_await NextFrame();
}

bool BasePuzzleLevelScreen::TryGenerateHint() {
  if (!BaseLevelScreen::TryGenerateHint()) return false;
  RefreshCurrentRow();
  AudioManager::instance().PlayEffect("Level_Hint");
  return true;
}

// --- the player's swipe

BasePuzzleLevelScreen::Turn BasePuzzleLevelScreen::GetTurn() const {
  // Board comes before the others: outside play, while a word resolves or while an item is in use,
  // tiles can be neither selected nor spelled. An item that is chosen but not yet in use waits for
  // a target, and only without one does a swipe make a word.
  const PuzzleItemButtonPanel* items = itemButtonPanel();
  const bool isUsingItem = items && items->IsUsingItem();
  if (state() != LevelScreenState::Playing || m_isResolving || isUsingItem) return Turn::Board;
  return items && items->currentItemButton() ? Turn::Target : Turn::Word;
}

void BasePuzzleLevelScreen::OnTrySelectTile(PlateTile& tile) {
  if (GetTurn() != Turn::Word) return;
  BaseLevelScreen::OnTrySelectTile(tile);
  RefreshCurrentRow();
}

void BasePuzzleLevelScreen::OnTryDeselectTile(PlateTile& tile) {
  BaseLevelScreen::OnTryDeselectTile(tile);
  RefreshCurrentRow();
}

void BasePuzzleLevelScreen::OnTrySpellSelectedTiles() {
  if (GetTurn() != Turn::Word || !plateEntry().IsSpelledWordValid()) return CancelSwipe();

  BaseLevelScreen::OnTrySpellSelectedTiles();  // the word stays in the plate model, and in the slots
  // The handle is kept so that ForgetLastAttempt can stop the routine when another level is
  // loaded.
  m_word = StartRoutine(ResolveWordSpelled());
}

void BasePuzzleLevelScreen::CancelSwipe() {
  // A resolving word is still being read by the rows, so its letters must stay; ResolveRows resets
  // them when it is done.
  if (m_isResolving) return;
  ClearSpelledWord();
  RefreshCurrentRow();
}

void BasePuzzleLevelScreen::RefreshCurrentRow() {
  if (rowPanel) rowPanel->RefreshCurrentRow();
}

// --- what a word does

Routine BasePuzzleLevelScreen::ResolveWordSpelled() {
  m_isResolving = true;
  // Score and statistics are taken while the plate still holds the word, which ResolveRows resets.
  ModifyScore(GetSpelledWordPoints());
  ModifyMovesLeft(-1);
  RecordNewSpellWordStatistics(plateEntry().spelledWord());
  FullScreenEffectHelper::TryShowScoreLetterEffect(GetSpelledWordLength());

  ResolveRows();
  co_await ShowRows();
  co_await TryDropCurrentRow();
  m_isResolving = false;
  // Does nothing if ShowRows has already settled the level. Otherwise it comes after the drop, so
  // the next plate is dealt for the row that is current by then.
  ResolveLevelStateOne(/*reroll=*/true);
}

void BasePuzzleLevelScreen::ResolveRows() {
  if (!rowPanel) return;
  // Holds the word's points only while the slots are being told of the word, and is 0 again
  // afterwards.
  m_pointsObstacleDelta = GetSpelledWordPoints();
  for (const Ref<PuzzleSlotCell>& slot : rowPanel->GetCurrentRowSlots())
    if (const auto applicator = slot->mechanicApplicator()) applicator->OnWordSpelledCurrent(*this);
  for (const Ref<PuzzleRowCell>& row : rowPanel->GetActiveRows())
    for (const Ref<PuzzleSlotCell>& slot : row->GetCells())
      if (const auto applicator = slot->mechanicApplicator()) applicator->OnWordSpelledActive(*this);
  m_pointsObstacleDelta = 0;
  // Only after both passes, because a mechanic may still need the spelled word.
  plateEntry().ResetHinted();
  plateEntry().ResetSpelled();
}

Routine BasePuzzleLevelScreen::ShowRows() {
  m_isShowingRows = true;
  // The outcome is settled before the changes are shown, not after. No plate is dealt yet, since
  // the current row may still drop.
  ResolveLevelStateOne(/*reroll=*/false);
  if (rowPanel) co_await rowPanel->ShowMechanicChanges();
  m_isShowingRows = false;
}

Routine BasePuzzleLevelScreen::TryDropCurrentRow() {
  if (rowPanel && rowPanel->currentRow() && rowPanel->currentRow()->CanDrop())
    co_await rowPanel->DropCurrentRow();
}

// --- winning and losing

bool BasePuzzleLevelScreen::HasWonLevel() const {
  // Without a config there are no objectives left to meet, so the level counts as won.
  return !m_levelConfig || ObjectiveHelper::CheckObjectives(m_levelConfig->objectives);
}

Routine BasePuzzleLevelScreen::ResolveLevelState() {
  ResolveLevelStateOne(/*reroll=*/true);
  co_await NextFrame();
}

void BasePuzzleLevelScreen::ResolveLevelStateOne(bool reroll) {
  if (state() != LevelScreenState::Playing) return;

  // A win goes first: met objectives, like a forced win, outweigh a forced loss.
  if (m_forceWin || HasWonLevel())
    SetState(LevelScreenState::Won);
  else if (m_forceLose)
    SetState(LevelScreenState::Lost);
  if (state() != LevelScreenState::Playing && itemButtonPanel()) itemButtonPanel()->SetButtonsVisible(false);
  ResolveLevelStateTwo(reroll);
}

void BasePuzzleLevelScreen::ResolveLevelStateTwo(bool reroll) {
  // Runs after the check for a win, so a last move that meets the objectives wins: the moves go
  // from 1 to 0, but the state is already Won.
  if (state() == LevelScreenState::Playing && m_movesLeft < 1) SetState(LevelScreenState::Lost);

  if (state() == LevelScreenState::Playing) {
    if (reroll) StartRoutine(RerollPlate());
    return;
  }
  if (scorePanel()) scorePanel()->SetVisible(false);
  m_ending = StartRoutine(state() == LevelScreenState::Won ? ResolveLevelWon() : ResolveLevelLost());
}

Routine BasePuzzleLevelScreen::ResolveLevelWon() {
  // Taken before the loop below, as GetFinalScore already counts the moves that are left.
  m_rank = GetFinalRank();
  co_await BaseLevelScreen::ResolveLevelWon();
  // Turns the moves into score one at a time: 3 moves at 50 points add 150 and leave none. If a
  // move is worth nothing, the moves stay as they are.
  while (m_movesLeft > 0 && m_pointsPerExtraMove > 0) {
    ModifyMovesLeft(-1);
    ModifyScore(m_pointsPerExtraMove);
    AudioManager::instance().PlayEffect("Puzzle_ExtraMove");
    co_await Seconds(EXTRA_MOVE_TIME);
  }
}

int BasePuzzleLevelScreen::GetFinalScore() const {
  // The sum is made in 64 bits and then capped, so a large product cannot overflow an int. A score
  // of 1,000 with 3 moves at 50 gives 1,150; a negative value for a move counts as 0.
  return int(std::min<int64_t>(INT_MAX, m_score + int64_t(m_movesLeft) * std::max(0, m_pointsPerExtraMove)));
}

int BasePuzzleLevelScreen::GetFinalRank() const {
  return m_levelConfig ? levelConfig()->GetRankForScore(GetFinalScore()) : 0;
}

void BasePuzzleLevelScreen::SetScoreToRank(int targetRank) {
  // Only raises the score: at 1,200 with 1,000 required, the difference of -200 becomes 0.
  if (m_levelConfig) ModifyScore(std::max(0, levelConfig()->GetScoreRequiredForRank(targetRank) - m_score));
}
