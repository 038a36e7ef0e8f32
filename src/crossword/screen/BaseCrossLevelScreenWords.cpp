// What becomes of a word that the player has swiped.

#include <algorithm>

#include "content/audio/AudioManager.h"
#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/grid/CrossMarker.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/mechanics/KeyCrossMechanic.h"
#include "crossword/mechanics/LockCrossMechanic.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/CrossComboPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "economy/statistics/StatisticManager.h"
#include "foundation/util/Lists.h"
#include "plate/plate/PlateTilePanel.h"
#include "ui/root/FullScreenEffectHelper.h"

static constexpr size_t SHORTEST_ATTEMPT = 2;  // letters; one is only a tap

// --- the finger is lifted

void BaseCrossLevelScreen::OnTrySpellSelectedTiles() {
  m_idleTimer = 0;
  if (m_state != LevelScreenState::Playing) return ClearSpelledWord();

  const std::string word = plateEntry().spelledWord();
  if (plateEntry().IsSpelledWordValid()) {
    if (tilePanel) tilePanel->DeselectAllTiles();
    StartLevelRoutine(TryFunnelTracking(ResolveWordSpelled()));
  } else if (word.size() >= SHORTEST_ATTEMPT) {
    RefuseInvalidWord(word);
  }
  // A word that has won the level at once has left the tiles disabled.
  if (m_state == LevelScreenState::Playing) ClearSpelledWord();
}

void BaseCrossLevelScreen::RefuseInvalidWord(const std::string& word) {
  if (tilePanel) tilePanel->OnInvalidSpell();
  if (std::ssize(word) >= plateEntry().minSpellLength) OnInvalidWordSpell();
  ++m_misspelledWordsCount;
  ShowInvalidWordFeedbackText(word);
}

void BaseCrossLevelScreen::OnInvalidWordSpell() {
  BaseLevelScreen::OnInvalidWordSpell();
  const bool hadStreak = m_currentSpellStreak > 0;
  ResetSpellStreak();
  if (hadStreak) StoreProgress();
}

Routine BaseCrossLevelScreen::TryFunnelTracking(Routine wordResolution) {
  const size_t before = m_spelledCrossWords.size();
  const int level = GetTrackingLevelsCompletedCount() + 1;  // a win is about to count
  co_await std::move(wordResolution);

  const size_t after = m_spelledCrossWords.size();
  if (after > before)
    TrackFunnelEvent({.level = level,
                      .wordIndex = int(after),
                      .lastWordSpelled = after == slotPanel->allCrossWords().size()});
}

// --- a word of the plate

Routine BaseCrossLevelScreen::ResolveWordSpelled() {
  const std::string text = plateEntry().spelledWord();
  if (text.empty()) co_return;
  if (IsAlreadySpelled(text)) co_return RefuseRepeatedWord(text);

  const auto word = FindUnspelledWord(text);
  if (!word) {
    TryCollectExtraWord(text);
  } else if (IsReplaying()) {
    // It was spelled by the rules, even if the replay has not yet opened its locks.
    co_await SpellCrossWord(word, /*checkForAlreadySpelled=*/true);
  } else {
    if (!slotPanel->CanSpell(*word)) co_return RefuseLockedWord(*word);
    AudioManager::instance().PlayEffect("Plate_ValidSpell");
    FullScreenEffectHelper::TryShowScoreLetterEffect(GetSpelledWordLength());
    co_await SpellCrossWord(word, /*checkForAlreadySpelled=*/true);
    ResolveObjectives(*word);
  }
  if (IsReplaying()) co_return;

  RecordNewSpellWordStatistics(text);
  co_await ResolveCrossingsAndLevelState();
}

Routine BaseCrossLevelScreen::SpellCrossWordWaitAndResolveLevelState(std::shared_ptr<CrossWord> word,
                                                                     bool checkForAlreadySpelled) {
  co_await SpellCrossWord(word, checkForAlreadySpelled);
  ResolveObjectives(*word);
  co_await ResolveCrossingsAndLevelState();
}

Routine BaseCrossLevelScreen::ResolveCrossingsAndLevelState() {
  co_await CheckForRevealedUnspelledWords();
  co_await ResolveLevelState();
}

Routine BaseCrossLevelScreen::CheckForRevealedUnspelledWords() {
  while (const auto word = FindCompletedWord()) {
    co_await SpellCrossWord(word, /*checkForAlreadySpelled=*/true);
    ResolveObjectives(*word);
  }
}

/// One that has no blank left, be it through crossing words or through hints.
std::shared_ptr<CrossWord> BaseCrossLevelScreen::FindCompletedWord() const {
  for (const auto& word : GetUnspelledWords())
    if (slotPanel->IsWordRevealed(*word) || slotPanel->IsWordHinted(*word)) return word;
  return nullptr;
}

bool BaseCrossLevelScreen::IsAlreadySpelled(const std::string& word) const {
  return Contains(m_spelledWords, word) || Contains(m_spelledExtraWords, word) ||
         std::ranges::count(m_wordsBeingSpelled, word, &CrossWord::word) > 0;
}

bool BaseCrossLevelScreen::IsBeingSpelledOver(CrossCell cell) const {
  return std::ranges::any_of(m_wordsBeingSpelled, [&](const auto& word) { return word->Contains(cell); });
}

bool BaseCrossLevelScreen::IsSpelled(const std::shared_ptr<CrossWord>& word) const {
  return Contains(m_spelledCrossWords, word);
}

/// Of several with that text the last one, and a challenge word before an ordinary one.
std::shared_ptr<CrossWord> BaseCrossLevelScreen::FindUnspelledWord(const std::string& text) const {
  const CrossGrid& grid = slotPanel->grid();
  std::shared_ptr<CrossWord> found;
  for (const CrossWords* words : {&grid.GetObjectiveCrossWords(), &grid.GetChallengeCrossWords()})
    for (const auto& word : *words)
      if (word->word == text && !IsSpelled(word)) found = word;
  return found;
}

bool BaseCrossLevelScreen::TryKeepExtraWord(const std::string& word) {
  if (IsAlreadySpelled(word)) {
    ShowPreviouslySpelledWordFeedbackText(word);
    return false;
  }
  m_spelledExtraWords.push_back(word);
  return true;
}

void BaseCrossLevelScreen::RefuseRepeatedWord(const std::string& word) {
  if (IsReplaying()) return;
  if (!Contains(m_spelledExtraWords, word)) return ShowPreviouslySpelledWordFeedbackText(word);
  if (TryCollectExtraWord(word)) RecordNewSpellWordStatistics(word);
}

void BaseCrossLevelScreen::RefuseLockedWord(const CrossWord& word) {
  if (tilePanel) tilePanel->OnLastWordInvalidSpell();
  AudioManager::instance().PlayEffect("UI_LockPress");
  for (const Ref<CrossSlotCell>& cell : slotPanel->GetCells(word)) {
    const auto* lock = dynamic_cast<LockCrossMechanicApplicator*>(cell->mechanicApplicator().get());
    if (const auto key = lock ? lock->keyMechanicApplicator.lock() : nullptr) {
      StartLevelRoutine(key->AnimateKeyAndLockFidget());
      return;
    }
  }
}

// --- a word of the grid

Routine BaseCrossLevelScreen::SpellCrossWord(std::shared_ptr<CrossWord> word, bool checkForAlreadySpelled) {
  // Swipes, hints and crossings may all come for one word: the first has it, and the others see it through.
  co_await Until([this, word] { return !Contains(m_wordsBeingSpelled, word); });
  const bool isNew = !IsSpelled(word);
  if (checkForAlreadySpelled && !isNew) co_return;

  const int points = m_scorePerSpelledWord + m_currentSpellStreak;
  if (isNew) TryIncrementSpellStreak();
  m_wordsBeingSpelled.push_back(word);
  co_await RevealLetters(word);
  std::erase(m_wordsBeingSpelled, word);

  if (!IsSpelled(word)) ScoreWord(word, points);
  if (!Contains(m_spelledWords, word->word)) m_spelledWords.push_back(word->word);
  RefreshHintButtons();
}

Routine BaseCrossLevelScreen::RevealLetters(std::shared_ptr<CrossWord> word) {
  const Slots cells = slotPanel->GetCells(*word);
  AnnounceMechanics(cells);
  for (const Ref<CrossSlotCell>& cell : cells) {
    cell->SetLetterVisible(true);
    // The cell pays now, and its word is stored only when it is whole. Until then the save has the cell as
    // hinted, so that it does not pay again after a kill.
    if (cell->mechanicApplicator() && m_levelModel && m_state == LevelScreenState::Playing)
      m_levelModel->hintedCells.push_back(cell->GetId());
    TriggerMechanic(*cell);
    if (m_currentObjectiveMarker && cell == m_currentObjectiveMarker->GetCell())
      m_currentObjectiveMarker->HideObjective(/*release=*/false);
    if (!IsReplaying()) co_await Seconds(DEFAULT_LETTER_REVEAL_DELAY_TIME);
  }
}

void BaseCrossLevelScreen::AnnounceMechanics(const Slots& cells) {
  CrossApplicators applicators;
  for (const Ref<CrossSlotCell>& cell : cells)
    if (cell->mechanicApplicator()) applicators.push_back(cell->mechanicApplicator());
  OnWillSpellMechanics(applicators);
}

void BaseCrossLevelScreen::TriggerMechanic(const CrossSlotCell& cell) {
  const auto applicator = cell.mechanicApplicator();  // a copy: its effect takes it off the cell
  if (!applicator) return;
  OnMechanicSpellOver(*applicator);
  StartLevelRoutine(applicator->OnSpellOver(this));
}

void BaseCrossLevelScreen::ScoreWord(const std::shared_ptr<CrossWord>& word, int points) {
  m_spelledCrossWords.push_back(word);
  if (IsReplaying() || points <= 0) return;
  ModifyScore(points);
  ShowFlyup(*slotPanel->GetCells(*word).back(), points);
}

void BaseCrossLevelScreen::ShowFlyup(const CrossSlotCell& cell, int amount) {
  if (showFlyups && comboPanel)
    comboPanel->StartRoutine(comboPanel->ShowFlyup(cell.Place().Position(), amount));
}

void BaseCrossLevelScreen::RefreshHintButtons() const {
  if (itemButtonPanel()) itemButtonPanel()->RefreshCanUseHintButtons();
}

// --- the streak

void BaseCrossLevelScreen::TryIncrementSpellStreak() {
  SetSpellStreak(std::min(CrossLevelManager::instance().GetMaxCombo(), m_currentSpellStreak + 1));
  if (IsReplaying()) return;
  AudioManager::instance().PlayEffect("Level_Combo_" + std::to_string(m_currentSpellStreak), /*loop=*/false,
                                      /*supressWarning=*/true);
}

void BaseCrossLevelScreen::SetSpellStreak(int streak) {
  m_currentSpellStreak = streak;
  if (comboPanel) comboPanel->SetCombo(streak);
}

// --- statistics

void BaseCrossLevelScreen::RecordNewSpellWordStatistics(const std::string& spelledWord) {
  BaseLevelScreen::RecordNewSpellWordStatistics(spelledWord);
  if (IsChallengeWord(spelledWord))
    StatisticManager::instance().IncrementStatistic("ChallengeWordSpelled_AllModes");
}

bool BaseCrossLevelScreen::IsChallengeWord(const std::string& word) const {
  if (word.empty() || m_state != LevelScreenState::Playing) return false;
  return std::ranges::any_of(levelConfig()->challengeWords,
                             [&](const auto& entry) { return entry && entry->word == word; });
}
