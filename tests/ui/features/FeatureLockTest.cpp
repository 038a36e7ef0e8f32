/*
 * Checks how a feature goes from Locked through ReadyToUnlock to Unlocked, and what the lock panel
 * and the toast show meanwhile. The first test feeds hand-made entries to the state helper; the
 * others start the home screen and work on the characters page. Locks are looked at about once a
 * second, not at the moment when progress changes, which is why waits of 1.1 seconds stand between
 * the two.
 */
#include "crossword/level/Progress.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Json.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/widgets/ToasterWindow.h"

using namespace FeatureLockHelper;
using enum LockState;

namespace {

LockState StateOf(const std::string& name) {
  return GetFeatureLockState(GetFeatureLockConfigByName(name));
}

TEST(FeatureLocks, TheFirstDecisionGoesByTheConditionsAndStands) {
  Stage stage;
  stage.Start();
  // An empty list passes and a DisabledPrerequisite fails. A feature whose lock conditions fail is
  // open from the start (C); where they pass, the unlock conditions choose between Locked (A) and
  // ReadyToUnlock (B).
  const Prerequisites passes, fails{ReadJson<IPrerequisite>(R"({ "$type": "DisabledPrerequisite" })")};
  const std::pair<FeatureLockConfig, LockState> cases[] = {{{"A", passes, fails}, Locked},
                                                           {{"B", passes, passes}, ReadyToUnlock},
                                                           {{"C", fails, fails}, Unlocked}};
  for (const auto& [entry, state] : cases) {
    const auto config = std::make_shared<FeatureLockConfig>(entry);
    RefreshFeatureLockState(config);
    EXPECT_EQ(GetFeatureLockState(config), state) << entry.name;

    // Turns the lock condition round, so that a decision made anew would come out differently; the
    // state must hold all the same.
    config->lockPrereqs = state == Unlocked ? passes : fails;
    RefreshFeatureLockState(config);
    EXPECT_EQ(GetFeatureLockState(config), state) << entry.name;
  }
}

TEST(FeatureLocks, ALockSaysWhatIsMissingAndOpensAtATapOnceThatIsEarned) {
  Stage stage;
  Home::Start(stage);
  Progress::GoToStars(12);
  Ref<FeatureLockPanel> lock = Home::Open<CharacterHomeScreenPanel>(stage).featureLockPanel;
  // The lock opens at 75 stars, and 75 - 12 = 63 are missing.
  EXPECT_EQ(lock->amountText->GetText(), "63");
  EXPECT_THAT(lock->lockText->GetText(), testing::HasSubstr("stars"));
  stage.Tap(*lock).Wait(2);
  EXPECT_EQ(StateOf("Characters"), Locked);
  EXPECT_TRUE(lock->IsActive());

  Progress::GoToStars(75);
  stage.Wait(1.1f);
  auto& page = Home::Open<CharacterHomeScreenPanel>(stage);
  // Opening the page loads the home screen anew, so the panel has to be fetched again.
  lock = page.featureLockPanel;
  EXPECT_TRUE(lock->unlockText->IsActive());
  EXPECT_EQ(page.GetBadgeCount(), 1);

  int unlocks = 0;
  lock->onUnlockEvent.Add([&](FeatureLockPanel&) { ++unlocks; });
  // More input while the lock is opening, by tap, by key and by a direct call, must not unlock a
  // second time.
  stage.Tap(*lock).Tap("CharacterHomeScreenPanel/InfoButton").Key(Key::Escape);
  lock->OnClick();
  stage.Wait(1.5f);
  EXPECT_EQ(unlocks, 1);
  EXPECT_EQ(StateOf("Characters"), Unlocked);
  EXPECT_FALSE(lock->IsActive());

  Home::Open<CharacterHomeScreenPanel>(stage);
  EXPECT_NO_THROW(stage.Tap("CharacterHomeScreenPanel/InfoButton"));
}

TEST(FeatureLocks, ALockThatAsksForLevelsSaysHowManyOfThoseAreMissing) {
  Stage stage;
  // Has to be provided before the start. The entry asks for 75 completed levels in place of stars,
  // so with 4 done the panel says 71, whatever the star count.
  stage.Provide("data/config/FeatureLockConfigs.json", R"([{ "name": "Characters", "unlockPrereqs": [
    { "$type": "StatisticPrerequisite", "name": "CrossLevelsCompleted", "value": 75 } ] }])");
  Home::Start(stage);
  Progress::GoToStars(50);
  StatisticManager::instance().SetAllStatisticsContexts("CrossLevelsCompleted", 4, /*saveUser=*/true);
  const FeatureLockPanel& lock = *Home::Open<CharacterHomeScreenPanel>(stage).featureLockPanel;
  EXPECT_EQ(lock.amountText->GetText(), "71");
  EXPECT_THAT(lock.lockText->GetText(), testing::HasSubstr("level"));
  EXPECT_FALSE(lock.starContainerRect->IsActive());
}

TEST(FeatureLocks, ALockThatIsShownBeforeItsLastStarIsNoticedCatchesUp) {
  Stage stage;
  Home::Start(stage);
  Progress::GoToStars(80);
  stage.WaitUntil([] { return StateOf("Characters") == ReadyToUnlock; }, "a look at the locks");
  SetFeatureLockState(GetFeatureLockConfigByName("Characters"), Locked);  // for a second, until the next look

  const FeatureLockPanel& lock = *Home::Open<CharacterHomeScreenPanel>(stage).featureLockPanel;
  EXPECT_TRUE(lock.lockText->IsActive());
  stage.Wait(1.1f);
  EXPECT_FALSE(lock.lockText->IsActive());
  EXPECT_TRUE(lock.unlockText->IsActive());
}

TEST(FeatureLocks, AFeatureIsAnnouncedOnce) {
  Stage stage;
  Home::Start(stage);
  // With all others unlocked, a toast can only come from Characters.
  for (const Config& config : GetFeatureLockConfigs())
    SetFeatureLockState(config, config->name == "Characters" ? Locked : Unlocked);
  const auto isToastUp = [] {
    const auto* toast = World::Find<ToasterWindow>();
    return toast && toast->GetState() == ToasterWindow::ToasterState::Displaying;
  };
  Progress::GoToStars(74);
  // One star short. Running into the time limit is the expected result here, as it is for the
  // second toast below.
  EXPECT_THROW(stage.WaitUntil(isToastUp, "a toast", 3), StageError);
  Progress::GoToStars(75);
  stage.WaitUntil(isToastUp, "the toast", 2);
  stage.WaitUntil([&] { return !isToastUp(); }, "the toast to go");
  EXPECT_THROW(stage.WaitUntil(isToastUp, "another toast", 4), StageError);
}

TEST(FeatureLocks, ALockWithoutAnEntryOpensAtOnce) {
  Stage stage;
  Home::Start(stage.Provide("data/config/FeatureLockConfigs.json", "[]"));
  const Ref<FeatureLockPanel> lock = Home::Open<CharacterHomeScreenPanel>(stage).featureLockPanel;
  // Without an entry the panel still begins locked, and the first tap opens it with no condition
  // to meet.
  EXPECT_TRUE(lock->IsLocked());
  stage.Tap(*lock).Wait(1.5f);
  EXPECT_FALSE(lock->IsActive());
}

}  // namespace
