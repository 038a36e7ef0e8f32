/*
 * Registers script commands and views that bring the event screens, dialogs and home buttons onto
 * the stage in a chosen state. The global objects do this through their constructors, each with a
 * function that receives the stage. Most views start with BeginRun, which moves the clock and
 * fills in the run, and then open a screen with Events::Play or Events::ShowCard. ShowLevel,
 * FillMeter, ShowBoard and Teach hold the steps that several views share.
 */
#include "content/assets/TemplateManager.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/widgets/Button.h"
#include "modes/events/Events.h"
#include "modes/events/home/UserEventFeatureButtons.h"
#include "modes/events/home/UserEventFeatureMenuCell.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "modes/events/rage/UserEventRageModeLevelModel.h"
#include "modes/events/screen/EventCrossLevelScreen.h"
#include "plate/plate/Spelling.h"
#include "shop/views/UserEventShopDialog.h"
#include "stage/Script.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

void BeginRun(Stage& stage, const char* time, int level, float meter) {
  // Has to come first: the time decides which event is activated, and Run returns the run of that
  // event.
  Events::GoTo(stage, time);
  UserEventRageModeLevelModel& run = *Events::Run();
  // With milestoneLevel raised as well, the milestones up to this level count as reached and none
  // is celebrated when the level opens.
  run.currentLevel = run.maxLevelReached = run.milestoneLevel = level;
  // The counts grow with the level to look plausible on the boards: level 8 has 24 mechanics in
  // the run, and 200 go to the statistic behind the all-time board.
  run.mechanicsCount = 3 * level;
  run.accumulatedMeterValue = meter;
  StatisticManager::instance().ModifyStatistic(EventLeaderboardManager::MECHANIC_USED_STATISTIC, 25 * level);
}

void ShowLevel(Stage& stage, const char* time, int level, float meter) {
  BeginRun(stage, time, level, meter);
  Events::Play(stage);
  Crossword::Solve(stage, 2);
  stage.Wait(1.5f);
}

void FillMeter(Stage& stage, const char* time) {
  // At 99 the meter needs just one miss to be full.
  BeginRun(stage, time, 7, 99);
  Events::Run()->checkpointLevel = 5;  // without one, a lost run takes the whole event back to its start
  Events::Play(stage);
  Events::Miss(stage);
  stage.Wait(1);
}

void ShowBoard(Stage& stage, const char* time) {
  BeginRun(stage, time, 8, 0);
  // Both boards are posted to before the dialog opens, so the player has a row on either tab.
  EventLeaderboardManager::instance().UpdateEventLeaderboardFromModel();
  EventLeaderboardManager::instance().UpdateAllTimeLeaderboardFromModel();
  stage.Tap(*Events::ShowCard(stage).leaderboardButton->featureButton).Wait(1);
}

const ScriptCommand g_event("event 2026-12-11 12:00:00",
                            "a player for whom events are open, at that time in the studio",
                            [](Stage& stage, Arguments arguments) {
                              // GoTo needs a game that is ready, which a script can't take for
                              // granted.
                              Events::GoTo(stage.WaitUntilReady(), arguments.Text());
                            });
const ScriptCommand g_miss("miss", "swipes something that is no word",
                           [](Stage& stage, Arguments) { Events::Miss(stage); });

const StageView g_fireflies("EventCrossLevelScreen",
                            [](Stage& stage) { ShowLevel(stage, Events::FIREFLIES, 4, 28); });
const StageView g_mist("EventCrossLevelScreen_Mist",
                       [](Stage& stage) { ShowLevel(stage, Events::FIREFLIES, 18, 92); });
const StageView g_kites("EventCrossLevelScreen_Kites",
                        [](Stage& stage) { ShowLevel(stage, Events::KITES, 2, 24); });
const StageView g_storm("EventCrossLevelScreen_Storm",
                        [](Stage& stage) { ShowLevel(stage, Events::KITES, 12, 96); });

/// What Quill says when an event is first played: as a whole, and of the first word that costs.
void Teach(Stage& stage, const char* lesson) {
  BeginRun(stage, Events::FIREFLIES, 1, 0);
  auto& tutorials = TutorialManager::instance();
  // Cleared only after BeginRun, because GoTo leaves a player with no tutorial to come.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig(lesson), false);
  Events::Play(stage, Crossword::Draw("STONE/..N../.NET."));
}

const StageView g_lesson("EventCrossLevelScreen_First", [](Stage& stage) {
  Teach(stage, "RageEvent");
  stage.WaitFor("NarratorDialog");
});
const StageView g_remark("EventCrossLevelScreen_FirstMissed", [](Stage& stage) {
  Teach(stage, "RageEventCrossExtraWords");
  // TOES can be swiped from the letters of STONE but is not in the grid, which holds STONE, NET
  // and ONE, so it is an extra word and costs.
  Spell(stage, "TOES");
  stage.WaitFor("NarratorRemark");
});

const StageView g_milestone("EventCrossLevelScreen_Milestone", [](Stage& stage) {
  BeginRun(stage, Events::KITES, 12, 40);
  // Puts the last milestone back to 7 while the run stands at 12, so that one in between is due
  // when the level opens.
  Events::Run()->milestoneLevel = 7;
  Events::Play(stage);
  stage.Wait(4);
});

const StageView g_over("EventCrossLevelScreen_Over", [](Stage& stage) {
  ShowLevel(stage, Events::FIREFLIES, 4, 28);
  // Posted while the event still runs, so the player has a score when it ends.
  EventLeaderboardManager::instance().UpdateEventLeaderboardFromModel();
  stage.Wait(1);
  // The clock passes the end with the level still open. The wait after it lets the game notice.
  Events::SetTime(Events::BETWEEN);
  stage.Wait(2);
});

const StageView g_offer("BuyEventMeterDialog", [](Stage& stage) { FillMeter(stage, Events::KITES); });

const StageView g_lost("EventLevelCompleteDialog", [](Stage& stage) {
  FillMeter(stage, Events::FIREFLIES);
  // Declining the offer to empty the meter is what ends the run and brings up this dialog.
  stage.Tap("DeclineButton").Wait(2);
});

const StageView g_checkpoint("EventCheckpointConfirmDialog", [](Stage& stage) {
  // BeginRun doesn't touch checkpointLevel, so the checkpoint at level 5 is still to be taken when
  // the level opens.
  BeginRun(stage, Events::FIREFLIES, 5, 40);
  Events::Play(stage);
  stage.Wait(1);
});

const StageView g_missed("RageEventCrossExtraWordDialog", [](Stage& stage) {
  BeginRun(stage, Events::KITES, 2, 0);
  Events::Play(stage, Crossword::Draw("STONE/..N../.NET."));
  // Three words from the letters of STONE that are not in the grid, so the jar has something to
  // list.
  for (const char* word : {"TEN", "NOSE", "TONES"}) Spell(stage, word);
  stage.Tap("ExtraWords/Jar").Wait(1);
});

const StageView g_card("UserEventFeatureMenuCell", [](Stage& stage) {
  BeginRun(stage, Events::FIREFLIES, 12, 0);
  Events::ShowCard(stage);
});

const StageView g_countdown("UserEventFeatureMenuCell_Countdown", [](Stage& stage) {
  // The time lies after the end of one event and before the start of the next, so the card shows a
  // countdown and no open event.
  Events::GoTo(stage, Events::BETWEEN);
  Events::ShowCard(stage);
});

const StageView g_sideButtons("UserEventFeatureButtons", [](Stage& stage) {
  Events::GoTo(stage, Events::KITES);
  StartByHand<GachaBoxManager>(stage);
  for (const auto& [column, name] : {std::pair{"LeftButtons", "UserEventGachaBoxFeatureButton"},
                                     {"RightButtons", "UserEventCraftingFeatureButton"}}) {
    auto& button = *TemplateManager::instance()
                        .AddChildTemplate(&stage.Find(column), name)
                        ->GetComponent<BaseFeatureButton>();
    // Refreshed twice because the gacha button stays hidden after its first refresh.
    button.Refresh();
    button.Refresh();
  }
  stage.Wait(1);
});

const StageView g_shop("UserEventShopDialog", [](Stage& stage) {
  // The clock is moved before the shop opens, so that the dialog finds the Kites event running.
  Events::GoTo(stage, Events::KITES);
  ViewManager::instance().StackDialog<UserEventShopDialog>(/*hideCurrentDialog=*/true)->Populate("", "");
  stage.Wait(1);
});

const StageView g_board("EventLeaderboardDialog", [](Stage& stage) { ShowBoard(stage, Events::KITES); });
// The event at this time has no end, so its board shows neither time left nor tiers.
const StageView g_standingBoard("EventLeaderboardDialog_Standing",
                                [](Stage& stage) { ShowBoard(stage, Events::STANDING); });
const StageView g_allTime("EventLeaderboardDialog_AllTime", [](Stage& stage) {
  ShowBoard(stage, Events::KITES);
  stage.Tap("AllTimeButton").Wait(1);
});

}  // namespace
