/*
 * Plays grid after grid against a single clock, with gems for cells and extra words. Populate sets
 * up the clock, and the first loaded grid starts a countdown, after which the ticket is spent and
 * the time runs. A solved grid brings on the next one, with the clock paused during the load.
 * OnFrame ticks the clock; when it stops timing, EndTiming shows and reports the earnings, and the
 * offer of another run follows. The gem counters and tracking totals are the screen's own fields
 * and so span all the grids.
 */
#include "modes/timed/TimedCrossLevelScreen.h"

#include <fmt/format.h>

#include <cmath>

#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "economy/resources/ResourceReward.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/time/TimeUtil.h"
#include "foundation/util/Lists.h"
#include "modes/common/ModesPage.h"
#include "modes/common/TimedCountdownDialog.h"
#include "modes/timed/TimedCrossLevelOverDialog.h"
#include "modes/timed/TimedCrossLevelPlayAgainDialog.h"
#include "modes/timed/TimedRunMusic.h"
#include "modes/timed/TimedRunTicket.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/PlateTilePanel.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/analytics/FunnelTrackingHelper.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(TimedCrossLevelScreen)

namespace {

constexpr char FEATURE[] = "TimedCross";  // the name of its tutorial and its help page

/// The steps before these are the friends' page's.
enum class FunnelStep {
  // The others count on from here, so Left is 13 and PlayedAgain 14. A step inserted between them
  // would shift the tracked numbers of those after it.
  LevelLoading = 7,
  LevelLoaded,
  FirstWord,
  TimeUp,
  OverDialog,
  PlayAgainDialog,
  Left,
  PlayedAgain
};

void Track(FunnelStep step) {
  FunnelTrackingHelper::TryTrackFunnelStep(FunnelTrackingHelper::CHARACTER_SYSTEM, int(step));
}

// A missing config and an empty clip name both give null, on which StartLevelAudio plays no music.
std::shared_ptr<Sound> GetMusicClip(const std::string& key) {
  const auto config = AudioManager::instance().GetAudioClipConfig(key);
  return config && !config->name.empty() ? AudioManager::instance().GetAudioClip(config->name) : nullptr;
}

}  // namespace

// --- the screen

Routine TimedCrossLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  // PopulateTimer takes the bar's limit from the clock, so the clock is set first.
  m_clock = TimedRunClock(float(CrossLevelManager::instance().GetTimedLevelSeconds()));
  PopulateTimer();
  co_await BaseCrossLevelScreen::Populate(std::move(data));
  StatisticManager::instance().ModifyStatistic("TimeCrossMode_LevelStarted", 1);
}

void TimedCrossLevelScreen::PopulateTimer() {
  if (!timerProgressBar) return;
  timerProgressBar->clampToMaxValue = timerProgressBar->displayWholeNumbers = true;
  timerProgressBar->textFormatter = [](const ProgressBarBehaviour& bar) {
    // Rounded up, so that 59.2 seconds show as 60 and the last 0.2 still as 1: the display reaches
    // zero only when the time is up.
    return TimeUtil::FormatClockRemaining(int64_t(std::ceil(bar.currentValue())));
  };
  timerProgressBar->SetMaxValue(m_clock.secondsRemaining());
  timerProgressBar->SetCurrentValue(m_clock.secondsRemaining());
}

std::shared_ptr<SceneObject> TimedCrossLevelScreen::GetSceneTemplate() {
  return TemplateManager::instance().GetTemplateByKey(ClassName(*this) + "_Background");
}

/// Other crosswords wait for the player to come back: a tap on "home" must not cost the ticket unasked.
void TimedCrossLevelScreen::QuitLevel() {
  // Nothing is at stake before the countdown has ended or once the play-again dialog has been
  // called for, so leaving then needs no question.
  if (!m_isUnderWay) return Leave();
  AskWhetherToLeave(LocalizationManager::instance().GetText("ConfirmMessage_QuitTimedRun"),
                    Bound(*this, [this] { Leave(); }));
}

void TimedCrossLevelScreen::Leave() {
  ViewManager::instance().LoadHomeScreenWithPanel<CharacterHomeScreenPanel>(/*playTransition=*/true,
                                                                            /*showTransitionElements=*/false);
  Track(FunnelStep::Left);
}

// --- the start

void TimedCrossLevelScreen::PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) {
  CrossMechanicPlacement::AddResourceMechanicToSlots(
      level, grid, ResourceName::PREMIUM,
      CrossLevelManager::instance().GetTimedCrossLevelResourceMechanicAmount());
}

void TimedCrossLevelScreen::OnLevelLoadComplete() {
  BaseCrossLevelScreen::OnLevelLoadComplete();
  CountLevelForTracking();
  // Later grids must not count in, as that would spend another ticket and start the clock afresh.
  if (m_levelsCompleted == 0) StartRoutine(ShowTimedCountdownAndWait());
}

Routine TimedCrossLevelScreen::ShowTimedCountdownAndWait() {
  co_await TimedCountdownDialog::CountIn(FEATURE);

  // The ticket is spent only when the countdown is over, and the flag is set along with it, so
  // from here on QuitLevel asks first.
  TimedRunTicket::Spend();
  m_isUnderWay = true;
  // The real time given here leaves out ads; GetTrackingPlayLength later measures from the clock's
  // start time.
  m_clock.Start(AdPlatformManager::instance().GetRealTimeWithoutAds());
  StartRoutine(StartLevelAudio());
  TrackPlayStart();
}

/// It plays on while levels load, so its end comes a little before the clock's.
Routine TimedCrossLevelScreen::StartLevelAudio() {
  const auto config = CrossLevelManager::instance().config;
  if (!config || config->timedCrossLevelSeconds < 1) co_return;
  const auto intro = GetMusicClip(ClassName(*this) + "_Intro"),
             outro = GetMusicClip(ClassName(*this) + "_Outro");
  if (!intro || !outro) co_return;

  const auto music =
      TimedRunMusic::Fit(float(config->timedCrossLevelSeconds), config->timedCrossLevelIntroAudioOffsetTime,
                         intro->Length(), outro->Length());
  // Without intro time there is neither an intro nor a wait, and the outro may start at once.
  if (music.introTime > 0) {
    AudioManager::instance().PlayMusic(MusicName::TimedLevelIntro, /*fade=*/true, music.introStart);
    co_await Seconds(music.introTime);
  }
  // The time may have run out during the wait, and the outro must not break the silence that
  // EndTiming has brought. A negative start means no outro; a start of 0 plays it without a fade,
  // while a later one fades in.
  if (music.outroStart >= 0 && music.outroStart < outro->Length() && m_clock.secondsRemaining() > 0)
    AudioManager::instance().PlayMusic(MusicName::TimedLevelOutro, /*fade=*/music.outroStart > 0,
                                       music.outroStart);
}

// --- the clock

void TimedCrossLevelScreen::OnFrame() {
  BaseCrossLevelScreen::OnFrame();
  if (ViewManager::instance().loadingScreen()) return;  // who is leaving meets no dialog on the way
  // The clock is not ticked under an open ad, so EndTiming can't stack its dialog there.
  if (AdPlatformManager::instance().IsAdOpen()) return;
  if (!m_clock.Tick(Clock::Delta(), AdPlatformManager::instance().GetRealTimeWithoutAds())) return;
  if (timerProgressBar) timerProgressBar->SetCurrentValue(m_clock.secondsRemaining());
  // This must be reached only once a run, since each call stacks a dialog and reports the
  // earnings.
  if (!m_clock.isTiming()) EndTiming();
}

// --- gems

static int GetGemsPerCell() {
  return CrossLevelManager::instance().GetTimedCrossLevelResourceMechanicAmount();
}

static int GetGemsPerExtraWord() {
  return CrossLevelManager::instance().GetTimedCrossLevelExtraWordResourceAmount();
}

void TimedCrossLevelScreen::OnWillSpellMechanics(const Mechanics& mechanics) {
  // The whole batch is counted at once, while the shown score follows cell by cell in
  // OnMechanicSpellOver. If the time runs out in between, EndTiming still has the full number.
  m_resourceMechanicsCollected += int(mechanics.size());
}

void TimedCrossLevelScreen::OnMechanicSpellOver(ICrossMechanicApplicator&) {
  ModifyScore(GetGemsPerCell());
}

bool TimedCrossLevelScreen::TryCollectExtraWord(const std::string& spelledWord) {
  // The word is kept so that a repeat gets the same feedback text without being paid again; the
  // counter below feeds CalculateResourceEarned.
  m_play.KeepExtraWord(spelledWord);
  ++m_totalBonusWordsFoundCount;
  ResourceManager::instance().ModifyResourceAmount(ResourceName::PREMIUM, GetGemsPerExtraWord());
  ModifyScore(GetGemsPerExtraWord());
  if (tilePanel) tilePanel->OnLastWordExtraSpell();
  ShowWordFeedbackText("TimedExtraWord", spelledWord);
  return true;
}

void TimedCrossLevelScreen::ShowPreviouslySpelledWordFeedbackText(const std::string& spelledWord) {
  if (Contains(m_play.extraWords(), spelledWord))
    ShowWordFeedbackText("TimedExtraWord", spelledWord);
  else
    BaseCrossLevelScreen::ShowPreviouslySpelledWordFeedbackText(spelledWord);
}

int TimedCrossLevelScreen::CalculateResourceEarned() const {
  // With 2 gems a cell and 3 an extra word, 10 cells and 4 words give 20 + 12 = 32.
  return m_resourceMechanicsCollected * GetGemsPerCell() +
         m_totalBonusWordsFoundCount * GetGemsPerExtraWord();
}

// --- from grid to grid

Routine TimedCrossLevelScreen::ResolveLevelState() {
  if (!IsLevelSolved()) co_return;
  SetState(LevelScreenState::Won);
  // This has to rise before the next grid loads, because OnLevelLoadComplete tells the first grid
  // by a count of 0.
  ++m_levelsCompleted;
  OnLevelWon();

  co_await WaitUntilShown();
  slotPanel->AnimateDisappear();
  PlayNextLevel(/*skipInterstitialAd=*/true);
}

Routine TimedCrossLevelScreen::PlayNextLevelRoutine(bool, bool) {
  // The time may have run out after the grid was solved, and no new grid should load behind the
  // final dialog.
  if (!m_clock.isTiming()) co_return;
  const double pausedAt = Clock::GameTime();
  m_clock.Pause();
  co_await BaseCrossLevelScreen::PlayNextLevelRoutine(/*skipInterstitialAd=*/true, /*showTransition=*/false);
  // Resume is told how much game time the load took: from 100.0 to 102.5 it gets 2.5.
  m_clock.Resume(float(Clock::GameTime() - pausedAt));
}

Routine TimedCrossLevelScreen::OnPlayNextLevelPreTransition() {
  // Gives the animation begun in ResolveLevelState time to play before the grid is replaced.
  co_await Seconds(GRID_DISAPPEAR_TIME);
}

// --- the end

void TimedCrossLevelScreen::EndTiming() {
  ClearSpelledWord();
  // An item whose use is under way is left alone; otherwise the current one is ended.
  if (itemButtonPanel() && !itemButtonPanel()->IsUsingItem()) itemButtonPanel()->EndUseCurrentItem();
  Track(FunnelStep::TimeUp);

  // Taken once, so that the dialog and the report give the same number.
  const int earned = CalculateResourceEarned();
  if (auto* dialog = StackFinalDialog<TimedCrossLevelOverDialog>()) {
    // The gems are shown as the score. The empty reward list hides the dialog's rewards container.
    dialog->Populate(earned, {}, Bound(*this, [this] { ShowPlayAgainDialog(); }));
    Track(FunnelStep::OverDialog);
  }
  AudioManager::instance().PlayMusic(MusicName::None, /*fade=*/true, 0);
  // This stands outside the condition, so the run is reported even if no dialog could be stacked.
  ReportEarnings(earned);
}

/// Only reported: they were paid as they were found.
void TimedCrossLevelScreen::ReportEarnings(int earned) {
  const auto gems = std::make_shared<ResourceReward>(ResourceName::PREMIUM, earned);
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "TimedCrossLevelWon";
  row.context = ValueMap{{"play_id", GetTrackingPlayId()}};
  row.AddReward(gems);
  row.AddData("hard_currency_change", earned);
  Quorvane::AnalyticsHelper::TrackEvent(row);

  StatisticManager::instance().ModifyStatistic("Resource_Premium_TimeCrossMode_Earned", earned,
                                               /*saveUser=*/true);
  TrackPlayEnd({gems}, {});
}

void TimedCrossLevelScreen::ShowPlayAgainDialog() {
  // The run is settled, so the QuitLevel behind onHome leaves at once. With the flag still set, it
  // would ask whether to give up a run that is over.
  m_isUnderWay = false;
  auto* dialog =
      ViewManager::instance().StackDialog<TimedCrossLevelPlayAgainDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return;
  dialog->Populate(
      CrossLevelManager::instance().GetCostToPlayTimedLevel(),
      {.onInfo = [] { DialogHelper::DisplayGameHelpDialog(FEATURE, /*disablePagination=*/true); },
       .onPlay = Bound(*this, [this] { TryPlayAgain(); }),
       .onHome = Bound(*this, [this] { QuitLevel(); })});
  Track(FunnelStep::PlayAgainDialog);
}

void TimedCrossLevelScreen::TryPlayAgain() {
  // Nothing is loaded or tracked unless the payment succeeds. The new screen spends the ticket
  // after its own countdown.
  if (!TimedRunTicket::TryPay()) return;
  ViewManager::instance().LoadScreen<TimedCrossLevelScreen>(nullptr, /*playTransition=*/true,
                                                            /*showTransitionElements=*/true);
  Track(FunnelStep::PlayedAgain);
}

// --- analytics

void TimedCrossLevelScreen::CountLevelForTracking() {
  const std::string letters = BaseCrossLevelScreen::GetTrackingPlateLetters();
  // Grids with the same letters are listed once, and empty letters are left out.
  if (!letters.empty() && !Contains(m_plateLetters, letters)) m_plateLetters.push_back(letters);
  // Adds the count of the grid before and remembers this one's for the next call. With grids of
  // 20, 25 and 30 words, the third load brings the total to 45, without the current 30.
  m_totalPreviousWordsCount +=
      std::exchange(m_totalWordsCountLast, BaseCrossLevelScreen::GetTrackingWordsCount());
  m_totalBonusWordsCount += BaseCrossLevelScreen::GetTrackingBonusWordsCount();
}

int64_t TimedCrossLevelScreen::GetTrackingPlayLength() const {
  // The cast cuts to whole seconds before the multiplication, so 61.7 seconds give 61000.
  return int64_t(AdPlatformManager::instance().GetRealTimeWithoutAds() - m_clock.startRealTime()) * 1000;
}

std::string TimedCrossLevelScreen::GetTrackingPlateLetters() const {
  return fmt::format("{}", fmt::join(m_plateLetters, ","));
}

int TimedCrossLevelScreen::GetTrackingWordsFoundCount() const {
  // Earlier grids count as wholly found, since the next one comes only after a solved one: 45
  // words from before and 8 found in this grid give 53.
  return m_totalPreviousWordsCount + BaseCrossLevelScreen::GetTrackingWordsFoundCount();
}

void TimedCrossLevelScreen::TrackFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) {
  // The tests are independent, so one event can track several steps; a word index other than 1
  // tracks none.
  if (funnelEvent.levelLoading) Track(FunnelStep::LevelLoading);
  if (funnelEvent.levelLoaded) Track(FunnelStep::LevelLoaded);
  if (funnelEvent.wordIndex == 1) Track(FunnelStep::FirstWord);
}
