// What becomes of a word that the player has swiped.

#include <algorithm>

#include "content/audio/AudioManager.h"
#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "economy/statistics/StatisticManager.h"
#include "plate/plate/PlateTilePanel.h"
#include "ui/root/FullScreenEffectHelper.h"

static constexpr size_t SHORTEST_ATTEMPT = 2;  // letters; one is only a tap

// --- the finger is lifted

void BaseCrossLevelScreen::OnTrySpellSelectedTiles() {
  m_idleTimer = 0;
  if (state() != LevelScreenState::Playing) return ClearSpelledWord();

  const std::string word = plateEntry().spelledWord();
  if (plateEntry().IsSpelledWordValid()) {
    if (tilePanel) tilePanel->DeselectAllTiles();
    StartLevelRoutine(ResolveWordSpelled());
  } else if (word.size() >= SHORTEST_ATTEMPT) {
    RefuseInvalidWord(word);
  }
  // A word that has won the level has left the tiles disabled.
  if (state() == LevelScreenState::Playing) ClearSpelledWord();
}

void BaseCrossLevelScreen::RefuseInvalidWord(const std::string& word) {
  if (tilePanel) tilePanel->OnInvalidSpell();
  if (std::ssize(word) >= plateEntry().minSpellLength) OnInvalidWordSpell();
  ++m_misspelledWordsCount;
  ShowInvalidWordFeedbackText(word);
}

void BaseCrossLevelScreen::OnInvalidWordSpell() {
  BaseLevelScreen::OnInvalidWordSpell();
  if (m_play.streak() == 0) return;
  m_play.BreakStreak();
  SetSpellStreak(0);
  StoreProgress();
}

// --- a word of the plate

Routine BaseCrossLevelScreen::ResolveWordSpelled() {
  const std::string word = plateEntry().spelledWord();
  switch (m_play.Judge(word)) {
    case CrosswordPlay::Answer::New:
      SpellCrossWord(word);
      break;
    case CrosswordPlay::Answer::Locked:
      RefuseLockedWord(word);
      break;
    case CrosswordPlay::Answer::Repeated:
      AudioManager::instance().PlayEffect("Plate_RepeatedSpell");
      ShowPreviouslySpelledWordFeedbackText(word);
      break;
    case CrosswordPlay::Answer::OffTheGrid:
      if (!TryCollectExtraWord(word)) {  // a mode without a use for it
        m_play.KeepExtraWord(word);      // all the same, it is new only once
        ShowWordFeedbackText("WordOffTheGrid", word);
      }
      RecordNewSpellWordStatistics(word);
      StoreProgress();
      break;
  }
  co_return;
}

void BaseCrossLevelScreen::SpellCrossWord(const std::string& word) {
  AudioManager::instance().PlayEffect("Plate_ValidSpell");
  FullScreenEffectHelper::TryShowScoreLetterEffect(GetSpelledWordLength());
  PlayEvents events = m_play.Spell(word);
  RecordNewSpellWordStatistics(word);
  TryFunnelTracking();
  Settle(std::move(events));
}

void BaseCrossLevelScreen::RefuseLockedWord(const std::string& word) {
  ShowWordFeedbackText("LockedWord", word);
  AudioManager::instance().PlayEffect("UI_LockPress");
  if (const auto key = m_play.FindKeyTo(word)) StartLevelRoutine(AnimateKeyAndLockFidget(*key));
}

/// Shows the player what stands in the way, and then what opens it.
Routine BaseCrossLevelScreen::AnimateKeyAndLockFidget(CrossCell key) {
  const auto applicator = slotPanel->GetCell(key)->mechanicApplicator();
  if (!applicator) co_return;
  co_await slotPanel->FidgetMechanics(applicator->word());
  applicator->AnimateFidget();
}

// --- what it brings about

/// All that a word or a hint has changed is paid and saved in this call, and then seen.
void BaseCrossLevelScreen::Settle(PlayEvents events) {
  if (events.empty()) return;
  PayMechanics(events);
  RefreshHintButtons();
  StartLevelRoutine(Show(std::move(events)));
  StartLevelRoutine(ResolveLevelState());
}

void BaseCrossLevelScreen::PayMechanics(const PlayEvents& events) {
  Mechanics mechanics;
  for (const PlayEvent& event : events)
    if (event.kind == PlayEvent::Kind::MechanicTriggered) mechanics.push_back(event.mechanic);
  if (mechanics.empty()) return;
  for (const auto& mechanic : mechanics) mechanic->Pay();
  OnWillSpellMechanics(mechanics);
}

// --- statistics

void BaseCrossLevelScreen::RecordNewSpellWordStatistics(const std::string& spelledWord) {
  BaseLevelScreen::RecordNewSpellWordStatistics(spelledWord);
  const auto isIt = [&](const auto& entry) { return entry && entry->word == spelledWord; };
  if (std::ranges::any_of(levelConfig()->challengeWords, isIt))
    StatisticManager::instance().IncrementStatistic("ChallengeWordSpelled_AllModes");
}

void BaseCrossLevelScreen::TryFunnelTracking() {
  TrackFunnelEvent({.level = GetTrackingLevelsCompletedCount() + 1,  // a win is about to count
                    .wordIndex = int(m_play.foundWords().size()),
                    .lastWordSpelled = m_play.IsSolved()});
}
