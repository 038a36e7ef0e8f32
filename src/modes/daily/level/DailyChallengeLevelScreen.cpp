/*
 * Plays the levels of one day, from loading through spelling to a win or a loss. PopulateLevel
 * starts a fresh level or replays a saved one, then StartPlaying opens it for input. Each word
 * spelled in play goes through ResolveWordSpelled to ResolveLevelStateOne, which books a win,
 * offers more moves, declares a loss or lets play go on. The state guards all this: a level is
 * saved and judged only while Playing, so replaying a save has no such effects, and a finished
 * level isn't written back.
 */
#include "modes/daily/level/DailyChallengeLevelScreen.h"

#include <algorithm>

#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/OwnText.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "foundation/text/Guid.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeUtil.h"
#include "modes/common/ModesPage.h"
#include "modes/daily/DailyChallengeLeaderboardManager.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/calendar/DailyChallengeFunnelHelper.h"
#include "modes/daily/level/BuyMovesDialog.h"
#include "modes/daily/level/DailyChallengeLevelCompleteDialog.h"
#include "modes/daily/level/DailyChallengeLevelModel.h"
#include "modes/daily/level/DailyChallengeProgressPanel.h"
#include "modes/daily/level/DailyChallengeWordPanel.h"
#include "plate/plate/PlateTilePanel.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/analytics/PlayEndsAnalyticsEvent.h"
#include "save/analytics/PlayStartsAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "ui/root/FullScreenEffectHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(DailyChallengeLevelScreen)

using DailyChallengeFunnelHelper::TrackDailyChallengeFunnelEvent;
using enum LevelScreenState;

static constexpr int MAX_SAVED_MOVES = 1'000'000;  // a damaged save must leave room to count on
static constexpr int BONUS_NOTES = 8;              // the sounds "Level_Combo_1" and up

// --- the screen

Routine DailyChallengeLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  co_await BaseLevelScreen::Populate(data);
  if (const auto screenData = std::dynamic_pointer_cast<ScreenData>(data)) {
    PopulateScene(TemplateManager::instance().GetTemplateByKey("DailyChallenge_Scene"));
    co_await PopulateLevel(screenData->date, screenData->level);
    ViewManager::instance().PrepareDialog(TypeOf<DailyChallengeLevelCompleteDialog>());
  } else {
    Log::Warning("Cannot populate; screenData is null.", this);
  }
  Quorvane::AnalyticsHelper::TrackCPEEvent("DAILY_CHALLENGE_MODE_PLAY");
}

MusicName DailyChallengeLevelScreen::GetOnLoadMusicName() const {
  return MusicName::LevelPlay;
}

std::string DailyChallengeLevelScreen::GetCurrentLevelName() const {
  return OwnText(*this, "LevelNameText", {{"level", std::to_string(m_level)}});
}

/// After a win the player stays for its dialog.
void DailyChallengeLevelScreen::QuitLevel() {
  if (state() != Won) GoToModesPage();
}

void DailyChallengeLevelScreen::PlayNextLevel() {
  TrackDailyChallengeFunnelEvent({.level = m_level, .playerPressedNextLevelButton = true});
  // The day stays that of the finished level, even when midnight has passed since.
  StartRoutine(PopulateLevel(m_date, m_level + 1));
}

void DailyChallengeLevelScreen::ReplayLevel() {
  StartRoutine(PopulateLevel(m_date, m_level));
}

// --- a level

Routine DailyChallengeLevelScreen::PopulateLevel(DateTime date, int level) {
  m_date = date;
  m_level = level;
  auto config = DailyChallengeManager::instance().GetLevelConfig(level);
  if (!config) co_return Log::Warning("Cannot populate level; levelConfig is null.", this);

  const auto saved = DailyChallengeManager::instance().GetSavedLevel();
  const auto savedPlate = saved ? saved->GetPlateToResume(date, level) : nullptr;
  if (savedPlate && saved->levelConfig) config = saved->levelConfig;  // whatever the document says now
  // A resumed level goes on with the saved object, so its playId stays the same across sessions.
  m_levelModel = savedPlate ? saved : std::make_shared<DailyChallengeLevelModel>();
  plateEntry().Populate(config, savedPlate);
  // LoadSavedLevel adds the purchased moves again through ModifyMovesLeft, which counts them up
  // from here.
  m_movesPurchased = 0;
  // Needs the plate, so it follows the Populate call on the plate entry.
  m_requiredScore = config->CalculateRequiredScore(plateEntry().plateConfig().get());

  co_await BaseLevelScreen::PopulateLevel(config);
  PopulateViews();
  if (savedPlate) co_await LoadSavedLevel(saved);
  StartPlaying();
  if (savedPlate) StartRoutine(ResolveResumedLevel());
}

void DailyChallengeLevelScreen::PopulateViews() {
  if (wordPanel) wordPanel->Populate(*this);
  if (itemButtonPanel()) itemButtonPanel()->Populate(*this, {"Hint"});
}

void DailyChallengeLevelScreen::StartPlaying() {
  if (tilePanel) {
    tilePanel->EnableAllTiles();
    tilePanel->SetPointsShown(true);
  }
  // The order matters: TrySaveLevel refuses to work outside Playing, and TrackPlayStart sets the
  // id and start time that it saves.
  SetState(Playing);
  TutorialManager::instance().TryActivateTutorial(DailyChallengeManager::FEATURE);
  TrackPlayStart();
  TrySaveLevel();
}

// --- the level in the player save

bool DailyChallengeLevelScreen::TrySaveLevel() {
  // After a win or a loss this keeps a late call from refilling the slot that was just cleared.
  if (state() != Playing) return false;
  DailyChallengeLevelModel& model = *m_levelModel;
  model.version = DailyChallengeLevelModel::MODEL_VERSION;
  model.date = m_date.Date();
  model.level = m_level;
  model.plate = GetTrackingPlateLetters();
  model.spelledWords = plateEntry().usedWords();
  model.hintCount = int(plateEntry().hintedLetters().size());
  model.movesPurchased = m_movesPurchased;
  model.levelConfig = levelConfig();
  DailyChallengeManager::instance().SetSavedLevel(m_levelModel, /*saveUser=*/true);
  return true;
}

Routine DailyChallengeLevelScreen::LoadSavedLevel(
    std::shared_ptr<const DailyChallengeLevelModel> levelModel) {
  SetState(Loading);
  // Bought moves come first, and the words then use them up: a level of 5 moves with 3 bought and
  // 6 words spelled resumes with 2.
  ModifyMovesLeft(std::clamp(levelModel->movesPurchased, 0, MAX_SAVED_MOVES));
  for (const std::string& word : levelModel->spelledWords) {
    // Each word takes the same path as in play, which rebuilds score, moves and used words; one
    // that is no longer valid is refused and costs no move.
    plateEntry().SpellWord(word);
    co_await ResolveWordSpelled();
  }
  // Not through the item's mechanic, which would count them as used once more.
  for (int hint = 0; hint < std::min(levelModel->hintCount, plateEntry().maxSpellLength); ++hint)
    TryGenerateHint();

  if (progressPanel()) progressPanel()->SnapScore();
  co_await Seconds(WAIT_TIME_AFTER_RESUME);
}

/// A level that was left at the offer comes back to it, and not to a word for free. Older saves also hold
/// levels that were won, and left before that was booked.
Routine DailyChallengeLevelScreen::ResolveResumedLevel() {
  co_await Until([] { return !ViewManager::instance().loadingScreen(); });  // a loss has to be able to leave
  ResolveLevelStateOne();
}

// --- words

void DailyChallengeLevelScreen::OnTrySpellSelectedTiles() {
  // While the offer is open the state is still Playing, so m_offer needs its own test.
  if (state() != Playing || m_offer) return ClearSpelledWord();
  if (plateEntry().IsSpelledWordValid()) {
    if (tilePanel) tilePanel->DeselectAllTiles();
    StartRoutine(ResolveWordSpelled());
  } else {
    if (tilePanel) tilePanel->OnInvalidSpell();
    RefuseSpelledWord();
  }
  ClearSpelledWord();
}

// It has no co_await, so once started it runs through, and score, moves and used words change
// together.
Routine DailyChallengeLevelScreen::ResolveWordSpelled() {
  DailyChallengePlateEntry& plate = plateEntry();
  if (!plate.IsSpelledWordValid()) co_return RefuseSpelledWord();

  // A copy, because ResetSpelled runs before the last use of the word.
  const std::string word = plate.spelledWord();
  // Tested before the score changes; during a replay the state is Loading, so resuming doesn't
  // report a first word again.
  if (state() == Playing && m_score == 0)
    TrackDailyChallengeFunnelEvent({.level = m_level, .firstWordSpelled = true});
  ModifyScore(plate.GetSpelledWordPoints());
  ModifyMovesLeft(-1);
  RecordNewSpellWordStatistics(word);

  if (wordPanel) wordPanel->AddWord(word);
  plate.MarkWordAsUsed(word);
  if (word == plate.hintedWord()) plate.ResetHinted();
  plate.ResetSpelled();
  // A replay is not judged word by word; ResolveResumedLevel does that once at the end.
  if (IsReplaying()) co_return;

  FullScreenEffectHelper::TryShowScoreLetterEffect(int(word.size()));
  // The word is already marked as used, so the save made in here contains it.
  ResolveLevelStateOne();
  AudioManager::instance().PlayEffect("Plate_ValidSpell");
}

/// It costs no move. A single letter is only a tap, and needs no answer in words.
void DailyChallengeLevelScreen::RefuseSpelledWord() {
  const std::string word = plateEntry().spelledWord();
  plateEntry().ResetSpelled();
  if (word.size() > 1) ShowRefusedWordFeedbackText(word);
}

/// The hint that completes its word spells it, for a move like any other.
bool DailyChallengeLevelScreen::TryGenerateHint() {
  if (!BaseLevelScreen::TryGenerateHint()) return false;
  if (plateEntry().hintedLetters() == plateEntry().hintedWord()) {
    ClearSpelledWord();
    plateEntry().SpellHintedLetters();
    StartRoutine(ResolveWordSpelled());
  } else if (wordPanel) {
    wordPanel->RefreshHintedWord();
  }
  if (!IsReplaying()) AudioManager::instance().PlayEffect("Level_Hint");
  // If the hint has just won the level, the state is Won and nothing is saved.
  TrySaveLevel();
  return true;
}

Routine DailyChallengeLevelScreen::TryRerollPlate() {
  if (!plateEntry().TryRerollPlate()) co_return;
  if (wordPanel) wordPanel->RefreshHintedWord();
  if (tilePanel) tilePanel->PopulateTiles(/*toggleShuffleButton=*/false);
  AudioManager::instance().PlayEffect("Plate_Reroll");
  co_await NextFrame();
}

// --- moves, and forced endings

void DailyChallengeLevelScreen::ModifyMovesLeft(int delta) {
  BaseLevelScreen::ModifyMovesLeft(delta);
  // Spent moves end here; only added ones count as purchased, and in play they are saved at once
  // so that they aren't lost on leaving.
  if (delta <= 0) return;
  m_movesPurchased += delta;
  TrySaveLevel();
}

void DailyChallengeLevelScreen::ForceOutOfMoves() {
  ModifyMovesLeft(-m_movesLeft);
}

void DailyChallengeLevelScreen::ForceWin(bool forceResolve) {
  // Adds only what is missing: 150 of 200 gains 50, while 230 stays as it is.
  ModifyScore(std::max(0, m_requiredScore - m_score));
  BaseLevelScreen::ForceWin(forceResolve);
}

// --- won, lost, or neither

Routine DailyChallengeLevelScreen::ResolveLevelState() {
  ResolveLevelStateOne();
  co_await NextFrame();
}

void DailyChallengeLevelScreen::ResolveLevelStateOne() {
  // A second call after the end does nothing, so a win or loss is handled once.
  if (state() != Playing) return;
  // The win is tested before the moves, so a last move that reaches the score wins.
  if (m_forceWin || m_score >= m_requiredScore) {
    SetState(Won);
    TrackDailyChallengeFunnelEvent({.level = m_level, .lastWordSpelled = true});
    StartRoutine(ResolveLevelWon());
    return;
  }
  if (m_forceLose) return Lose();
  // Saved before the offer opens, so a player who leaves there returns to a level with no moves.
  TrySaveLevel();
  if (m_movesLeft < 1 && !TryOfferMoves()) Lose();
}

bool DailyChallengeLevelScreen::TryOfferMoves() {
  // An open offer counts as made: no second dialog, and no loss while the player decides.
  if (m_offer) return true;
  const auto offer = DailyChallengeManager::instance().GetMoveAmountCostConfig();
  if (offer) m_offer = ViewManager::instance().StackDialog<BuyMovesDialog>(/*hideCurrentDialog=*/true);
  // With no offer configured, or no dialog to show it, the caller goes on to the loss.
  if (!m_offer) return false;
  m_offer->Populate(*this, offer->cost, offer->amount, Bound(*this, [this] { ResolveLevelStateTwo(); }),
                    ClassName(*this), std::to_string(m_level));
  return true;
}

/// The offer has closed, with or without a purchase.
void DailyChallengeLevelScreen::ResolveLevelStateTwo() {
  // Cleared first, as a set m_offer blocks spelling.
  m_offer = nullptr;
  // After a purchase there are moves left, and play goes on.
  if (state() == Playing && m_movesLeft < 1) Lose();
}

void DailyChallengeLevelScreen::Lose() {
  SetState(Lost);
  StartRoutine(ResolveLevelLost());
}

Routine DailyChallengeLevelScreen::ResolveLevelLost() {
  // Without a saved level, the next start of this level begins afresh.
  DailyChallengeManager::instance().SetSavedLevel(nullptr, /*saveUser=*/true);
  GoToModesPage();
  co_await NextFrame();
}

// --- the win

/// The win is booked with its bonus before any of it is shown.
Routine DailyChallengeLevelScreen::ResolveLevelWon() {
  // Goes before RecordWin, which stores the progress: the rewards depend on the highest progress
  // from before this win.
  Rewards appliedRewards = GrantRewards();
  TrackPlayEnd(appliedRewards);
  RecordWin();

  co_await BaseLevelScreen::ResolveLevelWon();
  SessionManager::instance().SaveUserImmediately();  // by now a hint that has won is paid for as well
  if (tilePanel) tilePanel->RemoveAllTiles(/*toggleShuffleButton=*/true);
  if (EarnsMoveBonus()) co_await ShowMoveBonus();
  TrackDailyChallengeFunnelEvent({.level = m_level, .playerViewedWinScreen = true});
  ShowLevelCompleteDialog(std::move(appliedRewards));
}

int DailyChallengeLevelScreen::GetMoveBonus(int spareMove) const {
  const DailyChallengeManager& rules = DailyChallengeManager::instance();
  // With a base of 10 and 5 more for each further move, three spare moves earn 10, 15 and 20.
  return rules.GetBasePointsPerExtraMove() + spareMove * rules.GetAdditionalPointsPerExtraMove();
}

// Works out ahead what ShowMoveBonus will add, so both must count in the same way: 200 points and
// spare moves worth 10, 15 and 20 give 245.
int DailyChallengeLevelScreen::GetFinalScore() const {
  int score = m_score;
  for (int spareMove = 0; EarnsMoveBonus() && spareMove < m_movesLeft; ++spareMove)
    score += GetMoveBonus(spareMove);
  return score;
}

Routine DailyChallengeLevelScreen::ShowMoveBonus() {
  // Each round spends a move, which ends the loop; spareMove counts the other way for the bonus
  // and the sound.
  for (int spareMove = 0; m_movesLeft >= 1; ++spareMove) {
    ModifyMovesLeft(-1);
    ModifyScore(GetMoveBonus(spareMove));
    // From the eighth spare move on, the sound stays at the last one.
    AudioManager::instance().PlayEffect("Level_Combo_" +
                                        std::to_string(std::min(spareMove + 1, BONUS_NOTES)));
    co_await Seconds(MOVE_BONUS_INTERVAL);
  }
}

/// None for a level that was won on this day before.
Rewards DailyChallengeLevelScreen::GrantRewards() {
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "DailyChallengeLevelWon";
  row.context = GetTrackingContext();
  Rewards applied;
  // Replaying level 2 of a day whose highest progress is 3 gives nothing, but the row is still
  // tracked, without rewards.
  if (DailyChallengeManager::instance().GetMaxProgressForDay(m_date) < m_level)
    applied = RewardHelper::ApplyRewards(levelConfig()->rewards);
  row.AddRewards(applied);
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return applied;
}

void DailyChallengeLevelScreen::RecordWin() {
  DailyChallengeManager& calendar = DailyChallengeManager::instance();
  calendar.SetProgressForDay(m_date, m_level);
  calendar.SetScoreForLevel(m_date, m_level, GetFinalScore());
  // The total covers only levels up to the progress, so both progress and score have to be stored
  // first.
  DailyChallengeLeaderboardManager::instance().UpdateDailyLeaderboard(
      m_date, calendar.GetProgressForDay(m_date), calendar.GetTotalScoreForDay(m_date));
  calendar.SetSavedLevel(nullptr, /*saveUser=*/true);

  StatisticManager& statistics = StatisticManager::instance();
  statistics.IncrementStatistic(StatisticName::DAILY_CHALLENGE_LEVELS_COUNT);
  // Not saved here; ResolveLevelWon saves the user later.
  statistics.SetAllStatisticsContexts(StatisticName::DAILY_CHALLENGE_COMPLETED, m_level, /*saveUser=*/false);
}

void DailyChallengeLevelScreen::ShowLevelCompleteDialog(Rewards appliedRewards) {
  auto* dialog = StackFinalDialog<DailyChallengeLevelCompleteDialog>();
  if (!dialog) return;

  auto options = std::make_shared<DailyChallengeLevelCompleteDialog::Options>();
  options->appliedRewards = std::move(appliedRewards);
  options->nextLevelCallback = Bound(*this, [this](bool) { PlayNextLevel(); });
  options->bonusAnalyticsType = "DailyChallengeLevelWonAdBonus";
  options->bonusAnalyticsContext = GetTrackingContext();
  options->bonusRewardVideoName = "DailyChallengeLevelCompleteBonus";
  options->date = m_date;
  options->level = m_level;
  dialog->StartPopulate(*this, std::move(options));
}

// --- analytics

Quorvane::AnalyticsContext DailyChallengeLevelScreen::GetTrackingContext() const {
  return ValueMap{{"date", TimeUtil::FormatDate(m_date)}, {"level", m_level}};
}

std::string DailyChallengeLevelScreen::GetTrackingPlateLetters() const {
  // The letters also identify the plate in the saved level, where GetPlateToResume looks it up by
  // them.
  return plateEntry().plateConfig() ? plateEntry().plateConfig()->letters : "";
}

void DailyChallengeLevelScreen::TrackPlayStart() {
  if (m_levelModel->playId.empty()) m_levelModel->playId = Guid::New();
  // Set anew on each resume, so the length in TrackPlayEnd leaves out the time before it.
  m_levelModel->playStart = TimeHelper::GetStudioTime(/*ignoreTimeTravel=*/true);

  Quorvane::PlayStartsAnalyticsEvent row;
  row.playId = m_levelModel->playId;
  row.mode = ClassName(*this);
  row.levelDifficulty = float(m_level);
  row.plateLetters = GetTrackingPlateLetters();
  row.movesAvailable = m_movesLeft;
  row.requiredScore = m_requiredScore;
  Quorvane::AnalyticsHelper::TrackEvent(row);
  TrackDailyChallengeFunnelEvent({.level = m_level, .levelLoaded = true});
}

void DailyChallengeLevelScreen::TrackPlayEnd(const Rewards& rewards) {
  Quorvane::PlayEndsAnalyticsEvent row;
  row.playId = m_levelModel->playId;
  row.mode = ClassName(*this);
  row.length = (TimeHelper::GetStudioTime(/*ignoreTimeTravel=*/true) - m_levelModel->playStart) * 1000;
  row.plateLetters = GetTrackingPlateLetters();
  row.movesLeft = EarnsMoveBonus() ? 0 : m_movesLeft;  // the bonus uses them up
  row.movesPurchased = m_movesPurchased;
  // Tracked before the bonus is shown, when m_score doesn't include it yet.
  row.score = GetFinalScore();
  row.AddRewards(rewards);
  Quorvane::AnalyticsHelper::TrackEvent(row);
}
