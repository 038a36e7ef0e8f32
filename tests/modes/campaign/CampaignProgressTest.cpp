/*
 * Checks how the campaign records ranks and scores, opens levels, moves the selection, picks the
 * difficulty of plates and posts to its leaderboards. The fixture puts a small config of two
 * worlds in place before a test calls Begin. Its levels are named by single letters, so a whole
 * state can be compared as one short string. The tests then drive the managers directly; only the
 * one about posting a win opens a board.
 */
#include "modes/campaign/CampaignFixture.h"
#include "modes/campaign/progress/CampaignAlphaPlateDifficultyManager.h"
#include "modes/campaign/progress/CampaignLeaderboardManager.h"
#include "save/user/UserModel.h"
#include "stage/Services.h"

namespace {

struct CampaignProgress : CampaignFixture {
  CampaignProgress() {
    // Garden holds levels a to e in stages of 2, 1 and 2, and Forest f to j in a single stage. The
    // most that can be earned is 5 * 3 + 5 * 2 = 25.
    stage.Amend("data/config/CampaignProgressConfig.json", R"({ "worlds": [
      { "name": "Garden", "ranksPerLevel": 3, "stages": [["a", "b"], ["c"], ["d", "e"]] },
      { "name": "Forest", "ranksPerLevel": 2, "stages": [["f", "g", "h", "i", "j"]] }] })");
  }

  // Joins the names of the open levels in the order of the config, so "af" means that just the
  // first level of each world is open.
  static std::string OpenLevels() {
    std::string names;
    for (const auto& world : Progress().config()->worlds)
      for (int stage = 0; stage < world->GetStageCount(); ++stage)
        for (int level = 0; level < world->GetLevelCount(stage); ++level)
          if (Progress().IsLevelUnlocked(world->name, stage, level))
            names += world->GetLevelName(stage, level);
    return names;
  }
};

TEST_F(CampaignProgress, AMarkOpensTheNextLevelOfItsWorld) {
  Begin();
  EXPECT_EQ(OpenLevels(), "af");
  EXPECT_TRUE(Progress().GetProgressModel()->worlds.empty()) << "asking creates nothing";

  // The steps build on one another. Rank 0 on a opens nothing and rank 1 opens b. As b ends its
  // stage, a rank there opens c and lifts the highest stage to 1, and c does the same for d and
  // stage 2.
  for (const auto& [stageIndex, level, rank, open, highestStage] :
       {std::tuple{0, 0, 0, "af", 0}, {0, 0, 1, "abf", 0}, {0, 1, 3, "abcf", 1}, {1, 0, 2, "abcdf", 2}}) {
    Progress().UpdateLevelProgress("Garden", stageIndex, level, rank, 100);
    EXPECT_EQ(OpenLevels(), open);
    EXPECT_EQ(Progress().GetHighestUnlockedStageIndex("Garden"), highestStage);
  }
  // A world that the config does not know has no highest stage and no open level.
  EXPECT_EQ(Progress().GetHighestUnlockedStageIndex("Desert"), -1);
  EXPECT_FALSE(Progress().IsLevelUnlocked("Desert", 0, 1));
}

TEST_F(CampaignProgress, TheBestRankAndTheBestScoreAreKeptApartAndSurviveAKill) {
  Begin();
  Progress().UpdateLevelProgress("Forest", 0, 1, 1, 50);
  // The same level is finished twice, with rank 2 and 400 points, then with rank 1 and 500. Each
  // value keeps its own best, which leaves rank 2 beside 500.
  Progress().UpdateLevelProgress("Forest", 0, 4, 2, 400);
  Progress().UpdateLevelProgress("Forest", 0, 4, 1, 500);
  Progress().UpdateLevelProgress("Garden", 1, 0, 3, 7);
  KillAndRelaunch();

  // Levels 0, 2 and 3 have not been played and are stored as empty objects, since a level's place
  // in the list is its index.
  ExpectJson(
      ReadJsonValue(Stored("user"))["campaignProgress"]["worlds"]["Forest"],
      R"({ "stages": [{ "levels": [{}, { "rank": 1, "score": 50 }, {}, {}, { "rank": 2, "score": 500 }] }] })");
  // Forest has 50 + 500 points and 1 + 2 ranks; Garden's 3 bring the total of ranks to 6.
  EXPECT_EQ(Progress().GetTotalScoreForWorld("Forest"), 550);
  EXPECT_EQ(Progress().GetEarnedRankForWorld("Forest"), 3);
  EXPECT_EQ(Progress().GetEarnedRank(), 6);
  EXPECT_EQ(Progress().GetMaxRank(), 25);
}

TEST_F(CampaignProgress, TheSelectionMovesThroughStagesAndWorldsAndStopsAtTheEnd) {
  Begin();
  // With the reveal of stage 2 already seen, no mark follows c. The marks that remain stand after
  // b, before stage 1, and after e, before Forest.
  Progress().SetStageRevealSeen("Garden", 2, /*hasSeen=*/true);
  std::string way;  // with a ! where a stage is still to be revealed
  // The selection moves on after each reading. There are ten levels, so the eleventh reading finds
  // j again.
  for (int step = 0; step < 11; ++step, Selection().SelectNextLevel())
    way += Selection().GetSelectedLevelName() + (Selection().CanSeeNextStageUnlock() ? "!" : "");
  EXPECT_EQ(way, "ab!cde!fghijj");

  // An unknown world leaves the selection alone, choosing the current world again keeps its level,
  // and changing to the other world starts at that one's first level.
  for (const auto& [world, selected] : {std::pair{"Desert", "j"}, {"Forest", "j"}, {"Garden", "a"}}) {
    Selection().SelectWorld(world);
    EXPECT_EQ(Selection().GetSelectedLevelName(), selected);
  }
}

TEST_F(CampaignProgress, ADeveloperOpensLevelsWithoutSpoilingARecord) {
  Begin();
  Progress().UpdateLevelProgress("Garden", 0, 0, 3, 400);
  // Opening d opens what lies before it as well, here b and c, but not e behind it.
  Progress().UnlockLevel("Garden", 2, 0);
  EXPECT_EQ(OpenLevels(), "abcdf");
  Progress().UnlockAllLevels();
  EXPECT_EQ(OpenLevels(), "abcdefghij");
  // Level a keeps its 3 and b counts 1 for having been opened, which makes 4. Opening adds no
  // points, so the score stays at 400.
  EXPECT_EQ(Progress().GetEarnedRankForStage("Garden", 0), 4);
  EXPECT_EQ(Progress().GetTotalScoreForWorld("Garden"), 400);
  EXPECT_TRUE(Progress().HasSeenStageReveal("Forest", 0));
  Progress().ResetAllLevels();
  EXPECT_EQ(OpenLevels(), "af");
}

TEST_F(CampaignProgress, LevelsAreNumberedThroughTheirWorldAndStagesMayHaveNames) {
  Begin();
  // Stages 0 and 1 hold 2 + 1 levels, so the second level of stage 2 is number 5.
  EXPECT_EQ(Progress().LocalizeLevel("Garden", 2, 1), "Wild Garden 5");
  EXPECT_EQ(Progress().LocalizeStage("Garden", 1), "The Rockery");
  // A stage that has no name of its own is called by its world and its number, counted from 1.
  EXPECT_EQ(Progress().LocalizeStage("Garden", 3), "Wild Garden: stage 4");
}

TEST_F(CampaignProgress, TheFallbackServesALevelWithoutADocumentButNoneWithoutAName) {
  Begin();
  ExpectError("Failed to load config");
  EXPECT_FALSE(Selection().GetLevelConfig("a", /*allowDefault=*/false));
  // The level selected at the start is a, which has no document, so the selection is served with
  // the default level.
  EXPECT_EQ(Selection().GetSelectedLevelConfig(), Selection().GetLevelConfig("default", false));
  // Stage 0 has no level 7 and so no name to look up; the fallback is not used even though it is
  // allowed.
  EXPECT_FALSE(Selection().GetLevelConfig("Garden", 0, 7, /*allowDefault=*/true));
}

TEST_F(CampaignProgress, PlatesFollowTheStagesCurveOrElseTheEasierHalf) {
  stage.Provide("data/config/CampaignAlphaPlateDifficultyConfig.json", R"({
    "defaultDifficultyRange": 4,
    "stageAlphaPlateDifficulty": { "Garden": {
      "0": { "difficultyRange": 2, "difficultyByLevelInterpolation": { "$type": "LinearInterpolation", "points": [
        { "x": 0, "y": 0.5 }, { "x": 2, "y": 5.5 }, { "x": 3, "y": 9.5 }, { "x": 4, "y": 12 }] } },
      "1": { "difficultyByLevelInterpolation": { "$type": "LinearInterpolation", "points": [
        { "x": 0, "y": 3 }, { "x": 9, "y": 7 }] } },
      "2": { "difficultyRange": 1 } } } })");
  Begin();
  const auto range = [] {
    return CampaignAlphaPlateDifficultyManager::instance().GetPlateDifficultyRangeForCurrentLevel();
  };
  // The range lies around the curve's value, half to each side, with its lower end stopped at 0
  // and its upper at 10. Level 0 has 0.5 and width 2: -0.5 becomes 0, up to 1.5. Level 1 lies
  // halfway between the points at 0 and 2, so 3 gives 2 to 4. Stage 1 names no width and takes the
  // default 4: 3 gives 1 to 5.
  for (const auto& [stageIndex, level, expected] : {std::tuple{0, 0, Vector2{0, 1.5f}},
                                                    {0, 1, {2, 4}},
                                                    {0, 3, {8.5f, 10}},
                                                    {0, 4, {11, 10}},
                                                    {1, 0, {1, 5}},
                                                    {2, 0, {0, 5}},
                                                    {3, 0, {0, 5}}}) {
    Selection().SelectLevel(stageIndex, level);
    EXPECT_EQ(range(), expected) << stageIndex << ", " << level;
  }
  Selection().SelectWorld("Forest");
  EXPECT_EQ(range(), (Vector2{0, 5}));
  // Stage 2 has an entry without a curve and gets 0 to 5 silently. Only a stage or a world without
  // an entry is logged.
  EXPECT_THAT(LoggedWarnings(), testing::ElementsAre(testing::HasSubstr("for Garden, stage 3 not found."),
                                                     testing::HasSubstr("for Forest not found.")));
}

// --- the leaderboards

TEST(CampaignLeaderboardScore, PacksMarksBeforeTensOfPoints) {
  // Marks count millions and the points are divided by ten: 36 and 12,345 give 36,000,000 + 1,234,
  // and the last digit is lost on the way back. Points are capped at 999,999 tens and marks at
  // 2,146, which keeps the largest value, 2,146,999,999, below the limit of a 32-bit int. Each cap
  // logs one warning.
  for (const auto [marks, score, packed, scoreBack, warnings] :
       {std::array{36, 12'345, 36'001'234, 12'340, 0},
        {1, 9'999'999, 1'999'999, 9'999'990, 0},
        {1, 10'000'000, 1'999'999, 9'999'990, 1},
        {3'000, 15'000'000, 2'146'999'999, 9'999'990, 2}}) {
    // Warnings are counted for each case, so those of the case before have to go first.
    ForgetLogged();
    EXPECT_EQ(CampaignLeaderboardManager::EncryptScore(marks, score).encryptedValue, packed);
    EXPECT_EQ(CountLogged("value exceeded max value"), warnings);
    const auto unpacked = CampaignLeaderboardManager::DecryptScore(packed);
    EXPECT_EQ(unpacked.GetDecryptedMarksValue(), std::min(marks, 2'146));
    EXPECT_EQ(unpacked.GetDecryptedScoreValue(), scoreBack);
  }
}

TEST_F(CampaignProgress, AWinPostsTheSumsOfItsWorldUnlessThePlayerCheats) {
  // Gives the posting time to reach the server, then looks for this player's row on Garden's
  // board; 0 means that there is none.
  const auto posted = [&] {
    stage.Wait(2);
    Settle();
    for (const auto& row : Server().Store().Board("Campaign_Garden"))
      if (row.PlayFabId == Client().playFabId) return row.StatValue;
    return 0;
  };
  const auto win = [&](int stars) {
    const auto level = Campaign::Draw("F..");
    // Without spare moves, nothing is added to the score that is set for the wanted rank.
    level->moves = 0;
    Play(level).SetScoreToRank(stars);
    Board().ForceWin(/*forceResolve=*/true);
  };
  Begin();
  Progress().UpdateLevelProgress("Garden", 1, 0, 3, 1'234);
  Progress().UpdateLevelProgress("Forest", 0, 0, 2, 999);
  win(2);
  // Five marks are the 3 given to c and the 2 just won. The 223 tens contain c's 1,234 points;
  // Forest's 2 marks and 999 points stay out.
  EXPECT_EQ(posted(), 5'000'223);

  User().SetUserReadOnly(UserReadOnlyModel::UnPack({{"isCheater", "true"}}));
  // A third star would raise the marks to 6, so an unchanged value shows that nothing was posted.
  win(3);
  EXPECT_EQ(posted(), 5'000'223);
}

}  // namespace
