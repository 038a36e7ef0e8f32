/*
 * Checks which achievements are reported to the phone, when, and how often. A phone that records
 * each unlock takes the place of the usual one, and a test objective compares a shared count with
 * the amount in the configuration. Both the phone and the configuration are set before the stage
 * starts. The last test plays real levels with the game's own achievements instead.
 */
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/system/LocalSettings.h"
#include "plate/objectives/BaseObjective.h"
#include "platform/LocalPhone.h"
#include "services/achievements/PlatformAchievementManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/home/Home.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {

struct WordsSpelledObjective : BaseObjective {
  // Static because the objectives are created from the configuration, where a test has no hold on
  // them.
  inline static int spelled = 0;
  int words = 0;

  int GetRequiredAmount() const override { return words; }
  int GetCurrentAmount() const override { return spelled; }

  // Describing words lets the loader fill it from the JSON; the shared count is left out.
  BOOST_DESCRIBE_CLASS(WordsSpelledObjective, (BaseObjective), (words), (), ())
};

struct CountingPhone : LocalPhone {
  // Keeps repeats, so that an achievement reported twice shows up.
  std::vector<std::string> unlocks;
  void UnlockAchievement(const std::string& achievementId) override { unlocks.push_back(achievementId); }
};

struct Achievements : testing::Test {
  Stage stage;
  std::shared_ptr<CountingPhone> phone = std::make_shared<CountingPhone>();

  Achievements() {
    Phone::Use(phone);
    // Welcome has no objectives and is earned at once. The null entry must be skipped, and the two
    // named Ten show that the platform's id decides, not the name. Elsewhere has no Android id and
    // stays unreported there.
    stage.Provide("data/config/PlatformConfig.json", R"({ "achievements": [
      { "name": "Welcome", "achievementIds": { "Android": "welcome", "WebGLPlayer": "welcome" } },
      null,
      { "name": "Ten", "objectives": [{ "$type": "WordsSpelledObjective", "words": 10 }],
        "achievementIds": { "IPhonePlayer": "ten.phone" } },
      { "name": "Ten", "objectives": [{ "$type": "WordsSpelledObjective", "words": 10 }],
        "achievementIds": { "Android": "ten" } },
      { "name": "Twenty", "objectives": [{ "$type": "WordsSpelledObjective", "words": 20 }],
        "achievementIds": { "Android": "twenty" } },
      { "name": "Elsewhere", "achievementIds": { "IPhonePlayer": "elsewhere" } } ] })");
  }

  static void Spell(int words) {
    // The count goes up before the event, because the amounts are compared while the event runs.
    WordsSpelledObjective::spelled += words;
    StatisticManager::statisticModifiedEvent("WordsSpelled");
  }
};

}  // namespace

REGISTER_TYPE(WordsSpelledObjective)

TEST_F(Achievements, EarnedBeforeTheStartComeHalfASecondOfGameTimeApart) {
  Spell(10);
  stage.Start().Wait(0.4f);
  Clock::SetTimeScale(0);
  // This second does not count, as game time stands still. 0.4 before it and 0.15 after it make
  // 0.55, just past the half second.
  stage.Wait(1);
  EXPECT_THAT(phone->unlocks, ElementsAre("welcome"));

  Clock::SetTimeScale(1);
  stage.Wait(0.15f);
  EXPECT_THAT(phone->unlocks, ElementsAre("welcome", "ten"));
  EXPECT_EQ(LocalSettings::GetInt("ten"), 1);
}

TEST_F(Achievements, AreReportedWhenAStatisticChangesAndOnceADevice) {
  stage.Start();
  Spell(20);  // while the pass after start-up waits
  // A changed statistic reports everything earned at once, without the half-second gaps.
  EXPECT_THAT(phone->unlocks, ElementsAre("welcome", "ten", "twenty"));

  stage.Wait(3);
  Spell(1);
  stage.Quit().Start().Wait(3);
  EXPECT_EQ(phone->unlocks.size(), 3u);
}

TEST_F(Achievements, AreForPhonesOnly) {
  // Welcome has an id for this platform too, so its absence is due to the platform and not to a
  // missing id.
  stage.Use({.platform = "WebGLPlayer"});
  stage.Start();
  Spell(20);
  EXPECT_THAT(phone->unlocks, IsEmpty());
}

TEST(TheGamesAchievements, ComeWithTheWinThatEarnsThem) {
  Stage stage;
  const auto phone = std::make_shared<CountingPhone>();
  Phone::Use(phone);
  Home::Start(stage);
  Progress::GoToLevel(50);
  Crossword::Play(stage, Crossword::Draw("STONE/..N../.NET."));
  EXPECT_THAT(phone->unlocks, IsEmpty());

  Crossword::Solve(stage);
  stage.WaitFor("CrossLevelCompleteDialog");
  EXPECT_THAT(phone->unlocks, ElementsAre("achievement_fifty_levels"));

  Progress::GoToLeague();
  // This achievement is noticed at the next start, which must not report the earlier one again.
  stage.Quit().Start().Wait(2);
  EXPECT_THAT(phone->unlocks, ElementsAre("achievement_fifty_levels", "achievement_all_lands"));
}
