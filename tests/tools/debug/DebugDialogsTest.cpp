/*
 * Tests the dialogs that developers use to change or inspect a running game: balances and
 * progress, build information, time travel and experiments. Most tests switch to development mode,
 * open a dialog from the page MoreHomeScreenPanel and tap its buttons, then ask the managers or
 * read the dialog's texts to see whether the change took effect. Some also check whether closing
 * the debug dialog builds the home screen anew. The last test is about AutoClick, which clicks a
 * button at a steady pace.
 */
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/Crossword.h"
#include "economy/energy/EnergyManager.h"
#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/system/App.h"
#include "engine/text/Label.h"
#include "engine/widgets/Toggle.h"
#include "foundation/config/CloudBuildManifest.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "modes/daily/DailyChallengeManager.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/SessionFixture.h"
#include "services/experiments/ExperimentManager.h"
#include "services/experiments/Experiments.h"
#include "tools/debug/AutoClick.h"
#include "tools/debug/DebugDialog.h"
#include "tools/debug/DebugUtil.h"
#include "tools/debug/ExperimentDialog.h"
#include "tools/debug/ExperimentDialogCell.h"
#include "tools/debug/StatsDialog.h"
#include "tools/debug/TimeTravelDialog.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

using testing::IsEmpty;

namespace {

struct DebugDialogs : SessionFixture {
  static ProgressionManager& Progression() { return ProgressionManager::instance(); }
  static int LevelsCompleted() {
    return StatisticManager::instance().GetStatisticValue("CrossLevelsCompleted");
  }

  /// As a developer gets there.
  template <class Dialog>
  Dialog& Open(Ref<Button> MoreHomeScreenPanel::*button) {
    // Comes first: for a player the page keeps these buttons inactive.
    App::EnterDevelopmentMode();
    // A second Open in the same test goes on with the running game.
    if (!GameManager::IsReady()) Home::Start(stage);
    const Ref<Button>& opener = Home::Open<MoreHomeScreenPanel>(stage).*button;
    EXPECT_TRUE(opener->IsActive());
    opener->Click();
    stage.Wait(0.5f);
    return stage.WaitFor<Dialog>();
  }
  DebugDialog& OpenDebug() { return Open<DebugDialog>(&MoreHomeScreenPanel::debugButton); }

  bool ClosingReloadsHome() {
    // The Ref turns false when its screen is destroyed, so it has to be taken before the dialog
    // closes.
    const Ref<BaseScreen> home = ViewManager::instance().activeScreen();
    stage.Tap("DebugDialog/CloseButton").Wait(3);
    return !home;
  }
};

TEST_F(DebugDialogs, NoneIsOfferedToAPlayer) {
  const auto& page = Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
  for (const auto& button :
       {page.debugButton, page.statsButton, page.timeTravelButton, page.experimentButton})
    EXPECT_FALSE(button->IsActive());
}

TEST_F(DebugDialogs, BalancesAndDifficultyChangeWithoutAReload) {
  const DebugDialog& dialog = OpenDebug();
  const auto& resources = ResourceManager::instance();
  // Gems end at 0 + 10 + 50 = 60 and tickets at 0 + 1 = 1, whatever the player had before.
  stage.Tap("Gems/Reset")
      .Tap("Gems/Ten")
      .Tap("Gems/Fifty")
      .Tap("Tickets/One")
      .Tap("Tickets/Reset")
      .Tap("Tickets/One");
  // The lives come out at 1 after More, so the taps on Less must have left exactly 0.
  for (int i = 0; i < 7; ++i) stage.Tap("Lives/Less");
  stage.Tap("Lives/More");
  EXPECT_EQ(resources.GetResourceAmount("Premium"), 60);
  EXPECT_EQ(resources.GetResourceBought("Premium"), 0);
  EXPECT_EQ(resources.GetResourceAmount("TimedCrossToken"), 1);
  EXPECT_EQ(EnergyManager::instance().GetAmount("Default"), 1);

  // A level is saved first, so that the check after the loop shows it being dropped when the
  // difficulty changes.
  Crossword::Save(Crossword::Draw("STONE/..N../.NET."));
  // A tap moves the difficulty by 0.1 and the text shows it times ten: 0.35 becomes 0.45, shown as
  // 4.50. It stays between 0 and 1, so 0.95 ends at 1 and 0.05 at 0.
  for (const auto& [before, button, shown] :
       {std::tuple{0.95f, "More", "10.00"}, {0.05f, "Less", "0.00"}, {0.35f, "More", "4.50"}}) {
    Progression().SetDifficulty(before, false);
    stage.Tap(std::string("Difficulty/") + button);
    EXPECT_EQ(dialog.crossDifficultyText->GetText(), shown);
  }
  EXPECT_FALSE(CrossLevelManager::instance().GetCoreCrossLevel());
  EXPECT_FALSE(ClosingReloadsHome());
}

TEST_F(DebugDialogs, StarsMoveThePlayerOnAndTheResetBack) {
  const DebugDialog& dialog = OpenDebug();
  EXPECT_FALSE(stage.Find("TenLevels").IsActive());
  StatisticManager::instance().ModifyStatistic("CrossLevelsCompleted", 5);
  stage.Tap("TenStars").Tap("FiftyStars");
  EXPECT_EQ(Progression().GetTotalMarks(), 60);
  EXPECT_NE(dialog.crossStageNameText->GetText(), "World 1 Scene 1 Stage 1");

  // One feature is moved off 1, so the loop below sees the reset set it back.
  User().SetCounter("BlitzMode_LockedState", 3);
  stage.Tap("DebugDialog/Progress/Reset");
  EXPECT_EQ(dialog.crossStageNameText->GetText(), "World 1 Scene 1 Stage 1");
  EXPECT_EQ(LevelsCompleted(), 0);
  for (const std::string feature : {"Characters", "DailyChallenge", "BlitzMode", "EventMode"})
    EXPECT_EQ(User().GetCounter(feature + "_LockedState"), 1) << feature;
  EXPECT_TRUE(ClosingReloadsHome());
}

TEST_F(DebugDialogs, WhereLevelsCountAsMarksItAddsLevels) {
  // Assigned before OpenDebug starts the game, which then counts each level as a mark: 25 levels,
  // 25 marks.
  AssignVariant("PlayStyle", "Collect");
  OpenDebug();
  EXPECT_FALSE(stage.Find("TenStars").IsActive());
  stage.Tap("TwentyFiveLevels");
  EXPECT_EQ(LevelsCompleted(), 25);
  EXPECT_EQ(Progression().GetTotalMarks(), 25);
  EXPECT_TRUE(ClosingReloadsHome());
}

TEST_F(DebugDialogs, TodayIsResetWhereverTimeHasTravelled) {
  OpenDebug();
  auto& challenges = DailyChallengeManager::instance();
  // Both dates are worked out before the jump of one day, after which the game's today is the
  // second one.
  const DateTime yesterday = TimeHelper::GetStudioDateTime().Date(), today = yesterday.AddDays(1);
  TimeManager::instance().TimeTravel(TimeTravelDialog::DAY);
  for (const DateTime day : {yesterday, today}) challenges.SetProgressForDay(day, 2);
  User().SetCounter(DailyScratchManager::ACTIVE_INDEX_COUNTER, 3);

  stage.Tap("Today/Challenge").Tap("Today/Scratch");
  EXPECT_EQ(challenges.GetProgressForDay(yesterday), 2);
  EXPECT_EQ(challenges.GetProgressForDay(today), 0);
  EXPECT_EQ(DailyScratchManager::instance().GetActiveDailyScratchIndex(), 0);
}

TEST_F(DebugDialogs, StatisticsNameTheBuild) {
  const auto& dialog = Open<StatsDialog>(&MoreHomeScreenPanel::statsButton);
  EXPECT_EQ(dialog.statsText->GetText(), "This build\n" + CloudBuildManifest::GetInfoText() + "\n");
}

TEST_F(DebugDialogs, TimeTravelsInStepsAndComesBack) {
  const auto& dialog = Open<TimeTravelDialog>(&MoreHomeScreenPanel::timeTravelButton);
  std::string steps;
  for (const auto& cell : dialog.GetCells()) {
    steps += cell->labelText->GetText() + " ";
    EXPECT_EQ(cell->Owner().name.starts_with("TimeTravelPastCell"), cell->data->duration < 0);
  }
  EXPECT_EQ(steps, "-1h +1h -8h +8h -1d +1d -7d +7d -30d +30d ");
  EXPECT_FALSE(dialog.resetButton->IsInteractable());

  // Cells are found by their seconds: 86400 + 86400 - 3600 = 169200, which is 1 day and 23 hours.
  stage.Tap(*dialog.GetCell("86400")).Tap(*dialog.GetCell("86400")).Tap(*dialog.GetCell("-3600"));
  EXPECT_EQ(dialog.timeTravelText->GetText(), "Time Travel: 1d 23h");
  const std::string studioTime = dialog.studioTimeText->GetText();
  // The clock must keep running while time is shifted, so its text has changed after two seconds.
  stage.Wait(2.1f);
  EXPECT_NE(dialog.studioTimeText->GetText(), studioTime);

  stage.Tap(*dialog.resetButton);
  EXPECT_EQ(TimeManager::instance().GetTimeTravelDuration(), 0);
  EXPECT_EQ(dialog.timeTravelText->GetText(), "Time Travel: 0s");
  EXPECT_FALSE(dialog.resetButton->IsInteractable());
}

TEST_F(DebugDialogs, AVariantChosenDuringASaveIsInForceAfterTheRestart) {
  const auto open = [&]() -> auto& { return Open<ExperimentDialog>(&MoreHomeScreenPanel::experimentButton); };
  // Looks the dialog up anew each time, since a restart replaces the one from before.
  const auto variant = [&](int index) -> auto& {
    return *World::Find<ExperimentDialog>()
                ->experimentCellLayout->GetCell("PlayStyle")
                ->variantCellLayout->GetCell(index);
  };
  const auto restartWith = [&](const char* button) {
    // The old GameManager has to be gone first, or Settle could be satisfied with the game that is
    // about to end.
    const Ref<GameManager> before = GameManager::instance();
    stage.Tap(button).WaitUntil([&] { return !before; }, "the restart");
    Settle();
  };

  EXPECT_THAT(open().infoText->GetText(), testing::StartsWith("Active Experiments :\n\t"));
  EXPECT_EQ(variant(0).variantNameText->GetText(), "Combos (default)");
  EXPECT_TRUE(variant(0).toggle->IsOn());
  EXPECT_THAT(*ExperimentManager::instance().GetExperimentOverrides(), IsEmpty());

  // The answer to a save is held back for half a second, so the tap on UpdateButton falls while
  // the save is still under way; the ASSERT below makes sure that one is.
  Server().On<UpdateUserDataRequest>().Delay(0.5f);
  stage.Tap(variant(1));
  ASSERT_TRUE(Session().IsSavingUser());
  restartWith("UpdateButton");
  EXPECT_TRUE(Progression().IsUsingLevelsAsMarks());
  EXPECT_THAT(Stored("user"), testing::HasSubstr(R"("PlayStyle":"Collect")"));

  open();
  EXPECT_TRUE(variant(1).toggle->IsOn());
  restartWith("ExperimentDialog/ResetButton");
  EXPECT_FALSE(Progression().IsUsingLevelsAsMarks());
}

TEST_F(DebugDialogs, AnAutoClickKeepsItsPaceWhileTheGameIsReady) {
  stage.Start();
  SceneObject& object = SceneObject::Create("Clicked");
  int clicks = 0;
  object.AddComponent<Button>().onClick.Add([&] { ++clicks; });
  auto& clicker = object.AddComponent<AutoClick>();
  stage.Wait(1);
  // Clicks come at 0.3, 0.6 and 0.9 seconds, so three in the second after this. None may come in
  // the seconds before Populate and after Kill, since the count is checked at the end.
  clicker.Populate(0.3f);
  stage.Wait(1);
  DebugUtil::LogComponents(&object);
  clicker.Kill();
  stage.Wait(1);
  EXPECT_EQ(clicks, 3);
  EXPECT_TRUE(HasLogged("SceneObject: Clicked\n1: Button\n2: AutoClick"));
}

}  // namespace
