/*
 * Puts a game on the stage into a given moment of the event calendar and plays events from there.
 * GoTo prepares the player and the clock and waits until the manager has chosen its event; Run,
 * ShowCard and Play then work on whichever event that is. Activate and Deactivate take another way
 * and swap the manager's calendar itself, for stages on which the game was never started.
 */
#include "modes/events/Events.h"

#include <algorithm>

#include "crossword/level/Progress.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "engine/core/Clock.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/UIUtil.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/home/UserEventFeatureMenuCell.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "modes/events/screen/EventCrossLevelScreen.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/Spelling.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

void Events::SetTime(const std::string& studioTime) {
  const int64_t time = TimeHelper::ToServerTimestamp(DateTime::Parse(studioTime).value().ToUnixTime());
  // The clock is moved by the difference, which is negative when the new time lies earlier, so
  // tests can also go back in time.
  SkipSeconds(time - Clock::UtcNow().ToUnixTime());
}

void Events::GoTo(Stage& stage, const std::string& studioTime) {
  // Only raises the count: a player who already has more stars keeps them.
  if (ProgressionManager::instance().GetTotalMarks() < STARS) Progress::GoToStars(STARS);
  for (const auto& lock : FeatureLockHelper::GetFeatureLockConfigs())
    FeatureLockHelper::SetFeatureLockState(lock, FeatureLockHelper::LockState::Unlocked);
  SetTime(studioTime);
  // Has to follow SetTime, as it reads the moved clock. A player who begins now is not asked about
  // events that ended before.
  TimeManager::instance().SetGlobalCreatedAtTime(ServerTime());
  // The manager looks at the calendar at intervals, so the activated event is certain only after
  // one has passed.
  Home::SkipOpening(stage).Wait(UserEventManager::UPDATE_INTERVAL + 0.1f);
}

UserEventFeatureMenuCell& Events::ShowCard(Stage& stage) {
  Home::Open<FeatureMenuHomeScreenPanel>(stage);
  auto& card = stage.WaitFor<UserEventFeatureMenuCell>();
  // The card may lie outside the visible part of the list, where a tap would not reach it.
  UIUtil::SnapToChildVertical(card.GetComponentInAncestors<ScrollView>(), card.Owner(),
                              /*forceUpdateCanvases=*/true, /*centerChild=*/true);
  stage.Wait(1);
  return card;
}

std::shared_ptr<UserEventRageModeLevelModel> Events::Run() {
  return UserEventRageModeHelper::GetLevelModel(UserEventManager::instance().GetActivatedScheduleName(),
                                                /*createIfEmpty=*/true);
}

EventCrossLevelScreen& Events::Play(Stage& stage, std::shared_ptr<CrossLevelConfig> level) {
  if (level) {
    // The version goes with the level, so that the run counts as one saved by the current model
    // and the level is taken up as it is.
    Run()->version = CrossLevelModel::MODEL_VERSION;
    Run()->levelConfig = std::move(level);
  }
  auto& views = ViewManager::instance();
  // A screen that is still loading has to finish first, or two loads would overlap.
  stage.WaitUntil([&] { return !views.loadingScreen(); }, "the last screen");
  views.LoadScreen<EventCrossLevelScreen>(nullptr, /*playTransition=*/false,
                                          /*showTransitionElements=*/false);
  stage.Wait(0.1f);
  Crossword::WaitUntilPlayable(stage);
  stage.Wait(0.1f);
  return stage.WaitFor<EventCrossLevelScreen>();
}

void Events::Miss(Stage& stage) {
  // Tries the letters in alphabetical order and takes the first three that the plate doesn't list.
  // With the letters TAN and ANT among the words, ANT is passed over and ATN is swiped. The plate
  // needs at least three letters and one such combination, or the search would go round for ever.
  const AlphaPlateConfig& plate = *Crossword::Screen().plateEntry().plateConfig();
  std::string letters = plate.letters;
  std::ranges::sort(letters);
  while (std::ranges::count(plate.words, letters.substr(0, 3)) > 0) std::ranges::next_permutation(letters);
  Spell(stage, letters.substr(0, 3));
}

/// PreInitialize files the schedules a frame after it has read their document.
static void ReplaceCalendar(Stage& stage, std::vector<UserEventManager::Schedule> schedules) {
  UserEventManager& events = UserEventManager::instance();
  events.StartRoutine(events.PreInitialize());
  // Has to happen in the same frame as the start of the routine: by then the document has been
  // read, but its schedules are not filed yet, so these take their place.
  events.config = std::make_shared<UserEventsConfig>(UserEventsConfig{.schedules = std::move(schedules)});
  stage.Wait(0.05f);
}

void Events::Activate(Stage& stage, const std::string& theme) {
  stage.Provide("data/config/user_events/" + theme + ".json",
                R"({ "$type": "UserEventRageTemplateConfig", "theme": ")" + theme + "\" }");
  // Without a startEnd the event has no end. Its templateFile has to match the name of the
  // document provided above.
  const auto schedule = std::make_shared<UserEventScheduleConfig>();
  schedule->name = schedule->templateFile = theme;
  ReplaceCalendar(stage, {schedule});
}

void Events::Deactivate(Stage& stage) {
  ReplaceCalendar(stage, {});
}
