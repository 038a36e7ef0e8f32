/*
 * Plays the activated event schedule as a chain of crosswords, from loading the run to leaving for
 * the modes page. Populate takes the schedule, settles a meter that was left full and hands over
 * to the base class; once a level has loaded, its start is tracked and saved and its intro begins.
 * ResolveLevelState then decides between the meter's offer, a win and simply going on. The endings
 * are ordered by m_turn, whose values are compared by their order, so a later one is not undone by
 * an earlier one. The level model is the saved run itself and has to be fetched again after a win
 * or a reset.
 */
#include "modes/events/screen/EventCrossLevelScreen.h"

#include "content/assets/SpriteManager.h"
#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "modes/common/ModesPage.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/dialogs/EventLevelCompleteDialog.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "modes/events/screen/EventCrossMeter.h"
#include "modes/events/screen/EventCrossMeterMechanic.h"
#include "plate/plate/PlateTilePanel.h"
#include "save/session/SessionManager.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(EventCrossLevelScreen)

namespace Rage = UserEventRageModeHelper;

static std::shared_ptr<SceneObject> FindTemplate(const std::string& key) {
  // The callers give their own warning when a template is missing.
  return TemplateManager::instance().GetTemplateByKey(key, /*suppressDebugLog=*/true);
}

/// A copy of the template with that key; null, with a warning, when there is none or it is no T.
template <class T>
static T* AddThemedPart(const Ref<SceneObject>& container, const std::string& key) {
  // Holding the template here keeps the component, a plain pointer into it, alive while it is
  // copied.
  const auto partTemplate = FindTemplate(key);
  if (const T* part = partTemplate ? partTemplate->GetComponent<T>() : nullptr)
    return SceneObjectUtil::AddChildComponent(container, part);
  Log::Warning("Cannot make " + NameOf<T>() + "; template " + key +
               (partTemplate ? " lacks that component" : " is missing"));
  return nullptr;
}

// --- the screen

void EventCrossLevelScreen::OnCreate() {
  BaseCrossLevelScreen::OnCreate();
  // Which schedule has expired is not looked at. What counts is whether the one played here is
  // still active, so the end of another event changes nothing.
  UserEventManager::onEventScheduleExpiration.Add(*this, [this](const Schedule&) {
    if (IsActive() && !(m_schedule && m_schedule->IsActive())) EndEvent();
  });
}

Routine EventCrossLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  m_schedule = UserEventManager::instance().activatedSchedule();
  if (!CanPlayEvent()) {
    // The base class is not populated in this case; the player gets the alert and is taken away.
    EndEvent();
    co_return;
  }

  m_levelModel = GetCrossLevelModel();
  Rage::FollowMaxMeterValue(m_schedule);
  if (Rage::IsMeterFull(m_schedule)) {  // the player has left while the offer was open
    // Tracked before the reset, because the tracking getters below read the run, and the reset
    // changes it.
    TrackPlayEnd({}, {});
    // A run with a checkpoint goes back to it, one without goes back to level 1. Either way
    // m_levelModel is set anew.
    ResetEventModel(/*resetLevel=*/!GetRun()->HasCheckpoint());
  }
  PopulateMeter();
  PopulatePlateTile();
  co_await BaseCrossLevelScreen::Populate(std::move(data));
}

// The schedule is tested for null first, since the later refusals put its name in their message.
bool EventCrossLevelScreen::CanPlayEvent() const {
  const auto refuse = [this](const std::string& reason) {
    Log::Warning("Cannot populate event level screen; " + reason, this);
    return false;
  };
  if (!m_schedule) return refuse("activeEventSchedule is not set");
  if (!UserEventManager::IsEventEligible(m_schedule))
    return refuse("event schedule " + m_schedule->name + " is not longer valid");
  // Without rules the meter would hold nothing, and the saved run would count as lost.
  if (!Rage::GetTemplateConfig(m_schedule->name))
    return refuse("event schedule " + m_schedule->name + " has no template");
  return true;
}

// Looked up at each call and not kept, as a win or a reset may leave another model in the save.
// Code that does either must set m_levelModel from here again.
std::shared_ptr<UserEventRageModeLevelModel> EventCrossLevelScreen::GetRun() const {
  return Rage::GetRun(m_schedule);
}

// Needs m_schedule to be set.
std::string EventCrossLevelScreen::GetTheme() const {
  return m_schedule->GetTemplateTheme();
}

void EventCrossLevelScreen::PopulateMeter() {
  // Without a template m_meter stays null and the event is played without a visible meter. The
  // value itself lives in the run, so the rules do not depend on this part.
  m_meter = AddThemedPart<EventCrossMeter>(meterProgressBarContainer, "EventCrossMeter_" + GetTheme());
  if (m_meter) m_meter->Populate(m_schedule);
}

void EventCrossLevelScreen::PopulatePlateTile() {
  auto* themedPlate =
      AddThemedPart<PlateTilePanel>(plateTilePanelContainer, "EventCrossPlatePanel_" + GetTheme());
  // The plate that the screen came with stays in use when the theme has none.
  if (!themedPlate) return;
  if (tilePanel) tilePanel->Owner().SetActive(false);
  // Set before the base class populates, so that it finds the themed plate here. The old one is
  // switched off, not destroyed.
  tilePanel = themedPlate;
}

std::shared_ptr<SceneObject> EventCrossLevelScreen::GetSceneTemplate() {
  // With a theme "Storm" the first key is "Storm_EventSceneBackground"; the second is made from
  // the class name and is the same for all themes.
  const std::string key = GetTheme() + "_EventSceneBackground", defaultKey = ClassName(*this) + "_Background";
  if (auto scene = FindTemplate(key)) return scene;
  Log::Warning("Cannot find template " + key + "; using the default background", this);
  if (auto scene = FindTemplate(defaultKey)) return scene;
  Log::Warning("Cannot find template " + defaultKey, this);
  return nullptr;
}

MusicName EventCrossLevelScreen::GetOnLoadMusicName() const {
  return MusicName::LevelPlay;
}

std::string EventCrossLevelScreen::GetCurrentLevelName() const {
  return OwnText(*this, "Level", {{"level", std::to_string(Rage::GetCurrentLevel(m_schedule))}});
}

void EventCrossLevelScreen::BannerAdDisplayed() {
  MakeRoomForBanner();
  // The meter's container is this screen's own, so it is lifted here in addition to what the base
  // class moves.
  m_bannerRoom.Lift(meterProgressBarContainer, BANNER_AD_LIFT);
}

void EventCrossLevelScreen::EndEvent() {
  // Relies on the order of Turn: nothing happens if the end has been announced or the player is
  // already leaving. An open meter offer does not hold it up.
  if (m_turn >= Turn::EndOfEvent) return;
  // Set before the routine starts to wait, so that words are refused from now on and a second
  // expiration does not bring a second alert.
  m_turn = Turn::EndOfEvent;
  StartRoutine(AnnounceEndOfEvent());
}

/// The player leaves however the alert is closed.
Routine EventCrossLevelScreen::AnnounceEndOfEvent() {
  // The loading of a level ends by closing all dialogs.
  co_await Until([this] { return !ViewManager::instance().loadingScreen() && !isTransitioningLevel(); });

  const auto& texts = LocalizationManager::instance();
  const Ref<ConfirmDialog> alert = DialogHelper::DisplayAlertDialog(
      texts.GetPrefixedText("ConfirmTitle_", "EventCrossEndLevelQuit"),
      texts.GetPrefixedText("ConfirmMessage_", "EventCrossEndLevelQuit"), nullptr);
  // A dialog that is gone, or that could not be shown at all, counts as closed, so the player is
  // not left waiting.
  co_await Until([alert] { return !alert || alert->IsClosing(); });
  QuitLevel();
}

void EventCrossLevelScreen::QuitLevel() {
  // The exchange lets just the first call start Leave, however many buttons and routines ask for
  // it. It also takes over from an announced end of the event.
  if (std::exchange(m_turn, Turn::Leaving) != Turn::Leaving) StartRoutine(Leave());
}

Routine EventCrossLevelScreen::Leave() {
  co_await Until([this] { return !isTransitioningLevel() && !ViewManager::instance().loadingScreen(); });
  // Progress is stored before the event is told that the level has ended and before the page
  // changes.
  StoreProgress();
  UserEventManager::instance().ProcessLevelEnd(m_schedule);
  GoToModesPage();
  // The end of the event may have come between any dialog and its answer, the meter's offer among them.
  if (!m_schedule || !m_schedule->IsActive() || Rage::IsMeterFull(m_schedule))
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
}

// --- levels

std::shared_ptr<CrossLevelModel> EventCrossLevelScreen::GetCrossLevelModel() {
  if (m_schedule) return Rage::GetLevelModel(m_schedule->name, /*createIfEmpty=*/true);
  Log::Warning("Cannot get event cross level model; active schedule is not set", this);
  return nullptr;
}

std::shared_ptr<CrossLevelModel> EventCrossLevelScreen::CreateNewLevelModel() {
  // The base class gets the saved run in place of a fresh model, so its changes go straight into
  // the save. The model made below is a stand-alone one for when there is no run to be had.
  if (auto saved = GetCrossLevelModel()) return saved;
  Log::Warning(
      "Failed to get user event model; creating new EventCrossLevelModel not associated with an event "
      "schedule",
      this);
  return std::make_shared<UserEventRageModeLevelModel>();
}

/// The screen's model is the one in the save.
void EventCrossLevelScreen::SaveLevelModel(bool saveUser) {
  // The changes are in the save's model already; saveUser just decides whether it is written out
  // now.
  if (saveUser) SessionManager::instance().SaveUser();
}

Routine EventCrossLevelScreen::GetNextLevel() {
  co_await BaseCrossLevelScreen::GetNextLevel();
  // Cleared before the start is tracked, so that the new crossword does not go under the play of
  // the last one.
  if (m_levelModel) m_levelModel->playId.clear();
  TrackPlayStart();
  SaveLevelModel(/*saveUser=*/true);
}

void EventCrossLevelScreen::PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) {
  // One chance for the whole crossword, taken from the current level; each word then draws for
  // itself.
  const float chance =
      Rage::GetLevelMeterMechanicPlacementProbability(m_schedule, Rage::GetCurrentLevel(m_schedule));
  for (const auto& entry : level.objectiveWords) {
    // With a chance of 0.25, a draw of 0.2 gives the word a cell and a draw of 0.3 passes it over.
    if (!entry || Random::Value() > chance) continue;
    entry->mechanicName = EventCrossMeterMechanic::NAME;
    // Ids from an earlier placement would otherwise stay beside the new one.
    entry->mechanicSlotIds.clear();
    // The last cell of the word carries the mechanic. A word that is not in the grid gets the name
    // but no cell.
    if (const auto word = grid.GetWord(entry->word))
      entry->mechanicSlotIds.push_back(word->GetCells().back().GetId());
  }
}

void EventCrossLevelScreen::OnLevelLoadComplete() {
  ViewManager::instance().PrepareDialog(TypeOf<EventLevelCompleteDialog>());
  BaseCrossLevelScreen::OnLevelLoadComplete();
  if (itemButtonPanel()) {
    itemButtonPanel()->Populate(*this, m_schedule->GetTemplateConfig()->items);
    itemButtonPanel()->RefreshCanUseHintButtons();
  }
  if (progressPanel() && progressPanel()->scoreAmount)
    SetSprite(progressPanel()->scoreAmount->icon,
              SpriteManager::instance().LoadPrefixedSprite("EventMechanic_", GetTheme()));
  // A saved run may come with its meter partly full, so the scene is matched to it now and not at
  // the next mistake.
  TryPlaySceneIdleAnimation();
  // A run that was lost has left its last crossword as the first of the next.
  if (m_levelModel->playId.empty()) TrackPlayStart();
  // Saves the crossword that has just come, so that it is there at the next visit.
  SaveLevelModel(/*saveUser=*/true);

  // The intro of the level before may still be waiting for dialogs; left running, it could offer a
  // checkpoint next to the new one.
  m_intro.Stop();
  m_intro = StartRoutine(ShowLevelIntroAnimation());
}

/// A full meter is dealt with before a full grid: the win counts only if the run goes on.
Routine EventCrossLevelScreen::ResolveLevelState() {
  const bool isMeterFull = Rage::IsMeterFull(m_schedule);
  // With the grid solved and the meter full, the offer comes first. If the player buys room,
  // UpdateMeter starts this routine again, the meter is no longer full and the win is taken. If
  // not, the level is lost.
  if (isMeterFull || !IsLevelSolved()) {
    StoreProgress();
    if (isMeterFull && m_turn == Turn::Word) {
      // Set before the wait, so that no word is accepted meanwhile and another pass through here
      // does not open a second offer.
      m_turn = Turn::MeterOffer;
      co_await WaitUntilShown();
      if (!Rage::IsMeterFull(m_schedule))
        EndMeterOffer();  // a hint has drained it meanwhile
      else if (!ViewManager::instance().loadingScreen())
        EndLevelPlay();  // else it is settled at the next visit
    }
    co_return;
  }
  // OnPlayNextLevelPreTransition looks for this state to hold the finished grid for a moment.
  SetState(LevelScreenState::Won);
  OnLevelWon();

  co_await WaitUntilShown();
  slotPanel->AnimateCheer();
  // The event may have ended during the wait. The win is saved by then, and the routine that ends
  // the event takes the player away.
  if (m_turn < Turn::EndOfEvent) PlayNextLevel(/*skipInterstitialAd=*/true);
}

void EventCrossLevelScreen::OnLevelWon() {
  BaseCrossLevelScreen::OnLevelWon();
  TryUpdateLevelModel();
  // Must come before the level goes up. After a win at level 4 the play is tracked as level 4,
  // then the run moves to 5, and the milestone is looked up for 5.
  TrackPlayEnd({}, {});
  Rage::ModifyEventModelLevel(m_schedule, nullptr, +1);
  m_levelModel = GetRun();
  TryGrantMilestoneRewards();
  StatisticManager::instance().IncrementStatistic(StatisticName::EVENT_CROSS_MODE_COMPLETED);
  EventLeaderboardManager::instance().KeepScore(m_schedule);
  // One save for the new level, its rewards and the score kept. The leaderboards are updated from
  // the model afterwards.
  SaveLevelModel(/*saveUser=*/true);

  EventLeaderboardManager::instance().UpdateAllTimeLeaderboardFromModel();
  EventLeaderboardManager::instance().UpdateEventLeaderboardFromModel();
}

Routine EventCrossLevelScreen::OnPlayNextLevelPreTransition() {
  // The pause is for a win; a replay after a loss goes on at once.
  if (state() == LevelScreenState::Won) co_await Seconds(RESOLVE_LEVEL_STATE_WAIT);
  slotPanel->AnimateDisappear();
}

int EventCrossLevelScreen::GetTrackingLevelsCompletedCount() const {
  const auto run = GetRun();
  return run ? run->totalLevelCompleted : 0;
}

// GetLevelDifficulty answers with this too, so a change here reaches further than the tracking.
float EventCrossLevelScreen::GetTrackingLevelDifficulty() const {
  return GetRun() ? Rage::GetLevelDifficulty(m_schedule, Rage::GetCurrentLevel(m_schedule)) : 0;
}

std::string EventCrossLevelScreen::GetTrackingGameMode() const {
  return m_schedule ? m_schedule->GetId() : "";
}

int64_t EventCrossLevelScreen::GetPlayStartTime(bool ignoreTimeTravel) {
  const auto run = GetRun();
  if (!run) {
    if (m_schedule)
      Log::Warning("Cannot get play start time; levelModel is not set for event " + m_schedule->name, this);
    return 0;
  }
  // Below 1 means not set yet. The time is asked for once and then kept in the run, so coming back
  // to the event does not restart the clock, and ignoreTimeTravel matters just for that first
  // call.
  if (run->playStart < 1) run->playStart = BaseCrossLevelScreen::GetPlayStartTime(ignoreTimeTravel);
  return run->playStart;
}
