/*
 * Runs a level of the core mode from loading to the win. GetNextLevel draws a level and puts it in
 * the player's save, m_play holds the state of play, and ResolveLevelState either stores the
 * progress or, once the grid is solved, books the win and opens the final dialog. Two styles share
 * the code: stars for a score, or one mark a level where objectives are collected; the managers
 * are asked for the style in several places. Several overrides call the base class first and then
 * add their own part.
 */
#include "crossword/core/CoreCrossLevelScreen.h"

#include <algorithm>

#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/core/CoreCrossProgressPanel.h"
#include "crossword/core/CoreCrossWin.h"
#include "crossword/core/CrossLevelCompleteDialog.h"
#include "crossword/extrawords/CrossExtraWordDialog.h"
#include "crossword/extrawords/CrossExtraWordPanel.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/widgets/Input.h"
#include "foundation/time/TimeManager.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/PlateTilePanel.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/achievements/PlatformAchievementManager.h"
#include "services/notifications/LocalNotificationModel.h"
#include "services/ratings/RatingsManager.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(CoreCrossLevelScreen)

static constexpr float CHEER_TIME = 0.3f;  // seconds for which the full grid is seen

// --- the screen

Routine CoreCrossLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  // The panel is made once and kept when the screen is populated again, so its style is the one
  // that held when it was made.
  if (!m_progressPanel) CreateProgressPanel();
  if (levelSettingsPanel)
    levelSettingsPanel->onDebugButtonPress.Add(*this, &CoreCrossLevelScreen::OnDebugLevelSettingsButtonPress);
  co_await BaseCrossLevelScreen::Populate(std::move(data));
}

void CoreCrossLevelScreen::CreateProgressPanel() {
  const std::string style = ProgressionManager::instance().IsUsingLevelsAsMarks() ? "_Objectives" : "_Stars";
  const SceneObject* panel = TemplateManager::instance().AddChildTemplate(
      progressPanelContainer.get(), "CoreCrossLevelScreenProgressPanel" + style);
  if (panel) m_progressPanel = panel->GetComponent<CoreCrossProgressPanel>();
}

MusicName CoreCrossLevelScreen::GetOnLoadMusicName() const {
  return MusicName::LevelPlay;
}

std::string CoreCrossLevelScreen::GetCurrentLevelName() const {
  const int level = CrossLevelManager::instance().GetCoreLevelsCompleted() + 1;
  return LocalizationManager::instance().GetText("CoreCrossLevelScreen_LevelNameText",
                                                 {{"level", std::to_string(level)}});
}

void CoreCrossLevelScreen::TrackFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) {
  // Levels past the fifth are dropped here, because GetStep would still give their loading moments
  // a number: 52 for level 6.
  if (CoreCrossFunnelHelper::Covers(funnelEvent.level))
    CoreCrossFunnelHelper::TrackCoreCrossFunnelEvent(funnelEvent);
}

// --- the level in the player save

/// One that was begun in the other style has that style's stars.
std::shared_ptr<CrossLevelModel> CoreCrossLevelScreen::GetCrossLevelModel() {
  const CrossLevelManager& levels = CrossLevelManager::instance();
  auto model = levels.GetCoreCrossLevel();
  if (IsLevelValid(model.get()) && model->HasObjective() != GetRules().hasObjective)
    levels.SetLevelRanksForConfig(*model->levelConfig);
  return model;
}

void CoreCrossLevelScreen::SaveLevelModel(bool saveUser) {
  // Without a model the save is left as it is; a won level is taken out by LevelWon, which passes
  // null to the manager itself.
  if (m_levelModel) CrossLevelManager::instance().SetCoreCrossLevel(m_levelModel, saveUser);
}

// --- a new level

/// It is in the save before its first word, so that leaving does not draw another one.
Routine CoreCrossLevelScreen::GetNextLevel() {
  // With the old model gone, a SaveLevelModel that comes before the new level is there writes
  // nothing, instead of putting the old one back.
  m_levelModel = nullptr;
  co_await BaseCrossLevelScreen::GetNextLevel();
  TrackPlayStart();
  SaveLevelModel(/*saveUser=*/true);
}

void CoreCrossLevelScreen::PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) {
  const auto stage = CrossLevelManager::instance().GetCurrentStageDifficultyConfig();
  if (!stage || stage->mechanicNames.empty()) return;
  // One draw decides for the whole level: Key and Lock both lead to the same placement, and a
  // level that draws another name gets no mechanic here.
  const std::string& name = Random::Pick(stage->mechanicNames);
  if (name == "Key" || name == "Lock") CrossMechanicPlacement::PlaceKeys(level, grid);
}

CrosswordPlay::Rules CoreCrossLevelScreen::GetRules() const {
  const CrossLevelManager& levels = CrossLevelManager::instance();
  const bool collects = levels.CheckObjectivePrerequisites();
  return {.wordsScore = !collects,
          .maxStreak = levels.GetMaxCombo(),
          .hasObjective = collects,
          .showsFirstLetter = levels.CheckFirstWordLetterPrerequisites(),
          .hintsBeginWithObjective = !collects};
}

void CoreCrossLevelScreen::OnLevelLoadComplete() {
  BaseCrossLevelScreen::OnLevelLoadComplete();
  TryActivateTutorial();
  SetHintNotificationTimestamp();
  ShowDifficultyOnDebugButton();
  StartInterstitialPrompt();
  ViewManager::instance().PrepareDialog(TypeOf<CrossLevelCompleteDialog>());
}

// Offers the tutorials in order, those of the manager before the ones that the level itself calls
// for. A single word that cannot be spelled yet is enough for CrossLockAndKey. Returns false when
// none starts.
bool CoreCrossLevelScreen::TryActivateTutorial() {
  std::vector<std::string> names = CrossLevelManager::instance().GetTutorialNames();
  if (m_play.objective()) names.push_back("CrossObjective");
  if (!levelConfig()->challengeWords.empty()) names.push_back("CrossChallengeWords");
  if (!std::ranges::all_of(m_play.grid().GetAllCrossWords(),
                           [this](const auto& word) { return m_play.CanSpell(*word); }))
    names.push_back("CrossLockAndKey");

  // One new thing at a time: the first that starts is the only one.
  return std::ranges::any_of(names, [](const std::string& name) {
    return TutorialManager::instance().TryActivateTutorial(name) != nullptr;
  });
}

// Runs at loading and again after each resolved word, so the timer follows the player's last
// progress. It takes the server's time.
void CoreCrossLevelScreen::SetHintNotificationTimestamp() {
  UserManager::instance().SetTimer(LocalNotificationDataName::CORE_CROSS_HINT,
                                   TimeManager::instance().GetServerTime());
}

Routine CoreCrossLevelScreen::OnPlayNextLevelPreTransition() {
  RatingsManager::instance().TryShowRatingsDialog("NarratorRatingsDialog");
  co_await Until([] {
    const BaseDialog* dialog = ViewManager::instance().activeDialog();
    return !dialog || dialog->IsClosing();
  });
}

// --- words

void CoreCrossLevelScreen::OnInvalidWordSpell() {
  // Read before the base class deals with the miss, which may end the streak. The tutorial is for
  // a combo that is really lost, and is left out while another is initialized.
  const bool breaksCombo = m_play.streak() > 0;
  BaseCrossLevelScreen::OnInvalidWordSpell();
  TutorialManager& tutorials = TutorialManager::instance();
  if (breaksCombo && tutorials.GetInitializedTutorialCount() == 0)
    tutorials.TryActivateTutorial("CrossBrokenCombo");
}

Routine CoreCrossLevelScreen::ResolveWordSpelled() {
  co_await BaseCrossLevelScreen::ResolveWordSpelled();
  SetHintNotificationTimestamp();
}

// Takes the word without a check of its own, so it must have been judged before, as
// CollectAllExtraWords does; a second call for the same word would count towards the progress
// again.
bool CoreCrossLevelScreen::TryCollectExtraWord(const std::string& spelledWord) {
  m_play.KeepExtraWord(spelledWord);
  CrossLevelManager::instance().IncrementExtraWordsProgress();
  TutorialManager::instance().TryActivateTutorial(CrossExtraWordPanel::TUTORIAL_NAME);
  ShowExtraSpelledWordFeedbackText(spelledWord);
  return true;
}

void CoreCrossLevelScreen::ShowExtraSpelledWordFeedbackText(const std::string& extraWord) {
  if (tilePanel) tilePanel->OnLastWordExtraSpell();
  ShowWordFeedbackText("ExtraWord", extraWord);
}

void CoreCrossLevelScreen::ShowExtraWords() {
  // Once the level is won the list no longer opens, so it cannot come between the win and its
  // dialog.
  if (state() != LevelScreenState::Playing) return;
  CrossExtraWordDialog::Options options;
  options.extraWords = m_play.extraWords();
  if (extraWordPanel) options.dooberOriginTransform = extraWordPanel->iconRectTransform;
  DisplayExtraWordsDialog<CrossExtraWordDialog>(options);
}

// --- the win

static Routine WaitForTap() {
  co_await Until([] { return Input::WentDown(); });
}

/// Whoever taps before the result is there wants to go on, and finds it with all that it has to show.
Routine CoreCrossLevelScreen::ResolveLevelState() {
  if (!IsLevelSolved()) co_return StoreProgress();
  SetState(LevelScreenState::Won);
  // The first mark comes before the booking, since LevelWon counts the marks from the score that
  // this may raise.
  const bool wasRaised = TryGrantFirstRank();
  const CoreCrossWin win = LevelWon();  // before any wait, so that no way out can lose it

  // Listens from before the screen is shown, so a tap during that wait counts too and cuts the
  // cheer short.
  const RoutineHandle tap = StartRoutine(WaitForTap());
  co_await WaitUntilShown();
  slotPanel->AnimateCheer();
  const double end = Clock::GameTime() + (wasRaised ? END_OF_LEVEL_RANK_GAIN_WAIT_TIME : CHEER_TIME);
  co_await Until([=] { return !tap.IsRunning() || Clock::GameTime() >= end; });
  // The win is booked and its save requested by now, so nothing but the dialog is skipped.
  if (state() != LevelScreenState::Won) co_return;  // the player is leaving
  ShowLevelCompleteDialog(win, /*hurried=*/!tap.IsRunning());
}

/// Whoever fills the grid has earned a mark, whatever the score.
bool CoreCrossLevelScreen::TryGrantFirstRank() {
  const std::vector<int>& ranks = levelConfig()->ranks;
  // With thresholds 200, 400 and 600, a score of 150 has no mark, so RaiseScore gets 200. A level
  // without thresholds is left alone, as is one that has a mark already.
  if (ranks.empty() || CoreCrossWin::GetMarksForScore(ranks, m_play.score()) > 0) return false;
  Log::Info("Granting first ranks!", this);
  m_play.RaiseScore(ranks.front());
  return true;
}

CoreCrossWin CoreCrossLevelScreen::LevelWon() {
  // Where levels count as marks, a win is worth one however much was collected; otherwise it is 0
  // to 3 by the score. Kept in a member, because the dialog shows it after the wait.
  m_marksEarned = ProgressionManager::instance().IsUsingLevelsAsMarks()
                      ? 1
                      : CoreCrossWin::GetMarksForScore(levelConfig()->ranks, m_play.score());
  OnLevelWon();

  CoreCrossWin win = CoreCrossWin::Book(*levelConfig(), m_play.score(), m_marksEarned, GetTrackingPlayId());
  TrackPlayEnd(win.appliedRewards, {});
  // Removing the level and booking its win go into the same save. Were the booking saved with the
  // level still there, the player could win it twice.
  CrossLevelManager::instance().SetCoreCrossLevel(nullptr, /*saveUser=*/false);
  SessionManager::instance().SaveUser();
  PlatformAchievementManager::instance().TryUnlockAchievements();
  return win;
}

void CoreCrossLevelScreen::ShowLevelCompleteDialog(const CoreCrossWin& win, bool hurried) {
  if (win.chestReward) win.chestReward->DisplayMessage();  // its chest waits below for its turn
  auto* dialog = StackFinalDialog<CrossLevelCompleteDialog>();
  if (!dialog) return;

  auto options = std::make_shared<CrossLevelCompleteDialog::Options>();
  options->appliedRewards = win.appliedRewards;
  options->nextLevelCallback =
      Bound(*this, [this](bool watchedBonusVideo) { PlayNextLevel(watchedBonusVideo); });
  options->bonusAnalyticsType = "CrossLevelWonAdBonus";
  options->bonusAnalyticsContext = win.analyticsContext;
  options->bonusRewardVideoName = "CrossLevelCompleteBonus";
  // These figures were read before the booking. The progression itself may stand at another stage
  // by now, so asking it here could start the dialog from the wrong place.
  options->currentWorld = win.position.world;
  options->currentScene = win.position.scene;
  options->currentStage = win.position.stage;
  options->currentMarks = win.marksBefore;
  options->earnedMarks = m_marksEarned;
  options->requiredMarks = win.marksRequired;
  options->filledChestAmount = win.filledChestAmount;
  options->chestAmountBefore = win.chestAmountBefore;
  options->nextLevelNameText = GetCurrentLevelName();
  dialog->StartPopulate(*this, std::move(options));
  if (hurried) dialog->Hurry();
}

// --- for developers

void CoreCrossLevelScreen::OnDebugLevelSettingsButtonPress(LevelSettingButtonCell& buttonCell) {
  const std::string name = buttonCell.GetId();
  if (name == LevelSettingsPanel::BUTTON_NAME_DEBUG_ONE) PlaySavedLevel();
  if (name == LevelSettingsPanel::BUTTON_NAME_DEBUG_TWO) PlayNextLevel(/*skipInterstitialAd=*/true);
  if (name == LevelSettingsPanel::BUTTON_NAME_DEBUG_THREE) CollectAllExtraWords();
}

void CoreCrossLevelScreen::CollectAllExtraWords() {
  if (state() != LevelScreenState::Playing) return;
  // Words that belong to the grid are passed over, and the progress is stored once at the end
  // instead of after each word.
  for (const std::string& word : plateEntry().plateConfig()->words)
    if (m_play.Judge(word) == CrosswordPlay::Answer::OffTheGrid) TryCollectExtraWord(word);
  StoreProgress();
}
