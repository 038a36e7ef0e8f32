#include "modes/campaign/board/BasePuzzleLevelScreen.h"

#include <fmt/core.h>

#include <algorithm>
#include <climits>

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "modes/campaign/board/PuzzleItemButtonPanel.h"
#include "modes/campaign/board/PuzzlePlateScorePanel.h"
#include "modes/campaign/board/PuzzleProgressPanel.h"
#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"
#include "modes/campaign/rows/PuzzleRowPanel.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/objectives/ObjectiveHelper.h"
#include "plate/plate/PlateTilePanel.h"
#include "ui/root/FullScreenEffectHelper.h"

REGISTER_TYPE(BasePuzzleLevelScreen)

// --- a new level

Routine BasePuzzleLevelScreen::LoadLevel(std::shared_ptr<PuzzleLevelConfig> config) {
  ForgetLastAttempt();
  SetState(LevelScreenState::Playing);
  m_isResolving = true;
  co_await BaseLevelScreen::LoadLevel(config);
  m_isResolving = false;
  if (config) co_await RerollPlate();
}

void BasePuzzleLevelScreen::ForgetLastAttempt() {
  m_word.Stop();
  m_ending.Stop();
  for (RoutineHandle& effect : std::exchange(m_effects, {})) effect.Stop();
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

bool BasePuzzleLevelScreen::AwaitsMove() const {
  const bool isUsingItem = m_itemButtonPanel && m_itemButtonPanel->IsUsingItem();
  return state() == LevelScreenState::Playing && !m_isResolving && !isUsingItem;
}

bool BasePuzzleLevelScreen::AcceptsSwipes() const {
  const bool isChoosingTarget = m_itemButtonPanel && m_itemButtonPanel->currentItemButton();
  return AwaitsMove() && !isChoosingTarget;
}

void BasePuzzleLevelScreen::OnTrySelectTile(PlateTile& tile) {
  if (!AcceptsSwipes()) return;
  BaseLevelScreen::OnTrySelectTile(tile);
  RefreshCurrentRow();
}

void BasePuzzleLevelScreen::OnTryDeselectTile(PlateTile& tile) {
  BaseLevelScreen::OnTryDeselectTile(tile);
  RefreshCurrentRow();
}

void BasePuzzleLevelScreen::OnTrySpellSelectedTiles() {
  if (!AcceptsSwipes() || !plateEntry().IsSpelledWordValid()) return CancelSwipe();

  BaseLevelScreen::OnTrySpellSelectedTiles();  // the word stays in the plate model, and in the slots
  m_word = StartRoutine(ResolveWordSpelled());
}

void BasePuzzleLevelScreen::CancelSwipe() {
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
  ModifyScore(GetSpelledWordPoints());
  ModifyMovesLeft(-1);
  RecordNewSpellWordStatistics(plateEntry().spelledWord());
  FullScreenEffectHelper::TryShowScoreLetterEffect(GetSpelledWordLength());

  co_await ResolveRows();
  co_await TryDropCurrentRow();
  m_isResolving = false;
  ResolveLevelStateOne(/*reroll=*/true);
}

/// What a word does is done in the call that spells it, and an end is booked with it. Only then is it seen.
Routine BasePuzzleLevelScreen::ResolveRows() {
  if (!rowPanel) co_return;
  m_isShowingRows = true;
  HitCurrentRow();
  ResolveLevelStateOne(/*reroll=*/false);
  co_await ShowCurrentRowHit();
  co_await CountDownActiveRows();
  m_isShowingRows = false;
  plateEntry().ResetHinted();
  plateEntry().ResetSpelled();
}

void BasePuzzleLevelScreen::HitCurrentRow() {
  m_effects.clear();
  m_pointsObstacleDelta = GetSpelledWordPoints();
  for (const Ref<PuzzleSlotCell>& slot : rowPanel->GetCurrentRowSlots()) {
    const auto applicator = slot->mechanicApplicator();
    m_effects.push_back(applicator ? StartRoutine(applicator->OnWordSpelledCurrent(this)) : RoutineHandle());
    if (m_effects.back().IsRunning()) m_effectDelay += BasePuzzleSlotMechanic::TRIGGER_WAIT;
  }
  m_pointsObstacleDelta = 0;
  m_effectDelay = 0;
}

Routine BasePuzzleLevelScreen::ShowCurrentRowHit() {
  const PuzzleRowCell::Cells slots = rowPanel->GetCurrentRowSlots();
  const std::vector<RoutineHandle> effects = m_effects;
  for (size_t i = 0; i < slots.size(); ++i) {
    slots[i]->SetHintLetter(0);
    if (effects[i].IsRunning()) co_await effects[i];
    slots[i]->SetSpellTile(nullptr);
    slots[i]->ResetBackgroundImageColor();
  }
}

Routine BasePuzzleLevelScreen::CountDownActiveRows() {
  for (const Ref<PuzzleRowCell>& row : rowPanel->GetActiveRows())
    for (const Ref<IPuzzleSlot>& slot : row->GetSlots())
      if (const auto applicator = slot->mechanicApplicator()) co_await applicator->OnWordSpelledActive(this);
}

Routine BasePuzzleLevelScreen::TryDropCurrentRow() {
  if (rowPanel && rowPanel->currentRow() && rowPanel->currentRow()->CanDrop())
    co_await rowPanel->DropCurrentRow();
}

// --- winning and losing

bool BasePuzzleLevelScreen::HasWonLevel() const {
  return !m_levelConfig || ObjectiveHelper::CheckObjectives(m_levelConfig->objectives);
}

Routine BasePuzzleLevelScreen::ResolveLevelState() {
  ResolveLevelStateOne(/*reroll=*/true);
  co_await NextFrame();
}

void BasePuzzleLevelScreen::ResolveLevelStateOne(bool reroll) {
  if (state() != LevelScreenState::Playing) return;

  if (m_forceWin || HasWonLevel())
    SetState(LevelScreenState::Won);
  else if (m_forceLose)
    SetState(LevelScreenState::Lost);
  if (state() != LevelScreenState::Playing && itemButtonPanel()) itemButtonPanel()->SetButtonsVisible(false);
  ResolveLevelStateTwo(reroll);
}

void BasePuzzleLevelScreen::ResolveLevelStateTwo(bool reroll) {
  if (state() == LevelScreenState::Playing && m_movesLeft < 1) SetState(LevelScreenState::Lost);

  if (state() == LevelScreenState::Playing) {
    if (reroll) StartRoutine(RerollPlate());
    return;
  }
  if (scorePanel()) scorePanel()->SetVisible(false);
  m_ending = StartRoutine(state() == LevelScreenState::Won ? ResolveLevelWon() : ResolveLevelLost());
}

Routine BasePuzzleLevelScreen::ResolveLevelWon() {
  m_rank = GetFinalRank();
  co_await BaseLevelScreen::ResolveLevelWon();
  while (m_movesLeft > 0 && m_pointsPerExtraMove > 0) {
    ModifyMovesLeft(-1);
    ModifyScore(m_pointsPerExtraMove);
    AudioManager::instance().PlayEffect("Puzzle_ExtraMove");
    co_await Seconds(EXTRA_MOVE_TIME);
  }
}

int BasePuzzleLevelScreen::GetFinalScore() const {
  return int(std::min<int64_t>(INT_MAX, m_score + int64_t(m_movesLeft) * std::max(0, m_pointsPerExtraMove)));
}

int BasePuzzleLevelScreen::GetFinalRank() const {
  return m_levelConfig ? levelConfig()->GetRankForScore(GetFinalScore()) : 0;
}

void BasePuzzleLevelScreen::SetScoreToRank(int targetRank) {
  if (m_levelConfig) ModifyScore(std::max(0, levelConfig()->GetScoreRequiredForRank(targetRank) - m_score));
}
