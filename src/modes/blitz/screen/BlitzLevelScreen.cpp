/*
 * Runs a blitz game from the countdown to the closing dialog. PopulateLevel sets up plate, clock
 * and panels, and StartLevelRoutine counts in and sets the state to Playing, which lets OnFrame
 * drain the clock. Spelled words resolve as routines that may overlap; their slots pay into
 * m_pendingPoints, which moves to the score as words finish. At zero, ResolveTimeUp books the run
 * first and then offers more time; EndRun follows if there is no offer or it is declined. Booking
 * can happen several times in a run, so it works with differences.
 */
#include "modes/blitz/screen/BlitzLevelScreen.h"

#include <fmt/format.h>

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "foundation/text/Guid.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzRewards.h"
#include "modes/blitz/BlitzRunEnd.h"
#include "modes/blitz/screen/BlitzItemButtonPanel.h"
#include "modes/blitz/screen/BlitzLevelCompleteDialog.h"
#include "modes/blitz/screen/BlitzPauseDialog.h"
#include "modes/blitz/screen/BuyTimeDialog.h"
#include "modes/blitz/words/BlitzWordPanel.h"
#include "modes/common/ModesPage.h"
#include "modes/common/TimedCountdownDialog.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/SpellPanel.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/analytics/PlayEndsAnalyticsEvent.h"
#include "save/analytics/PlayStartsAnalyticsEvent.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/root/FullScreenEffectHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(BlitzLevelScreen)

// Seconds.
static constexpr float HURRY_TIME = 10;
static constexpr float FINISHED_PLATE_DISPLAY_TIME = 0.3f;

static constexpr float BANNER_PANEL_LIFT = 80, BANNER_SCENE_DROP = 200;

// Start and end of a play are both read from here, so time travel does not distort the reported
// length.
static int64_t UntravelledServerTime() {
  return TimeManager::instance().GetServerTime(/*ignoreTimeTravel=*/true);
}

// Null when the active screen is no blitz run, since the cast then fails.
IBlitzRun* IBlitzRun::GetActive() {
  return dynamic_cast<IBlitzRun*>(ViewManager::instance().activeScreen());
}

// --- coming and going

Routine BlitzLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  co_await BaseLevelScreen::Populate(data);
  if (const auto run = std::dynamic_pointer_cast<ScreenData>(data))
    co_await PopulateLevel(run->periodStartTime);
  else
    Log::Warning("Cannot populate; screenData is null.", this);
  Quorvane::AnalyticsHelper::TrackCPEEvent("BLITZ_MODE_PLAY");
}

/// Whoever gives up a run after buying time keeps what was booked before that.
Routine BlitzLevelScreen::Unpopulate() {
  // A finished run is in state Won by now and has been reported by ResolveLevelWon, so the state
  // check keeps it from being reported twice.
  if (state() == LevelScreenState::Playing && m_bookedScore > 0) TrackRunEnd();
  return BaseLevelScreen::Unpopulate();
}

MusicName BlitzLevelScreen::GetOnLoadMusicName() const {
  return MusicName::TimedLevelIntro;
}

std::string BlitzLevelScreen::GetCurrentLevelName() const {
  return OwnText(*this, "LevelNameText", {{"level", std::to_string(plateEntry().index())}});
}

void BlitzLevelScreen::QuitLevel() {
  AskWhetherToLeave(LocalizationManager::instance().GetText("ConfirmMessage_Quit"), GoToModesPage);
}

void BlitzLevelScreen::OnPauseButtonClick() {
  if (auto* dialog = ViewManager::instance().StackDialog<BlitzPauseDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate();
}

/// The words and the scene move only their lower edges: above them there is the clock, and no more sky.
void BlitzLevelScreen::BannerAdDisplayed() {
  m_bannerRoom.LiftBottom(wordPanel->Owner(), BANNER_PANEL_LIFT);
  m_bannerRoom.Lift(spellPanel->Owner(), BANNER_PANEL_LIFT);
  m_bannerRoom.LiftBottom(sceneContainer, -BANNER_SCENE_DROP);
}

// --- beginning a run

Routine BlitzLevelScreen::PopulateLevel(int64_t periodStartTime) {
  m_periodStartTime = periodStartTime;
  const auto config = BlitzManager::instance().GetConfig();
  if (!config) co_return Log::Warning("Cannot populate level; blitzConfig is null.", this);

  // State None also keeps OnFrame from draining the clock until the countdown is over.
  SetState(LevelScreenState::None);  // the plate that the last run has put away is back for the countdown
  tilePanel->lockPlate = true;
  m_pendingPoints = m_bookedScore = 0;
  // The plate entry comes first, because the word panel below is filled from it.
  plateEntry().Populate(config, 1);
  co_await BaseLevelScreen::PopulateLevel(config);

  PopulateTimer();
  wordPanel->Populate(plateEntry());
  itemButtonPanel()->Populate(*this, {"Hint", "HintAllWords", "HintChooseSlot"});
  spellPanel->RemoveAllLetters();

  ApplyScreenMechanics();
  co_await TriggerMechanics(&IScreenMechanicApplicator::OnLevelStart);
  StartLevel();
}

void BlitzLevelScreen::PopulateTimer() {
  // Rounds up, so 9.2 seconds are formatted as 10, and 0 appears when the time is really gone.
  timerProgressBar->textFormatter = [this](const ProgressBarBehaviour&) {
    return TimeUtil::FormatClockRemaining(int64_t(std::ceil(m_remainingTime)));
  };
  // The maximum is set outright here, because SetRemainingTime can raise it but not bring it back
  // down after an earlier run.
  timerProgressBar->SetMaxValue(float(levelConfig()->startingTime));
  SetRemainingTime(float(levelConfig()->startingTime));
}

void BlitzLevelScreen::ApplyScreenMechanics() {
  for (const auto& mechanic : plateEntry().GetScreenMechanics()) ApplyMechanic(mechanic);
}

Routine BlitzLevelScreen::StartLevelRoutine() {
  ViewManager::instance().PrepareDialog(TypeOf<BlitzLevelCompleteDialog>());
  co_await TimedCountdownDialog::CountIn("Blitz");

  tilePanel->EnableAllTiles();
  tilePanel->lockPlate = false;
  // Charges the player from this moment, not from the last frame before the countdown ended.
  m_lastUpdateTime = AdPlatformManager::instance().GetRealTimeWithoutAds();
  SetState(LevelScreenState::Playing);
  RefreshCanUseHintButtons();
  TrackPlayStart();
}

// Takes the period that is current now, which may be a later one than the last run counted for.
void BlitzLevelScreen::ReplayLevel() {
  StartRoutine(PopulateLevel(BlitzManager::instance().currentPeriodStartTime()));
}

// --- the clock and the score

void BlitzLevelScreen::OnFrame() {
  BaseLevelScreen::OnFrame();
  const double now = AdPlatformManager::instance().GetRealTimeWithoutAds();
  // An ad that is heard of late turns it back, over a sleep that OnAppPause has left out already.
  const float elapsed = std::max(0.f, float(now - std::exchange(m_lastUpdateTime, now)));
  // A player who is on the way home has given up, whatever the clock says.
  if (state() != LevelScreenState::Playing || ViewManager::instance().loadingScreen()) return;
  // An open offer halts the countdown and keeps ResolveTimeUp from running again on each frame
  // with an empty clock. EndRun may be reached both from here and from the dialog's callback; its
  // state check lets the first call through.
  if (m_offer) {
    if (m_offer->IsClosing()) EndRun();  // declined, which counts before the dialog is out of sight
    return;
  }

  // A forced end takes off all that is left, so 42 seconds become 0 at once and the run ends by
  // the usual path.
  const bool isForced = m_forceWin || m_forceLose;
  SubtractDeltaTime(isForced ? m_remainingTime : elapsed);
  // Words that are still paying may yet add time. If the clock reaches 0 while a slot is about to
  // give 5 seconds, the run goes on with those 5 once the word is resolved.
  if (m_remainingTime <= 0 && !IsResolvingWordSpelled()) ResolveTimeUp();
}

/// A phone call does not cost the run.
Routine BlitzLevelScreen::OnAppPause(bool) {
  // Moves the reference point on pause and on return alike, so the next frame counts from the
  // return and not from before the sleep.
  m_lastUpdateTime = AdPlatformManager::instance().GetRealTimeWithoutAds();
  return {};
}

void BlitzLevelScreen::SetRemainingTime(float seconds) {
  m_remainingTime = seconds;
  // The bar's maximum only grows here: with a maximum of 60, setting 75 makes 75 the new full bar,
  // and later values are measured against that.
  if (seconds > timerProgressBar->maxValue()) timerProgressBar->SetMaxValue(seconds);
  timerProgressBar->SetCurrentValue(seconds);
  // On from 10 seconds down to just above 0, and off again at 0 itself.
  if (timerAnimator) timerAnimator->SetBool("Hurry", seconds > 0 && seconds <= HURRY_TIME);
}

bool BlitzLevelScreen::AddTime(int seconds, SceneObject* dooberOrigin) {
  if (state() != LevelScreenState::Playing) {
    Log::Warning("Cannot add time; state is invalid.", this);
    return false;
  }

  // Capped by the config: with a maxTime of 90, 80 seconds and a gain of 15 give 90, not 95.
  SetRemainingTime(std::min(m_remainingTime + float(seconds), float(levelConfig()->maxTime)));
  if (timerAnimator) timerAnimator->SetTrigger("Gain");
  if (dooberOrigin)
    ViewManager::instance().AddDoobers("BlitzTime", BlitzTimeReward().GetIcon(), seconds, dooberOrigin);
  return true;
}

void BlitzLevelScreen::AddTime(BlitzTimeReward& reward, int applicationCount, SceneObject* dooberOrigin) {
  // The reward is logged only if the time was really added. It must be owned by a shared_ptr, or
  // shared_from_this throws.
  if (AddTime(Amounts::Product(reward.time, applicationCount), dooberOrigin))
    m_log.collectedRewards.push_back(reward.shared_from_this());
}

// The points wait in m_pendingPoints until ResolveWord or BookRun moves them to the score. Without
// an origin they still count, but bring no doobers, log entry or statistic.
void BlitzLevelScreen::AddPoints(BlitzPointsReward& reward, int applicationCount, SceneObject* dooberOrigin) {
  const int points = Amounts::Product(reward.points, applicationCount);
  m_pendingPoints = Amounts::Sum(m_pendingPoints, points);
  if (!dooberOrigin) return;  // then no slot has earned them

  ViewManager::instance().AddDoobers("BlitzPoints", reward.GetIcon(), points, dooberOrigin);
  m_log.collectedRewards.push_back(reward.shared_from_this());
  using namespace StatisticName;
  StatisticManager::instance().ModifyStatistic(
      fmt::format("{}{}_{}{}", PRE_RESOURCE, BlitzPointsReward::NAME, BLITZ_MODE, SUF_EARNED), points);
}

// Time flies to the clock; for other names this screen has no target and returns null.
SceneObject* BlitzLevelScreen::TryGetDooberTarget(const std::string& dooberName) {
  return dooberName == "BlitzTime" && timerProgressBar ? &timerProgressBar->Owner() : nullptr;
}

// Called from OnFrame with an empty clock and no word in resolution. The plate is locked before
// the booking, and only a purchase unlocks it in this run.
void BlitzLevelScreen::ResolveTimeUp() {
  m_forceWin = m_forceLose = false;  // or they would empty the clock again after a purchase
  tilePanel->lockPlate = true;
  ClearSpelledWord();
  BookRun();
  if (!TryOfferTime()) EndRun();
}

/// Before the offer, which is where people close the game. After bought time only what has come since is
/// added.
void BlitzLevelScreen::BookRun() {
  // Pending points go into the score first, so that the difference below includes them. A run
  // first booked at 120 records 120; if bought time brings it to 150, the second booking records
  // 30.
  ModifyScore(std::exchange(m_pendingPoints, 0));
  const int newPoints = m_score - std::exchange(m_bookedScore, m_score);
  m_bookedLevel = plateEntry().index();

  const BlitzRunEnd run{m_periodStartTime, m_bookedLevel, newPoints};
  const Rewards milestones = run.GrantMilestones(*levelConfig());
  // Appended and not assigned, since each purchase leads to another booking, and both the closing
  // dialog and the analytics want the milestones of the whole run.
  m_log.milestones.insert(m_log.milestones.end(), milestones.begin(), milestones.end());
  run.Record();
}

bool BlitzLevelScreen::TryOfferTime() {
  const auto& offers = levelConfig()->extendAmountCosts;
  // Without configured offers, or if the dialog can't be stacked, the result is false and the
  // caller ends the run at once.
  m_offer = offers.empty() ? nullptr : StackFinalDialog<BuyTimeDialog>();
  if (!m_offer) return false;

  // Clearing m_offer lets OnFrame count again. The state has stayed Playing throughout the offer,
  // which AddTime requires; the null origin means that no doobers fly.
  const auto playOn = [this](int seconds) {
    m_offer = nullptr;
    tilePanel->lockPlate = false;
    AddTime(seconds, nullptr);
  };
  m_offer->Populate(offers, Bound(*this, playOn), Bound(*this, [this] { EndRun(); }), ClassName(*this));
  return true;
}

// --- words

void BlitzLevelScreen::OnTrySpellSelectedTiles() {
  // The order matters: ResolveWordSpelled reads the spelled word as it is called and hands
  // ResolveWord a copy, so clearing the word afterwards does no harm.
  StartRoutine(ResolveWordSpelled());
  ClearSpelledWord();
}

Routine BlitzLevelScreen::ResolveWordSpelled() {
  if (plateEntry().IsSpelledWordValid()) return ResolveWord(plateEntry().spelledWord());
  RefuseWord(plateEntry().spelledWord());
  return {};
}

void BlitzLevelScreen::RefuseWord(const std::string& word) {
  if (word.size() < 2) return;  // a tap on a tile is no attempt

  tilePanel->OnInvalidSpell();
  ShowRefusedWordFeedbackText(word);
}

/// The word is used from the first moment on, so that it can't be spelled again while its slots pay.
Routine BlitzLevelScreen::ResolveWord(std::string word) {
  {
    // The inner block ends the count before the hint buttons are refreshed, and ScopeExit lowers
    // it even if the routine is left by an exception.
    ++m_wordsInResolution;
    const ScopeExit resolved([this] { --m_wordsInResolution; });
    plateEntry().AcceptWord(word);
    // Asked after AcceptWord, so the word itself no longer counts as unused. With overlapping
    // words, the last one accepted finds the list empty and brings the next plate.
    const bool finishesPlate = plateEntry().unusedWords().empty();
    if (finishesPlate) CountFinishedPlate();

    RecordNewSpellWordStatistics(word);
    FullScreenEffectHelper::TryShowScoreLetterEffect(int(word.size()));
    AudioManager::instance().PlayEffect("Plate_ValidSpell");
    // Waits while the slots pay, during which AddPoints and AddTime are called. Without a cell
    // there is nothing to wait for.
    if (BlitzWordCell* cell = wordPanel->SetWordSpelled(word, true)) co_await cell->TriggerMechanics(this);
    // Takes whatever is pending, even from another word that is still paying. If two words have
    // put in 30 and 20, the first to finish scores 50 and the other adds only what has come since,
    // so no point counts twice.
    ModifyScore(std::exchange(m_pendingPoints, 0));

    if (finishesPlate) {
      // The 1 is this word itself. Its count is held until the next plate has been set up, so a
      // clock that runs out meanwhile can still be saved by the plate's additional time.
      co_await Until([this] { return m_wordsInResolution == 1; });  // a longer one may still be paying
      co_await Seconds(FINISHED_PLATE_DISPLAY_TIME);
      co_await TryRerollPlate();
    }
  }
  RefreshCanUseHintButtons();
}

/// With its last word, and not when the next plate comes: trophies go by it, and they outlast the run.
void BlitzLevelScreen::CountFinishedPlate() {
  StatisticManager& statistics = StatisticManager::instance();
  statistics.IncrementStatistic(StatisticName::BLITZ_LEVELS_COUNT);
  // Raised before it is passed on, so the first finished plate sends 2. Replays on this screen go
  // on counting and do not reuse a number.
  statistics.SetAllStatisticsContexts(StatisticName::BLITZ_COMPLETED, ++m_platesIteration,
                                      /*saveUser=*/false);
}

Routine BlitzLevelScreen::TryRerollPlate() {
  itemButtonPanel()->EndUseCurrentItem();  // the slots that it waits for are about to go
  ClearSpelledWord();
  tilePanel->DisableUnselectedTiles();
  plateEntry().IncrementIndex();
  RefreshLevelName();
  // The index and the level name have moved on even if there is no new plate; what follows, the
  // added time included, needs one. The word panel and the tiles are filled only now because they
  // show the new plate.
  if (!plateEntry().TryRerollPlate()) co_return;

  wordPanel->Populate(plateEntry());
  tilePanel->PopulateTiles(/*toggleShuffleButton=*/true);
  AddTime(levelConfig()->additionalTime, nullptr);
  ApplyScreenMechanics();
  co_await TriggerMechanics(&IScreenMechanicApplicator::OnPlateRerolled);
  AudioManager::instance().PlayEffect("Plate_Reroll");
}

// --- hints and loot

int BlitzLevelScreen::CountHiddenSlots() const {
  return int(wordPanel->GetBlankSlots().size());
}

bool BlitzLevelScreen::TryHintAllWords() {
  // On false no hint is shown or counted.
  if (!plateEntry().TryGenerateHints()) return false;
  ShowHint();
  return true;
}

bool BlitzLevelScreen::TryHintChosenSlot() {
  // Takes the choice away as it reads it, so one click can't serve two hints. No slot, or a slot
  // without data, gives false.
  const Ref<BlitzSlotCell> slot = std::exchange(lastClickedSlot, nullptr);
  if (!slot || !slot->data) return false;

  slot->SetConfirmButtonVisible(false);
  if (!plateEntry().TryHintLetter(slot->data->wordCell->word(), slot->data->position)) return false;
  ShowHint();
  return true;
}

/// A word that has no letter left to guess is spelled for the player.
void BlitzLevelScreen::ShowHint() {
  // One for each call, however many letters the hint has revealed.
  ++m_log.hintsUsed;
  AudioManager::instance().PlayEffect("Level_Hint");
  wordPanel->RefreshHintedWords(plateEntry());

  // Runs over a copy, because ResolveWord takes words off the unused list through AcceptWord while
  // the loop is going on.
  for (const std::string& word : std::vector(plateEntry().unusedWords())) {
    if (!plateEntry().IsWordFullyHinted(word)) continue;
    m_log.wordsHinted.push_back(word);
    StartRoutine(ResolveWord(word));
  }
}

void BlitzLevelScreen::RefreshCanUseHintButtons() {
  itemButtonPanel()->RefreshCanUseHintButtons();
}

int BlitzLevelScreen::CountFreeWords() const {
  return int(wordPanel->GetFreeWords().size());
}

// The index must be below CountFreeWords, or at() throws. The list is fetched anew on each call,
// so an index should not be kept across a change of the words.
void BlitzLevelScreen::ApplyMechanicToFreeWord(int index, std::shared_ptr<INamedMechanic> wordMechanic) {
  wordPanel->GetFreeWords().at(index)->ApplyMechanic(
      std::dynamic_pointer_cast<IBlitzWordMechanic>(wordMechanic));
}

// --- the end

void BlitzLevelScreen::EndRun() {
  // Lets one call through: the first sets the state to Won, and later ones return here. Time above
  // 0 means that the player has bought some, so a closing offer does not end that run.
  if (state() != LevelScreenState::Playing || m_remainingTime > 0) return;

  SetState(LevelScreenState::Won);
  itemButtonPanel()->EndUseCurrentItem();
  CloseLevelSettings();
  StartRoutine(ResolveLevelWon());
}

Routine BlitzLevelScreen::ResolveLevelWon() {
  tilePanel->RemoveAllTiles(/*toggleShuffleButton=*/true);
  TrackRunEnd();
  TrackPlayEnd();

  co_await BaseLevelScreen::ResolveLevelWon();
  // Waits for the offer to be gone, since a declined one may still be closing, and then stacks the
  // closing dialog.
  co_await Until([this] { return !m_offer; });
  DisplayCompleteDialog();
}

Routine BlitzLevelScreen::ResolveLevelLost() {
  // A run has no losing end: even m_forceLose just empties the clock, and EndRun starts
  // ResolveLevelWon.
  throw std::logic_error("ResolveLevelLost is not implemented by design.");
}

void BlitzLevelScreen::DisplayCompleteDialog() {
  auto* dialog = StackFinalDialog<BlitzLevelCompleteDialog>();
  if (!dialog) return;

  const BlitzManager& blitz = BlitzManager::instance();
  auto options = std::make_shared<BlitzLevelCompleteOptions>();
  options->appliedRewards = m_log.milestones;
  // Next level means a whole new run here, whatever the flag says.
  options->nextLevelCallback = Bound(*this, [this](bool) { ReplayLevel(); });
  options->bonusRewardVideoName = options->bonusAnalyticsType = "BlitzLevelCompleteBonus";
  options->bonusAnalyticsContext = GetAnalyticsContext();
  options->level = plateEntry().index();
  options->score = m_score;
  // Read after BookRun has recorded the run, so both values of the period include it, and the next
  // milestone is looked up from the updated level.
  options->highLevel = blitz.GetHighLevel(m_periodStartTime);
  options->totalScore = blitz.GetTotalScore(m_periodStartTime);
  options->nextLevelReward = levelConfig()->GetNextMilestone(options->highLevel);
  dialog->StartPopulate(*this, std::move(options));
}

// --- analytics

void BlitzLevelScreen::TrackPlayStart() {
  // Clears what the last run logged, or a replay would report its hints and milestones again. The
  // period's level and score are read now, before this run is booked, to serve as the values to
  // compare with.
  m_log = {};
  m_log.playId = Guid::New();
  m_log.startTime = UntravelledServerTime();
  m_log.highLevel = BlitzManager::instance().GetHighLevel(m_periodStartTime);
  m_log.totalScore = BlitzManager::instance().GetTotalScore(m_periodStartTime);

  Quorvane::PlayStartsAnalyticsEvent row;
  row.playId = m_log.playId;
  row.mode = ClassName(*this);
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

// Level and score are those last booked, not the live ones, so a player who leaves during bought
// time is reported with what really counted. The other two are from before the run.
Quorvane::AnalyticsContext BlitzLevelScreen::GetAnalyticsContext() const {
  return ValueMap{{"period", TimeUtil::FormatDate(TimeUtil::GetLocalDateTime(m_periodStartTime))},
                  {"currentLevel", m_bookedLevel},
                  {"currentScore", m_bookedScore},
                  {"highLevel", m_log.highLevel},
                  {"totalScore", m_log.totalScore}};
}

/// The milestones were paid when the run was booked, before there was a row to see it.
void BlitzLevelScreen::TrackRunEnd() const {
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "BlitzLevelComplete";
  row.context = GetAnalyticsContext();
  for (const auto& [resourceName, amount] : RewardHelper::GetResourceRewardAmounts(m_log.milestones))
    Quorvane::AddResourceChange(row.data, resourceName, amount);
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

void BlitzLevelScreen::TrackPlayEnd() const {
  const BlitzPlateEntry& plate = plateEntry();

  Quorvane::PlayEndsAnalyticsEvent row;
  row.playId = m_log.playId;
  row.mode = ClassName(*this);
  // Both ends come from the same clock, so the difference is the play's length in that clock's
  // units, countdown excluded.
  row.length = UntravelledServerTime() - m_log.startTime;
  row.hintsUsed = m_log.hintsUsed;
  row.wordsHinted = ValueList(m_log.wordsHinted.begin(), m_log.wordsHinted.end());
  row.acquiredRewards = RewardHelper::PackResourceAnalyticsEntries(m_log.collectedRewards, /*combine=*/true);
  row.boardWordsRemaining = ValueList(plate.unusedWords().begin(), plate.unusedWords().end());
  // Letters and level are filled in only when the entry has a plate config to read.
  if (plate.plateConfig()) {
    row.plateLetters = plate.plateConfig()->letters;
    row.levelsCompleted = plate.index();
  }
  // Milestones are kept apart from collectedRewards, which holds what the slots paid, and so are
  // added separately.
  row.AddRewards(m_log.milestones);
  Quorvane::AnalyticsHelper::TrackEvent(row);
}
