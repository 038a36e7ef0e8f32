// The rows that report the start and the end of a level.

#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "economy/Amounts.h"
#include "economy/costs/ICost.h"
#include "foundation/text/Guid.h"
#include "foundation/time/TimeHelper.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/PlayEndsAnalyticsEvent.h"
#include "save/analytics/PlayStartsAnalyticsEvent.h"

// --- the rows

void BaseCrossLevelScreen::TrackPlayStart() {
  if (!m_levelModel) return;
  // Set before the row is filled, so that the start row and the later end row carry the same id.
  // Left empty, each call of GetTrackingPlayId would make up another.
  m_levelModel->playId = GetTrackingPlayId();
  // Read on the clock that ignores time travel, the same one that GetTrackingPlayLength subtracts
  // it from.
  m_levelModel->playStart = GetPlayStartTime(/*ignoreTimeTravel=*/true);

  Quorvane::PlayStartsAnalyticsEvent row;
  row.playId = GetTrackingPlayId();
  row.mode = GetTrackingGameMode();
  row.levelDifficulty = GetTrackingLevelDifficulty();
  row.plateLetters = GetTrackingPlateLetters();
  row.levelsCompleted = GetTrackingLevelsCompletedCount();
  row.bonusWordsCount = GetTrackingBonusWordsCount();
  row.challengeWordsCount = GetTrackingChallengeWordsCount();
  row.wordsCount = GetTrackingWordsCount();
  row.boardMechanicCount = GetBoardMechanicCount();
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

// Reads the words, hints and score out of m_play, so it has to run before the next level replaces
// that. It leaves the id in the model: a second call for the same level reports a second row under
// the same id.
void BaseCrossLevelScreen::TrackPlayEnd(const Rewards& rewards, const Costs& costs) {
  Quorvane::PlayEndsAnalyticsEvent row;
  row.playId = GetTrackingPlayId();
  if (row.playId.empty() || !m_levelModel) return;

  row.mode = GetTrackingGameMode();
  row.length = GetTrackingPlayLength();
  row.marksEarned = m_marksEarned;
  row.hintsUsed = m_play.hintsUsed();
  row.score = m_play.score();
  row.combo = m_play.streak();
  row.wordsHinted = ValueList(m_play.hintedWords().begin(), m_play.hintedWords().end());
  row.bonusWordsCount = GetTrackingBonusWordsCount();
  row.bonusWordsFoundCount = GetTrackingBonusWordsFoundCount();
  row.levelsCompleted = GetTrackingLevelsCompletedCount();
  row.plateLetters = GetTrackingPlateLetters();
  row.wordsCount = GetTrackingWordsCount();
  row.wordsFoundCount = GetTrackingWordsFoundCount();
  row.boardMechanicCount = GetBoardMechanicCount();
  row.timeSpentInMode = GetTrackingTimeSpent();
  row.AddRewards(rewards);
  row.AddCosts(costs);
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

// --- their values

std::string BaseCrossLevelScreen::GetTrackingPlayId() const {
  // The new id is not kept here; TrackPlayStart is what writes it to the model.
  return m_levelModel && !m_levelModel->playId.empty() ? m_levelModel->playId : Guid::New();
}

int64_t BaseCrossLevelScreen::GetPlayStartTime(bool ignoreTimeTravel) {
  return TimeHelper::GetStudioTime(ignoreTimeTravel);
}

int64_t BaseCrossLevelScreen::GetTrackingPlayLength() const {
  if (!m_levelModel) return 0;
  const int64_t now = TimeHelper::GetStudioTime(/*ignoreTimeTravel=*/true);
  // The clamp keeps the length from going negative: a start that lies after now counts as now,
  // which gives 0. Otherwise a start at 1000 and a now of 1090 give 90 seconds, reported as 90000.
  return (now - std::clamp<int64_t>(m_levelModel->playStart, 0, now)) * 1000;
}

int BaseCrossLevelScreen::GetTrackingTimeSpent() const {
  // The model holds the seconds that were already moved into it, m_playTime those since then. Only
  // whole seconds count: 60 in the model and 2.9 here make 62.
  return m_levelModel ? Amounts::Sum(m_levelModel->timeSpentInMode, int(m_playTime)) : 0;
}

int BaseCrossLevelScreen::GetTrackingBonusWordsCount() const {
  const auto& plate = plateEntry().plateConfig();
  if (!m_levelModel || !m_levelModel->levelConfig || !plate) return 0;
  // What the plate can spell at the minimum length, less the words of the grid: 40 spellable words
  // and 12 objectives leave 28.
  return plate->GetWordCountWithMinLength(plateEntry().minSpellLength) -
         int(m_levelModel->levelConfig->objectiveWords.size());
}

int BaseCrossLevelScreen::GetTrackingLevelsCompletedCount() const {
  return CrossLevelManager::instance().GetCoreLevelsCompleted();
}

float BaseCrossLevelScreen::GetTrackingLevelDifficulty() const {
  return m_levelModel && m_levelModel->levelConfig ? m_levelModel->levelConfig->difficulty : 0;
}

std::string BaseCrossLevelScreen::GetTrackingPlateLetters() const {
  return plateEntry().plateConfig() ? plateEntry().plateConfig()->letters : "";
}

int BaseCrossLevelScreen::GetTrackingChallengeWordsCount() const {
  return levelConfig() ? int(levelConfig()->challengeWords.size()) : 0;
}

int BaseCrossLevelScreen::GetTrackingWordsCount() const {
  return levelConfig() ? int(levelConfig()->objectiveWords.size()) : 0;
}

int BaseCrossLevelScreen::GetBoardMechanicCount() const {
  if (!levelConfig()) return 0;
  size_t count = 0;
  // Adds up the slot ids word by word, so an id that is listed by two crossing words counts twice.
  // Null entries are passed over.
  for (const auto& entry : levelConfig()->objectiveWords)
    if (entry) count += entry->mechanicSlotIds.size();
  return int(count);
}
