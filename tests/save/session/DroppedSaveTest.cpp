// What a player does mostly asks for a save several times over, so that nobody misses a request that is
// dropped. Here each change has to ask by itself.

#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/energy/EnergyManager.h"
#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "foundation/time/TimeHelper.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/daily/DailyChallengeManager.h"
#include "rewards/inbox/InboxManager.h"
#include "save/SessionFixture.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

using DroppedSaves = SessionFixture;

TEST_F(DroppedSaves, EachChangeAsksByItself) {
  // A new kind of change that has to survive belongs in this table. Where a call takes saveUser,
  // the table passes true, since the caller decides there whether to save.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"counter", [] { User().SetCounter("Stars", 1); }},
      {"flag", [] { User().SetFlag("Seen", true); }},
      {"timer", [] { User().SetTimer("Opened", 1); }},
      {"tag", [] { User().SetTag("Page", "Shop"); }},
      {"line of a log", [] { User().AddGameLog("ads", std::make_shared<GameLogModel>()); }},
      {"gems", [] { ResourceManager::instance().SetResourceAmount("Premium", 77); }},
      {"hints", [] { ItemManager::instance().SetItemCount("Hint", 7); }},
      {"statistic", [] { StatisticManager::instance().ModifyStatistic("Words", 1, /*saveUser=*/true); }},
      {"stars of the story", [] { ProgressionManager::instance().AddMarks(1, /*saveUser=*/true); }},
      {"stars in the chest",
       [] { ProgressionManager::instance().ModifyRewardChestAmount(1, /*saveUser=*/true); }},
      {"level in progress",
       [] {
         CrossLevelManager::instance().SetCoreCrossLevel(std::make_shared<CrossLevelModel>(),
                                                         /*saveUser=*/true);
       }},
      {"blitz level", [] { BlitzManager::instance().SetHighLevel(1, 3); }},
      {"daily level",
       [] { DailyChallengeManager::instance().SetScoreForLevel(TimeHelper::GetStudioDateTime(), 1, 50); }},
      {"gift",
       [] { InboxManager::instance().AddInboxItem(std::make_shared<ItemReward>(), "Parcel", "", {}); }},
  };
  Start();
  for (const auto& [name, change] : changes) {
    // A request still queued from the start or from the change before would let the check below
    // pass for a change that asks for nothing. A save under way has to end as well.
    stage.WaitUntil([] { return !Session().schedule.IsQueued() && !Session().IsSavingUser(); }, "the save");
    change();
    // No frame passes between the change and this check, so nothing else can have asked in its
    // place.
    EXPECT_TRUE(Session().schedule.IsQueued()) << name;
  }
}

TEST_F(DroppedSaves, AFinishedLessonSurvivesADeathInTheSameFrame) {
  // Called only after the restart, so that it gives a config of the new game and not a pointer
  // from the one that was killed.
  const auto firstTutorial = [] { return TutorialManager::instance().GetTutorialConfigs().front(); };
  Start();
  // A save asked for by the start could otherwise carry the flag along and hide that the lesson
  // isn't kept by itself.
  stage.WaitUntil([] { return !Session().schedule.IsQueued() && !Session().IsSavingUser(); }, "the save");
  TutorialManager::instance().SkipAllTutorials();
  // A queued request would not be enough here. The game dies before another frame runs, so the
  // flag has to be stored in a lasting place by the time SkipAllTutorials returns.
  Kill();
  Start();
  EXPECT_TRUE(TutorialManager::instance().GetTutorialFlag(*firstTutorial()));
}

}  // namespace
