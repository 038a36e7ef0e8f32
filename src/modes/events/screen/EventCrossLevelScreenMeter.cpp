// What fills the meter, and what happens when it is full.

#include <algorithm>

#include "content/animation/QuorvaAnimator.h"
#include "content/audio/AudioManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/motion/Animator.h"
#include "modes/events/UserEventScheduleConfig.h"
#include "modes/events/dialogs/BuyEventMeterDialog.h"
#include "modes/events/dialogs/EventLevelCompleteDialog.h"
#include "modes/events/dialogs/RageEventCrossExtraWordDialog.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "modes/events/screen/EventCrossLevelScreen.h"
#include "modes/events/screen/EventCrossMeter.h"
#include "modes/events/screen/EventCrossMeterMechanic.h"
#include "modes/events/screen/RageEventCrossExtraWordPanel.h"
#include "plate/plate/PlateTilePanel.h"
#include "ui/home/HomeScreenScene.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace Rage = UserEventRageModeHelper;

static constexpr size_t SHORTEST_MISTAKE = 3;      // letters; fewer are a slip of the finger
static constexpr float SHARE_OF_REAL_WORD = 0.5f;  // of the penalty for nonsense

// --- words that don't fill the grid

void EventCrossLevelScreen::OnTrySpellSelectedTiles() {
  // While the offer is pending or the run is ending, a word could still move the meter or solve
  // the grid, so it is dropped and its letters cleared.
  if (m_turn != Turn::Word) return ClearSpelledWord();
  BaseCrossLevelScreen::OnTrySpellSelectedTiles();
}

bool EventCrossLevelScreen::TryCollectExtraWord(const std::string& spelledWord) {
  // The word is kept before the panel refreshes, so that the panel can show it.
  m_play.KeepExtraWord(spelledWord);
  if (extraWordPanel) extraWordPanel->Refresh();
  // This may raise the meter and so turn m_turn to the offer, which is why the turn is tested
  // after it and not before.
  ShowExtraSpelledWordFeedbackText(spelledWord);
  // Quill speaks of the meter, which must have moved, but not into its offer: he has his turn at the next
  // word.
  if (m_turn == Turn::Word && !m_play.CouldFill(spelledWord))
    TutorialManager::instance().TryActivateTutorial(RageEventCrossExtraWordPanel::TUTORIAL_NAME);
  return true;
}

void EventCrossLevelScreen::ShowExtraWords() {
  DisplayExtraWordsDialog<RageEventCrossExtraWordDialog>(BaseExtraWordDialog::Options{m_play.extraWords()});
}

void EventCrossLevelScreen::ShowInvalidWordFeedbackText(const std::string& invalidWord) {
  // "at" gets a text and costs nothing, while "xyz" goes on to the full penalty.
  if (invalidWord.size() < SHORTEST_MISTAKE)
    return ShowWordFeedbackText("UserEventInvalidTwoLetterWord", invalidWord);
  BaseCrossLevelScreen::ShowInvalidWordFeedbackText(invalidWord);
  PenalizePlayer(1);
}

void EventCrossLevelScreen::ShowPreviouslySpelledWordFeedbackText(const std::string& spelledWord) {
  BaseCrossLevelScreen::ShowPreviouslySpelledWordFeedbackText(spelledWord);
  if (tilePanel) tilePanel->OnLastWordInvalidSpell();
  // Populate goes no further without a template, so there is one to ask here.
  if (!Rage::GetTemplateConfig(m_schedule->name)->noPenaltyForDuplicatedWords)
    PenalizePlayer(SHARE_OF_REAL_WORD);
}

void EventCrossLevelScreen::ShowExtraSpelledWordFeedbackText(const std::string& extraWord) {
  // Nobody can tell it from the one that is wanted.
  if (m_play.CouldFill(extraWord)) return ShowWordFeedbackText("EventFittingWord", extraWord);
  ShowWordFeedbackText("EventExtraWord", extraWord);
  if (tilePanel) tilePanel->OnLastWordInvalidSpell();
  PenalizePlayer(SHARE_OF_REAL_WORD);
}

// The share scales the penalty of the current level: where that is 10, nonsense adds 10 to the
// meter and a real or repeated word adds 5.
void EventCrossLevelScreen::PenalizePlayer(float share) {
  AudioManager::instance().PlayEffect("Event_MeterRise");
  UpdateMeter(share * Rage::GetMeterPenalty(m_schedule, Rage::GetCurrentLevel(m_schedule)));
}

// --- the meter

void EventCrossLevelScreen::OnWillSpellMechanics(const Mechanics& mechanics) {
  const auto run = GetRun();
  const int cells =
      int(std::ranges::count(mechanics, EventCrossMeterMechanic::NAME, &ICrossMechanic::GetName));
  // Without cells of this kind the run and the statistic stay untouched.
  if (!run || cells == 0) return;
  run->ModifyCollectedMechanicCount(cells);
  // The amount is per cell: two cells at -4 take 8 off the meter. This changes the model alone;
  // the visible meter follows in OnMechanicSpellOver, and no check of the level is started from
  // here.
  run->ModifyMeter(float(cells) * Rage::GetMeterMechanicAmount(m_schedule, run->currentLevel));
  StatisticManager::instance().ModifyStatistic(EventLeaderboardManager::MECHANIC_USED_STATISTIC, cells);
}

void EventCrossLevelScreen::OnMechanicSpellOver(ICrossMechanicApplicator&) {
  // One point for each finished cell, so the score on screen climbs with the animation, while the
  // run has had the full count since OnWillSpellMechanics.
  ModifyScore(1);
  ShowMeter();
}

int EventCrossLevelScreen::GetScoreToShow() const {
  const auto run = GetRun();
  // Taken from the run, so the score goes on where it stood when the player comes back.
  return run ? run->mechanicsCount : 0;
}

// Takes mistakes as positive and bought room as negative amounts. The model changes first, then
// the display, and then the level is resolved, which needs the new value to see whether the meter
// is full.
void EventCrossLevelScreen::UpdateMeter(float delta) {
  Rage::ModifyAndGetMeterLevel(m_schedule, delta);
  ShowMeter();
  StartLevelRoutine(ResolveLevelState());
}

void EventCrossLevelScreen::ShowMeter() {
  const auto run = GetRun();
  // Shows the run's value and not a sum of its own, so a step that was not drawn is caught up with
  // here.
  if (run && m_meter) m_meter->UpdateMeter(run->accumulatedMeterValue, /*tween=*/true);
  TryPlaySceneIdleAnimation();
}

/// The weather turns with each third of the meter.
void EventCrossLevelScreen::TryPlaySceneIdleAnimation() {
  const auto run = GetRun();
  if (!run || !m_currentScene || !m_currentScene->targetAnimator) return;
  auto* animator = m_currentScene->targetAnimator->GetComponent<QuorvaAnimator>();
  const float third = Rage::GetMaxMeterValue(m_schedule) / 3, meter = run->accumulatedMeterValue;
  // With a meter of 90, up to 30 gives 0, above 30 up to 60 gives 1, and anything higher gives 2.
  if (animator) animator->SetInteger("IdleTransition", meter <= third ? 0 : meter <= 2 * third ? 1 : 2);
}

// --- when it is full

void EventCrossLevelScreen::EndLevelPlay() {
  ClearSpelledWord();
  // If the offer cannot be opened, it counts as declined; otherwise the turn would stay at the
  // offer and no word would be accepted again.
  if (!TryDisplayBuyEventMeterDialog()) OnBuyEventMeterCloseButtonClick();
}

bool EventCrossLevelScreen::TryDisplayBuyEventMeterDialog() {
  auto* dialog = ViewManager::instance().StackDialog<BuyEventMeterDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return false;
  dialog->Populate({.theme = GetTheme(),
                    .purchaseCallback = Bound(*this, [this](int amount) { OnPurchaseEventMeter(amount); }),
                    .closeCallback = Bound(*this, [this] { OnBuyEventMeterCloseButtonClick(); }),
                    .amountCostConfigs = Rage::GetExtendedCostConfigs(m_schedule),
                    .origin = ClassName(*this)});
  return true;
}

/// An end of the run that has come meanwhile stands.
void EventCrossLevelScreen::EndMeterOffer() {
  if (m_turn == Turn::MeterOffer) m_turn = Turn::Word;
}

void EventCrossLevelScreen::OnPurchaseEventMeter(int amount) {
  // The turn must be back at Word before the meter changes: if the room bought is not enough, the
  // pass started by UpdateMeter can then make the offer again. If the grid is solved, that pass
  // takes the win.
  EndMeterOffer();
  UpdateMeter(float(amount));
}

void EventCrossLevelScreen::OnBuyEventMeterCloseButtonClick() {
  const auto run = GetRun();
  // Leaving closes the offer too. The full meter is then dealt with at the next visit.
  if (!run || ViewManager::instance().loadingScreen()) return;
  // Gives the turn back for a replay. An end of the event that has come meanwhile is left in
  // place.
  EndMeterOffer();
  SetState(LevelScreenState::Lost);

  TryUpdateLevelModel();
  // Stored and tracked while the run still stands at the lost level; the reset below moves it.
  TrackPlayEnd({}, {});
  ResetEventModel(/*resetLevel=*/!run->HasCheckpoint());
  // If the closing dialog cannot be shown there is nothing left to choose from, so the player
  // leaves.
  if (!TryDisplayLevelLostDialog(std::max(run->maxLevelReached, run->currentLevel), run->mechanicsCount))
    QuitLevel();
}

/// To the very beginning, or else to the last checkpoint.
void EventCrossLevelScreen::ResetEventModel(bool resetLevel) {
  if (resetLevel)
    Rage::ResetModelToLevel(m_schedule->name, nullptr, 1, /*resetMeter=*/true);
  else
    Rage::ResetModelToLastCheckpoint(m_schedule);
  Rage::FollowMaxMeterValue(m_schedule);
  // The reset may have put another model in the save, and the screen must go on with that one.
  m_levelModel = GetRun();
  if (resetLevel) TryUpdateLevelModel();  // who goes home now finds this crossword again, as level 1
  SaveLevelModel(/*saveUser=*/true);
  // Put to 0 at once, since this is a new start and not a drain to be watched.
  if (m_meter) m_meter->UpdateMeter(0, /*tween=*/false);
}

bool EventCrossLevelScreen::TryDisplayLevelLostDialog(int highestLevel, int mechanicCollected) {
  // On failure false is returned, and the caller takes the player home instead.
  auto* dialog = StackFinalDialog<EventLevelCompleteDialog>();
  if (!dialog) return false;

  auto options = std::make_shared<EventLevelCompleteDialog::Options>();
  options->highestLevel = highestLevel;
  options->mechanicCollected = mechanicCollected;
  options->eventTheme = GetTheme();
  options->nextMilestoneLevel = Rage::GetNextMilestoneLevel(m_schedule);
  options->onHomeButtonClick = Bound(*this, [this] { QuitLevel(); });
  options->onReplayButtonClick = Bound(*this, [this] { ReplayEvent(); });
  dialog->StartPopulate(*this, std::move(options));
  return true;
}

void EventCrossLevelScreen::ReplayEvent() {
  // The run was reset when the level was lost, so all that is left is to load a crossword.
  PlayNextLevel(/*skipInterstitialAd=*/true);
  BaseCrossLevelScreen::OnLevelWon();  // which puts the plate to rest
}
