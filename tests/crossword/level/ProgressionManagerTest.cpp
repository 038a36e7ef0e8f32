/*
 * Drives the player's progression through worlds, scenes and stages against small documents
 * written for the purpose, and then against the game's own. The fixture amends the configuration
 * and starts the staged game; tests then change progress through the manager or write to its
 * model, and read back position, marks, map place and league state. Most of the weight lies on
 * restarts: a save made under one document is loaded under another that asks for more, asks for
 * less or lacks stages. The state lives in singletons and the save, so a case has to put the
 * player in place before it acts.
 */
#include <fmt/format.h>

#include "crossword/core/CoreCrossWin.h"
#include "crossword/level/CrossLevelConfig.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/Progress.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/level/ProgressionModel.h"
#include "crossword/level/ProgressionPrerequisites.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Json.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/startup/GameManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

using Position = ProgressionPosition;
/// The marks that each stage requires, by world and scene.
using Way = std::vector<std::vector<std::vector<int>>>;

// Runs on four stages that ask for 3, 3, 5 and 4 marks, 15 in all, so totals can be worked out by
// hand. The third stage begins at 6 and the fourth at 11.
class ShortProgression : public testing::Test {
 protected:
  ShortProgression() {
    // The document has to be amended before the start that reads it. The null among the chests is
    // deliberate: it must be passed over when chests are counted.
    stage.Amend("data/config/ProgressionConfig.json", R"({
      "worlds": [{ "scenes": [{ "stages": [3, 3] }, { "stages": [5] }] }, { "scenes": [{ "stages": [4] }] }],
      "rewardChestConfigs": [{ "amountRequired": 4 }, null, { "amountRequired": 3 }, { "amountRequired": 5 }] })");
    stage.Start();
  }

  static ProgressionManager& Progression() { return ProgressionManager::instance(); }

  // Writes straight to the model, past the checks of the manager, so that a case may begin with a
  // place or a number of marks that play would not produce. With no furthest place and a share of
  // zero, nothing from the row before can steer the result.
  static void Put(Position position, int marks) {
    ProgressionModel& model = *Progression().GetProgression();
    static_cast<ProgressionPlace&>(model) = {position};
    model.furthest = nullptr;
    model.marks = marks;
    model.marksShare = 0;
  }

  // Restarts the game on another document while the save stays, which is how the tests below
  // change what the player comes back to. {{{3}, {5}}} becomes one world with two scenes of one
  // stage. The list leaves a comma after its last entries, so the reader has to accept that.
  void StartOn(const Way& worlds) {
    std::string list;
    for (const auto& scenes : worlds) {
      list += R"({ "scenes": [)";
      for (const auto& stages : scenes)
        list += fmt::format(R"({{ "stages": [{}] }},)", fmt::join(stages, ","));
      list += "] },";
    }
    stage.Amend("data/config/ProgressionConfig.json", R"({ "worlds": [)" + list + "] }");
    stage.Quit().Start();
  }

  /// From its class without "Progression" and "Prerequisite", and its members.
  static std::shared_ptr<BaseValidatablePrerequisite> Condition(const std::string& kind,
                                                                const std::string& members) {
    // "Scene" with "scene": 2 is read as a ProgressionScenePrerequisite. The members are pasted in
    // as raw JSON, so they need their own quotes and commas.
    return ReadJson<BaseValidatablePrerequisite>(R"({ "$type": "Progression)" + kind + R"(Prerequisite", )" +
                                                 members + "}");
  }

  Stage stage;
};

TEST_F(ShortProgression, MarksCarryOverStagesScenesAndWorlds) {
  // Nine marks on top of 2 in stage {1, 1, 2} make 11: 3 finish that stage, 5 the next, and 3 are
  // left in {2, 1, 1}, for a total of 3 + 3 + 5 + 3 = 14. The last stage has nowhere to carry to,
  // so it takes only what it lacks and keeps its 4. INT_MAX on top of 1 held mark would overflow
  // if the two were simply added.
  const struct {
    Position from;
    int held, added;
    Position to;
    int left, applied, total;
  } cases[] = {
      {{1, 1, 1}, 0, 2, {1, 1, 1}, 2, 2, 2},         {{1, 1, 1}, 2, 1, {1, 1, 2}, 0, 1, 3},
      {{1, 1, 1}, 2, 3, {1, 1, 2}, 2, 3, 5},         {{1, 1, 2}, 2, 9, {2, 1, 1}, 3, 9, 14},
      {{2, 1, 1}, 2, 3, {2, 1, 1}, 4, 2, 15},        {{2, 1, 1}, 4, 1, {2, 1, 1}, 4, 0, 15},
      {{1, 1, 1}, 1, INT_MAX, {2, 1, 1}, 4, 14, 15},
  };
  for (const auto& [from, held, added, to, left, applied, total] : cases) {
    SCOPED_TRACE(testing::Message() << held << " and " << added);
    Put(from, held);
    EXPECT_EQ(Progression().AddMarks(added, true), applied);
    EXPECT_EQ(Progression().GetPosition(), to);
    EXPECT_EQ(Progression().GetMarks(), left);
    EXPECT_EQ(Progression().GetTotalMarks(), total);
    // The reveal is due when the stage has changed, and must not linger from the row before.
    EXPECT_EQ(Progression().GetRevealStage(), from != to);
    EXPECT_EQ(Progression().ProgressionMaxed(), total == 15);
  }
  // Carrying on past the last stage must not ask for the marks of a stage that does not exist.
  EXPECT_FALSE(HasLogged("out of range"));
}

TEST_F(ShortProgression, ASaveFromAnotherDocumentIsBroughtWithinThisOne) {
  // Surplus marks carry over as if just won: 9 in {1, 1, 2} leave 6 and then 1. A place out of
  // range is clamped from the outside in, so {1, 9, 9} becomes scene 2 and then its only stage, 1.
  // Negative values end at the first stage with nothing.
  const struct {
    Position saved;
    int marks;
    Position sane;
    int saneMarks;
  } cases[] = {{{1, 1, 1}, 3, {1, 1, 2}, 0},
               {{1, 1, 2}, 9, {2, 1, 1}, 1},
               {{1, 9, 9}, 1, {1, 2, 1}, 1},
               {{7, 7, 7}, 99, {2, 1, 1}, 4},
               {{0, -1, 0}, -5, {1, 1, 1}, 0}};
  for (const auto& [saved, marks, sane, saneMarks] : cases) {
    Put(saved, marks);
    Progression().SanitizeProgression();
    EXPECT_EQ(Progression().GetPosition(), sane) << marks;
    EXPECT_EQ(Progression().GetMarks(), saneMarks) << marks;
  }

  // The same repair has to happen by itself when the game starts, here with a difficulty above its
  // limit of 1 as well.
  Put({1, 1, 1}, 3);
  Progression().GetProgression()->difficulty = 7;
  stage.Quit().Start();
  EXPECT_EQ(Progression().GetPosition(), (Position{1, 1, 2}));
  EXPECT_EQ(Progression().GetDifficulty(), 1);
}

/// Of a stage and of the chest, as the document changes from start to start.
TEST_F(ShortProgression, WhoIsHalfThroughStaysSoWhenItAsksForMore) {
  const auto startAsking = [&](int stars, int chest) {
    stage.Amend("data/config/ProgressionConfig.json",
                fmt::format(R"({{ "worlds": [{{ "scenes": [{{ "stages": [{0}, {0}] }}] }}],
                                  "rewardChestConfigs": [{{ "amountRequired": {1} }}] }})",
                            stars, chest));
    stage.Quit().Start();
  };
  const auto expect = [](Position position, int marks, int chestAmount) {
    EXPECT_EQ(Progression().GetPosition(), position);
    EXPECT_EQ(Progression().GetMarks(), marks);
    EXPECT_EQ(Progression().GetRewardChestAmount(), chestAmount);
  };
  // Nine marks fill the first stage and leave 3 of 6 in the second, one half; the chest holds 9 of
  // 10.
  startAsking(6, 10);
  Progression().AddMarks(6 + 3, /*saveUser=*/true);
  Progression().ModifyRewardChestAmount(9, /*saveUser=*/true);
  startAsking(18, 40);
  expect({1, 1, 2}, 9, 36);
  // Half of 1 and nine tenths of 1 would round up to a full stage and a full chest, so both stop
  // one short, at 0.
  startAsking(1, 1);
  expect({1, 1, 2}, 0, 0);  // only what was full is full
  // Half of 7 is 3.5 and becomes 4, but nine tenths of 3 is 2.7 and stays at 2, because 3 would be
  // full.
  startAsking(7, 3);
  expect({1, 1, 2}, 4, 2);
  // The shares have to be remembered apart from the rounded counts. Worked out anew from 2 of 3,
  // the chest would come back as 7 of 10 instead of 9.
  startAsking(6, 10);
  expect({1, 1, 2}, 3, 9);  // whatever there was in between

  // Only 3 of these 6 fit, which completes the last stage; a full share then stays full at 18. The
  // chest is not touched by the marks and keeps its nine tenths, 18 of 20.
  Progression().AddMarks(6, /*saveUser=*/true);
  startAsking(18, 20);
  expect({1, 1, 2}, 18, 18);
  EXPECT_TRUE(Progression().ProgressionMaxed());

  // Without a share the bare count is all there is to go by, so 18 marks remain 18, now out of 24.
  Progression().GetProgression()->marksShare = 0;  // as in older saves
  startAsking(24, 20);
  expect({1, 1, 2}, 18, 18);

  // Again no share is left, but a completed league level proves that the player was through.
  Progression().GetProgression()->marksShare = 0;
  CrossLevelManager::instance().DidCompleteLeagueLevel();
  startAsking(30, 20);
  EXPECT_TRUE(Progression().ProgressionMaxed()) << "nobody falls back out of the league";
}

TEST_F(ShortProgression, ASaveThatComesWithASoftRestartIsBroughtInLineToo) {
  // This model replaces the user's own while the game runs. Its full share outweighs its count: 9
  // marks become the 4 that {2, 1, 1} asks for here.
  auto other = std::make_shared<ProgressionModel>();
  other->world = 2;
  other->marks = 9;
  other->marksShare = 1;  // where the last stage asks for nine
  UserManager::instance().GetUser()->progression = other;
  GameManager::instance().StartRoutine(GameManager::instance().SoftRestart());
  stage.WaitUntil(GameManager::IsReady, "the restart");
  EXPECT_EQ(Progression().GetMarks(), 4);
  EXPECT_TRUE(Progression().ProgressionMaxed());
}

// Asks for 21 in all. Its stages begin at 0, 3, 6, 11 and 15 stars, so 17 stars stand at {2, 1, 2}
// with 2 of 6.
const Way NEWEST = {{{3, 3}, {5}}, {{4, 6}}};

/// An older device's document ends earlier, as may one with a slip.
TEST_F(ShortProgression, NobodyFallsBackForGoodWhenADocumentLacksTheirStage) {
  // The player stands on the last stage before the gap with the same share of it: 2 of 6 is a
  // third, which gives 2 of 5, 1 of 4 or 1 of 2. The league opens when the older document has
  // nothing after that place, and stays shut when the gap is in the middle and stages follow it.
  const struct {
    const char* lacks;
    int stars;
    Way older;
    Position stand;
    int marks;
    bool isLeagueOpen;
  } cases[] = {{"a world", 17, {{{3, 3}, {5}}}, {1, 2, 1}, 2, true},
               {"a world, for a player of the league", 21, {{{3, 3}, {5}}}, {1, 2, 1}, 5, true},
               {"the last stage", 17, {{{3, 3}, {5}}, {{4}}}, {2, 1, 1}, 1, true},
               {"all but the first stage", 17, {{{2}}}, {1, 1, 1}, 1, true},
               {"a scene in the middle", 10, {{{3, 3}}, {{4, 6}}}, {1, 1, 2}, 2, false},
               {"a stage in the middle", 4, {{{3}, {5}}, {{4, 6}}}, {1, 1, 1}, 1, false}};
  for (const auto& [lacks, stars, older, stand, marks, isLeagueOpen] : cases) {
    SCOPED_TRACE(lacks);
    StartOn(NEWEST);
    // The rows share one save, so what the row before left has to go first.
    Progression().ResetProgression();
    Progression().AddMarks(stars, /*saveUser=*/true);
    const Position stood = Progression().GetPosition();
    Progression().SetMapPosition(stood, /*saveUser=*/true);
    const bool wasMaxed = Progression().ProgressionMaxed();

    // The second round shows that coming back once does not use up or spoil what is remembered.
    for (int round = 0; round < 2; ++round) {
      // The way back has to outlast several starts, one of them on a document with a single stage
      // that asks for one mark.
      for (const Way& way : {older, Way{{{1}}}, older, older}) StartOn(way);
      EXPECT_EQ(Progression().GetPosition(), stand);
      EXPECT_EQ(Progression().GetMarks(), marks);
      EXPECT_EQ(Progression().IsLeagueOpen(), isLeagueOpen);
      EXPECT_EQ(Progression().ProgressionMaxed(), wasMaxed) << "nobody is thanked too early";
      EXPECT_FALSE(Progression().GetRevealStage()) << "that comic is long known";
      EXPECT_EQ(Progression().GetMapPosition(), stand);
      EXPECT_FALSE(Progression().CanProgressMap());

      // With the stages back, the exact number of stars returns, not one worked out from the
      // rounded marks of the older document.
      StartOn(NEWEST);
      EXPECT_EQ(Progression().GetPosition(), stood);
      EXPECT_EQ(Progression().GetTotalMarks(), stars);
      EXPECT_EQ(Progression().IsLeagueOpen(), wasMaxed);
      EXPECT_EQ(Progression().GetMapPosition(), stood);
    }
  }
}

TEST_F(ShortProgression, StarsThatAreWonWhileAStageIsMissingCountOnce) {
  // Lacks {1, 1, 2}, where 4 stars stand, so the player waits in {1, 1, 1} in the meantime.
  const Way older = {{{3}, {5}}, {{4, 6}}};
  StartOn(NEWEST);
  Progression().AddMarks(4, /*saveUser=*/true);
  for (int stars = 5; stars <= 6; ++stars) {
    StartOn(older);
    EXPECT_EQ(Progression().AddMarks(1, /*saveUser=*/true), 1);
    // A second start on the same document must not add the new star to the remembered ones again.
    StartOn(older);
    StartOn(NEWEST);
    EXPECT_EQ(Progression().GetTotalMarks(), stars);
  }
  EXPECT_EQ(Progression().GetPosition(), (Position{1, 2, 1}));

  // This one lacks {1, 2, 1}, where the player now stands, so they wait in {1, 1, 2}. Three stars
  // finish that and two go into the next world. Back on the full document they are not returned to
  // the scene they went past.
  StartOn({{{3, 3}}, {{4, 6}}});
  Progression().AddMarks(3 + 2, /*saveUser=*/true);
  StartOn(NEWEST);
  EXPECT_EQ(Progression().GetPosition(), (Position{2, 1, 1})) << "who has come past it goes on from there";
  EXPECT_EQ(Progression().GetMarks(), 2);
}

TEST_F(ShortProgression, WhoIsPutBackOnPurposeStaysThere) {
  // Different ways of lowering progress, all of which must drop the remembered place; otherwise
  // the next start on the full document would bring the 17 stars back.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"debug dialog", [] { Progression().ResetProgression(); }},
      {"condition", [] { EXPECT_TRUE(Condition("Scene", R"("scene": 2)")->TryInvalidate()); }},
      {"condition on all stars",
       [] { EXPECT_TRUE(Condition("TotalMarks", R"("marks": 3)")->TryInvalidate()); }}};
  for (const auto& [name, putBack] : ways) {
    SCOPED_TRACE(name);
    StartOn(NEWEST);
    Progression().AddMarks(17, /*saveUser=*/true);
    StartOn({{{3, 3}, {3}}});
    putBack();
    const int stars = Progression().GetTotalMarks();
    StartOn(NEWEST);
    EXPECT_EQ(Progression().GetTotalMarks(), stars);
  }
}

TEST_F(ShortProgression, ARefusedPlaceIsNoWayBack) {
  StartOn(NEWEST);
  Progression().AddMarks(17, /*saveUser=*/true);
  StartOn({{{3, 3}, {5}}});
  // There is no world 0, so the call changes nothing. It must not count as a deliberate move
  // either, which would forget the remembered place.
  Progression().SetWorld(0, /*saveUser=*/true);
  StartOn(NEWEST);
  EXPECT_EQ(Progression().GetTotalMarks(), 17);
}

TEST_F(ShortProgression, ValuesOutOfRangeAreRefused) {
  // A refused value leaves the one before it: 1.2 does not replace 0.9, and map stage 0 does not
  // replace 1.
  Progression().SetDifficulty(0.9f, false);
  Progression().SetDifficulty(1.2f, false);
  Progression().SetMapStage(0, false);
  EXPECT_EQ(Progression().AddMarks(0, false), 0);
  EXPECT_EQ(Progression().GetMarksRequired(1, 1, 3), 0);

  EXPECT_EQ(Progression().GetDifficulty(), 0.9f);
  EXPECT_EQ(Progression().GetMapStage(), 1);
  for (const char* line :
       {"Cannot set difficulty; value is invalid.", "Cannot set map stage; value is invalid.",
        "Cannot add marks; marksToAdd is invalid.", "Cannot get marks; stage is out of range 3."})
    EXPECT_TRUE(HasLogged(line)) << line;

  // A step is treated differently from a set: 0.9 + 0.3 is cut to the limit of 1 and not refused.
  Progression().IncrementDifficulty(0.3f, false);
  EXPECT_EQ(Progression().GetDifficulty(), 1);
}

TEST_F(ShortProgression, TheTotalSaysWhichChestIsBeingFilled) {
  const auto asks = [](bool current) {
    const auto chest = Progression().GetRewardChestConfig(current);
    return chest ? chest->amountRequired : 0;
  };
  // The chests ask for 4, 3 and 5, so they are full at 4, 7 and 12 stars; the null between the
  // first two counts for nothing. At 15 the last chest is still the current one and the 3 is still
  // the one before it.
  for (const auto& [stars, current, before] : {std::tuple{3, 4, 0}, {4, 3, 4}, {7, 5, 3}, {15, 5, 3}}) {
    Progress::GoToStars(stars);
    EXPECT_EQ(asks(true), current) << stars;
    EXPECT_EQ(asks(false), before) << stars;
  }
}

TEST_F(ShortProgression, ConditionsCompareAndCanBeForced) {
  // Two finished stages of 3 and 4 marks held make a total of 10.
  Put({1, 2, 1}, 4);
  EXPECT_FALSE(Condition("World", R"("world": 2)")->Check());
  EXPECT_TRUE(Condition("Scene", R"("scene": 2, "comparisonType": "eq")")->Check());
  EXPECT_TRUE(Condition("TotalMarks", R"("marks": 10, "comparisonType": "eq")")->Check());

  // To make "more than 3" false, the marks go down to 3, the highest number that fails it, and no
  // further.
  EXPECT_TRUE(Condition("Marks", R"("marks": 3, "comparisonType": "gt")")->TryInvalidate());
  EXPECT_EQ(Progression().GetMarks(), 3);

  // Twelve stars are the 11 of the first three stages and one in the fourth.
  const auto twelve = Condition("TotalMarks", R"("marks": 12)");
  EXPECT_TRUE(twelve->TryValidate());
  EXPECT_EQ(Progression().GetPosition(), (Position{2, 1, 1}));
  EXPECT_EQ(Progression().GetMarks(), 1);
  EXPECT_EQ(twelve->Localize(), "Earn 12 stars");

  // A condition without its value cannot be judged; it counts as not met and says so in the log.
  EXPECT_FALSE(Condition("Stage", R"("comparisonType": "lt")")->Check());
  EXPECT_TRUE(HasLogged(R"(Cannot check ProgressionStagePrerequisite; "stage" field is not set.)"));
}

TEST_F(ShortProgression, ForcingItNotToBeCompleteStartsItAgain) {
  Progress::GoToLeague();
  // The condition asks that the progression is not complete. Meeting it takes a reset of
  // everything, the count of finished levels included.
  const auto unfinished = Condition("Maxed", R"("value": false)");
  EXPECT_FALSE(unfinished->TryInvalidate());
  EXPECT_TRUE(unfinished->TryValidate());

  EXPECT_EQ(Progression().GetTotalMarks(), 0);
  EXPECT_TRUE(Progression().GetRevealStage());
  EXPECT_EQ(CrossLevelManager::instance().GetCoreLevelsCompleted(), 0);
}

TEST(ProgressionData, EveryStageHasLevelsAndEveryChestTheSameReward) {
  Stage stage;
  stage.Start();
  const auto& progression = ProgressionManager::instance();

  int stages = 0;
  // Follows the order of the stages from the first until the next position is no longer a valid
  // one. A change in the number of stages has to be matched in the 48 below.
  for (Position at; progression.IsValidProgressionLevel(at.world, at.scene, at.stage);
       at = progression.GetNextPosition(at)) {
    ++stages;
    EXPECT_TRUE(CrossLevelManager::instance().levelsDifficultyConfig->GetStageDifficultyConfig(
        at.world, at.scene, at.stage))
        << "stage " << stages;
  }
  EXPECT_EQ(stages, 48);

  const auto chests = progression.GetRewardChestConfigs();
  for (const auto& chest : chests) EXPECT_EQ(chest->reward->Summarize(), chests[0]->reward->Summarize());
}

TEST(ProgressionData, TheLeagueStaysOpenInTheOtherStyle) {
  Stage stage;
  stage.Start();
  Progress::GoToLeague();
  // Changes the style of an existing save, since the variant is assigned before the restart and
  // the progress stays.
  const auto startIn = [&](const char* style) {
    AssignVariant("PlayStyle", style);
    stage.Quit().Start();
    EXPECT_TRUE(ProgressionManager::instance().ProgressionMaxed()) << style;
  };
  startIn("Collect");
  startIn("Combos");

  // This time the save has no share to carry over, so the tutorial flag is set, and the player
  // must still count as through.
  startIn("Collect");
  UserManager::instance().SetFlag("Tutorial_LeagueEnabled", true);  // Quill has told of it at home
  ProgressionManager::instance().GetProgression()->marksShare = 0;  // as in older saves
  startIn("Combos");
}

/// Whether it begins in the same style of play, or in the other one and back.
TEST(ProgressionData, WhateverWasWonTheNextStartFindsItAsItWas) {
  Stage stage;
  stage.Start();
  auto& progression = ProgressionManager::instance();
  // Stands in for a restart without the cost of one: it swaps the contents of the configuration,
  // sends the save through JSON as storage would, and initializes the manager again. It returns
  // the save as text, so any field that differs shows up.
  const auto startIn = [&](const ProgressionConfig& style) {
    *progression.config() = style;
    // A reference to the user's own pointer, so the text returned at the end comes from whatever
    // model it holds after the initialization.
    auto& saved = UserManager::instance().GetUser()->progression;
    saved = ReadJson<ProgressionModel>(WriteJson(*saved));
    progression.StartRoutine(progression.Reset(/*initialize=*/true));
    return WriteJson(*saved);
  };
  // Both are copies, because startIn overwrites the configuration that the manager holds.
  const ProgressionConfig combos = *progression.config();
  const ProgressionConfig collect =
      *ConfigManager::instance().GetConfig<ProgressionConfig>("config", "CollectProgressionConfig");
  for (const auto& [own, other] : {std::pair(combos, collect), {collect, combos}}) {
    progression.ResetProgression();
    startIn(own);
    for (int win = 0; !progression.ProgressionMaxed(); ++win) {
      const bool collects = progression.IsUsingLevelsAsMarks();
      SCOPED_TRACE(testing::Message() << (collects ? "Collect" : "Combos") << ", win " << win);
      // In Combos the stars go 1, 2, 3 and round again, so stages are left at many different
      // shares.
      CoreCrossWin::Book({}, win * 7 % 50, collects ? 1 : 1 + win % 3, "");
      const std::string saved = WriteJson(*progression.GetProgression());
      ASSERT_EQ(startIn(own), saved);
      startIn(other);
      // Makes sure that the other style was really in force; otherwise the way there and back
      // would prove nothing.
      ASSERT_NE(progression.IsUsingLevelsAsMarks(), collects);
      ASSERT_EQ(startIn(own), saved);
    }
  }
}

TEST(ProgressionData, TheOtherStyleCountsLevelsAlongTheSameStages) {
  Stage stage;
  // Assigned before the first start, so that the game comes up in this style at once.
  AssignVariant("PlayStyle", "Collect");
  stage.Start();
  Progress::GoToLeague();

  EXPECT_TRUE(ProgressionManager::instance().IsUsingLevelsAsMarks());
  EXPECT_TRUE(CrossLevelManager::instance().CheckObjectivePrerequisites());
  EXPECT_EQ(ProgressionManager::instance().GetPosition(), (Position{3, 4, 4}));
  EXPECT_NEAR(ProgressionManager::instance().GetTotalMarks(), 300, 15);
}

}  // namespace
