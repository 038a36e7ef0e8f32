/*
 * Checks which difficulty bucket a level comes from, how levels made beforehand are handed out,
 * how ranks follow from the word count, and what the generator does when a bucket asks for too
 * much. Most tests amend data files on a Stage, start it, move the player with Progress and ask
 * through LevelRequest, which drives the one shared CrossLevelManager. Used levels and keys carry
 * over from one supply to the next, so the order of requests within a test matters. The
 * LevelGeneration fixture cuts the tables down to a single bucket, and its tests ask in event mode
 * to get past the levels made beforehand.
 */
#include <set>

#include "crossword/grid/CrossGrid.h"
#include "crossword/level/CrossLevelGenerator.h"
#include "crossword/level/LevelRequest.h"
#include "crossword/level/Progress.h"
#include "economy/Economy.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaPlateManager.h"
#include "save/user/UserManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

using namespace testing;

constexpr const char* CONFIG = "data/config/CrossLevelsConfig.json";
constexpr const char* TABLES = "data/config/cross_levels/difficulties.json";

CrossLevelManager& Levels() {
  return CrossLevelManager::instance();
}

// The raw tag as saved for the user: a JSON array of keys such as ["First"], so the tests compare
// it as text.
std::string UsedKeys() {
  return UserManager::instance().GetTag(PreGeneratedLevels::USED_PREGENERATED_LEVEL_KEYS_TAGNAME);
}

// --- buckets

TEST(DifficultyTables, GiveTheLastBucketThatIsNotTooHard) {
  // The null entry must be passed over without ending the search, or 0.45 could not reach the
  // bucket of 0.3 behind it.
  const auto tables = ReadJson<CrossLevelsDifficultyConfig>(R"({
    "levelDifficulties": [{ "levelDifficulty": 0 }, null, { "levelDifficulty": 0.3 }, { "levelDifficulty": 0.6 }],
    "timedLevelDifficulties": [{ "level": 3 }, { "level": 5 }, { "level": 10 }] })");

  // A wish below the first bucket still gets the first. 0.7f - 0.4f comes out slightly below 0.3f,
  // yet must count as 0.3, so the lookup has to allow for rounding.
  for (const auto& [wanted, got] :
       {std::pair{-0.2f, 0.f}, {0.29f, 0}, {0.7f - 0.4f, 0.3f}, {0.45f, 0.3f}, {0.9f, 0.6f}})
    EXPECT_EQ(tables->GetLevelDifficultyConfig(wanted)->levelDifficulty, got) << wanted;
  // The timed buckets follow the same rule by level: 7 lies between 5 and 10 and gets 5, while 1
  // lies below them all and gets 3.
  for (const auto& [wanted, got] : {std::pair{1, 3}, {5, 5}, {7, 5}, {12, 10}})
    EXPECT_EQ(tables->GetTimedLevelDifficultyConfig(wanted)->level, got) << wanted;
  EXPECT_EQ(CrossLevelsDifficultyConfig().GetLevelDifficultyConfig(0), nullptr);
}

TEST(DifficultyTables, TheLeagueLoopsAroundALinearCurve) {
  // Builds a fresh table for each call, with a curve of the given kind that climbs from 0 at x = 0
  // to 1 at lastX. A missing bucket becomes -1, which no bucket here has as its difficulty.
  const auto difficultyAfter = [](int wins, const std::string& kind, const std::string& lastX) {
    const auto bucket = ReadJson<CrossLevelsDifficultyConfig>(R"({
      "levelDifficulties": [{ "levelDifficulty": 0 }, { "levelDifficulty": 0.4 }, { "levelDifficulty": 1 }],
      "shouldLoopLeagueDifficulty": true,
      "leagueLevelDifficultyByLevelInterpolation": { "$type": ")" +
                                                              kind + R"(Interpolation",
        "points": [{ "x": 0, "y": 0 }, { "x": )" + lastX + R"(, "y": 1 }] } })")
                            ->GetLeagueLevelDifficultyConfig(wins);
    return bucket ? bucket->levelDifficulty : -1;
  };
  // The curve is 50 wins long, so 120 wins stand at 20 on the third lap: 20 / 50 = 0.4, just
  // enough for the middle bucket. With 119 wins it is 19 / 50 = 0.38, which falls back to 0.
  EXPECT_EQ(difficultyAfter(120, "Linear", "50"), 0.4f);
  EXPECT_EQ(difficultyAfter(119, "Linear", "50"), 0);
  // A curve shorter than one win cannot be looped in whole wins; the hardest bucket is expected
  // here.
  EXPECT_EQ(difficultyAfter(120, "Linear", "0.5"), 1);
  EXPECT_EQ(difficultyAfter(120, "Step", "50"), -1);
}

TEST(LevelSupply, AnEasierLevelFollowsAHardOneAndAnEmptyPurseIsSparedIt) {
  Stage stage;
  stage.Start();
  // Going to the level comes first and setting the purse second, so that each call fixes both the
  // place and the gems before the bucket is looked up.
  const auto hardestWord = [](int level, int gems) {
    Progress::GoToLevel(level);
    SetAmount("Premium", gems);
    return Levels().GetCurrentCoreLevelDifficultyConfig()->maxWordDifficulty;
  };
  // Each hard level is tried three ways: with a full purse it allows words above 0.3, while the
  // next level, or the same one without gems, stays below that.
  for (const int hard : {30, 52, 132, 202}) {
    EXPECT_GT(hardestWord(hard, 1000), 0.3f) << hard;
    EXPECT_LT(hardestWord(hard + 1, 1000), 0.3f) << hard;
    EXPECT_LT(hardestWord(hard, 0), 0.3f) << hard;
  }
  EXPECT_EQ(UserManager::instance().GetCounter("CoreCrossDifficultyOffset_Breather"), 3);
}

// --- levels made beforehand

TEST(LevelSupply, TheOpeningLevelsComeOnceEachWhateverRestartsComeBetween) {
  Stage stage;
  stage.Start();
  // Counts the levels behind all keys of the first bucket, so the test keeps up when the data
  // gains or loses some.
  size_t openingLevels = 0;
  for (const std::string& key : Levels().GetCurrentCoreLevelDifficultyConfig()->preGeneratedLevelKeys)
    openingLevels += Levels().GetPreGeneratedLevels().GetLevels(key).size();

  std::set<std::string> plates;
  for (size_t level = 1; level <= openingLevels; ++level) {
    // Quitting and starting again in the middle shows that the used levels are saved with the user
    // and not merely held in memory.
    if (level == 6 || level == 15) stage.Quit().Start();
    const auto supplied = LevelRequest().Supply(stage);
    // An assertion, since a level from elsewhere would make the remaining rounds meaningless.
    ASSERT_THAT(Levels().GetPreGeneratedLevels().GetUsedLevels("All"), Contains(supplied.level)) << level;
    EXPECT_EQ(supplied.plate->GetLetterCount(), level <= 2 ? 3 : 4);
    plates.insert(supplied.plate->letters);
    Levels().DidCompleteLevel(1);
  }
  // The set drops duplicates, so it reaches the full count only if no ring of letters came twice.
  EXPECT_THAT(plates, SizeIs(openingLevels));
  // With the opening levels used up, the next supply comes from elsewhere, recognisable by its
  // five letters.
  EXPECT_EQ(LevelRequest().Supply(stage).plate->GetLetterCount(), 5);
}

TEST(LevelSupply, EveryLevelSaysHowHardItsBucketIs) {
  Stage stage;
  stage.Start();
  for (const auto& [level, difficulty] : {std::pair(5, 0.f), {21, 0.2f}, {30, 0.3f}, {150, 0.6f}}) {
    Progress::GoToLevel(level);
    // Level 30 is one of the hard ones for a full purse, as the breather test shows; an empty
    // purse keeps it in its ordinary bucket of 0.3.
    SetAmount("Premium", 0);
    EXPECT_EQ(LevelRequest().Supply(stage).level->difficulty, difficulty) << level;
  }
  // In event mode the request itself names the difficulty, so the player's level plays no part.
  EXPECT_EQ(LevelRequest(CrossMode::Event, 0.8f).Supply(stage).level->difficulty, 0.8f);
}

TEST(LevelSupply, OnlyTheLastKeyStartsOverAndNeverWithThePlateJustPlayed) {
  Stage stage;
  stage.Amend(TABLES, R"({ "levelDifficulties": [
    { "preGeneratedLevelKeys": ["First", "Short"], "reusePreGeneratedLevels": true }] })");
  stage.Start();

  // The keys are used in their order, so the first level is the one from First.
  std::string last = LevelRequest().Supply(stage).level->plate;
  EXPECT_EQ(last, "LOW");
  for (int level = 0; level < 40; ++level) {
    const std::string plate = LevelRequest().Supply(stage).level->plate;
    // std::exchange hands the previous plate to the matcher and stores the new one for the next
    // round, so each plate is compared with its direct predecessor.
    EXPECT_THAT(plate, AllOf(Ne("LOW"), Ne(std::exchange(last, plate))));
  }
  // First is spent for good, while Short, being the last key, starts over and is therefore not
  // listed as used.
  EXPECT_EQ(UsedKeys(), R"(["First"])");
}

TEST(LevelSupply, ALevelThatTheCatalogueCannotPlayIsReportedAndAnotherOfItsKeyComes) {
  Stage stage;
  // TEAM is no plate of the catalogue, and LOW has no letters for CAT. Only MATE can be played,
  // since its letters also spell TEAM.
  stage.Provide("data/config/cross_levels/opening_1.json", R"([
    { "plate": "TEAM", "objectiveWords": [{ "word": "TEAM" }] },
    { "plate": "LOW", "objectiveWords": [{ "word": "CAT" }] },
    { "plate": "MATE", "objectiveWords": [{ "word": "TEAM" }] }])");
  stage.Start();

  // This request comes before any core supply, so the check after it sees tags that only the event
  // mode could have changed.
  LevelRequest(CrossMode::Event).Supply(stage);
  EXPECT_EQ(UsedKeys(), "") << "only the core mode has them";
  EXPECT_EQ(LevelRequest().Supply(stage).level->plate, "MATE");
  // The one playable level is used now, so the supply has to move on and not offer it again.
  EXPECT_NE(LevelRequest().Supply(stage).level->plate, "MATE");
  EXPECT_TRUE(HasLogged("Cannot play the level TEAM of First; there is no such plate."));
  EXPECT_TRUE(HasLogged("Cannot play the level LOW of First; its plate lacks one of its words."));
}

TEST(LevelSupply, AKeyThatStartsOverRepeatsNoPlateBeforeAllHaveCome) {
  Stage stage;
  stage
      .Amend(TABLES, R"({ "levelDifficulties": [
    { "preGeneratedLevelKeys": ["Short"], "reusePreGeneratedLevels": true }] })")
      .Start();
  // Marks the only key as used by hand, so the very first request already has to start it over.
  UserManager::instance().SetTag(PreGeneratedLevels::USED_PREGENERATED_LEVEL_KEYS_TAGNAME, R"(["Short"])");

  std::set<std::string> all, played;
  for (const auto& level : Levels().GetPreGeneratedLevels().GetLevels("Short")) all.insert(level->plate);
  // Draws exactly as many levels as there are different plates; a single repeat would leave
  // another plate out and make the sets differ.
  for (size_t i = 0; i < all.size(); ++i) played.insert(LevelRequest().Supply(stage).level->plate);
  EXPECT_EQ(played, all);
}

// --- ranks

TEST(LevelSupply, RanksFollowTheScoreOfAnUnbrokenStreak) {
  Stage stage;
  stage.Amend(CONFIG, R"({ "levelRankPercentages": [0.5, 0.75, 0.9] })").Start();
  // Builds a level of so many words, the last of them a challenge, and returns its three ranks
  // with the highest possible score appended as a fourth number.
  const auto ranksOf = [](int wordCount) {
    CrossLevelConfig level;
    for (int i = 0; i < wordCount; ++i)
      level.objectiveWords.emplace_back(std::make_shared<CrossWordConfig>())->word = std::to_string(i);
    level.challengeWords = {level.objectiveWords.back()};
    Levels().SetLevelRanksForConfig(level);
    level.ranks.push_back(level.maxRank);
    return level.ranks;
  };

  Levels().config->maxCombo = 2;
  // Six words score 1 + 2 + 3 + 3 + 3 + 3 = 15 when the streak bonus stops at 2. The upper ranks
  // are 0.75 and 0.9 of that, rounded up: 11.25 gives 12 and 13.5 gives 14. The first is the word
  // count, 6, and not half the score.
  EXPECT_THAT(ranksOf(6), ElementsAre(6, 12, 14, 15));
  Levels().config->maxCombo = 0;
  // Without a bonus the best score is 6, so 4.5 becomes 5 and 5.4 becomes 6. The first rank stays
  // at the word count, even above the second.
  EXPECT_THAT(ranksOf(6), ElementsAre(6, 5, 6, 6));
  Levels().config->comboModePrereqs = {ReadJson<IPrerequisite>(R"({ "$type": "DisabledPrerequisite" })")};
  // With combo mode disabled the first rank is half the word count, with halves going to the even
  // number: 3.5 gives 4, and 2.5 below gives 2.
  EXPECT_THAT(ranksOf(7), ElementsAre(4, -1, 0, 0));
  EXPECT_THAT(ranksOf(5), ElementsAre(2, -1, 0, 0));
}

// --- generating

TEST(LevelSupply, ARegularPlayerOfTheTimedRunRarelyMeetsLettersAgain) {
  Stage stage;
  stage.Start();
  std::set<std::string> known;
  int dealt = 0, knownAlready = 0;
  for (int run = 1; run <= 20; ++run) {
    AlphaPlateManager::instance().ResetAllUsedPlates();  // the game was closed
    for (const int level : {0, 1, 2, 3}) {
      const auto supplied = LevelRequest(CrossMode::Timed, float(level)).Supply(stage);
      const bool isNew = known.insert(supplied.plate->letters).second;
      // The first ten runs only teach the player the letters. The ten after them deal 4 levels
      // each, 40 in all, of which at most 12 may be familiar.
      if (run <= 10) continue;
      ++dealt;
      knownAlready += !isNew;
    }
  }
  EXPECT_LT(knownAlready, dealt / 3);
}

class LevelGeneration : public Test {
 protected:
  /// With this as the only bucket.
  void Start(const std::string& members) {
    // The tables are amended before the stage starts. The average difficulty is capped at 1 so
    // that it does not get in the way of the limits a test sets in members.
    stage.Amend(TABLES, R"({ "levelDifficulties": [{ "maxAverageWordDifficulty": 1, )" + members + "}] }")
        .Start();
    Levels().DEBUG_MODE = true;
    // Drops what was logged while starting, so that HasLogged finds only lines from the supply
    // under test.
    ForgetLogged();
  }
  CrossLevelManager::Entry Supply() { return LevelRequest(CrossMode::Event).Supply(stage); }

  // Replaces the word grades with a handful of known ones and empties the other two files, so the
  // choices can be worked out by hand. The tests call it before Start.
  void GradeWords() {
    stage.Provide("data/config/words/words_1.json", R"({ "PEAT": 0.35, "APT": 0.25, "ERA": 0.2, "PEAR": 0.15,
                                                         "STONE": 0.1, "AT": 0.05, "EAT": 0.05, "TAPE": 0.05 })");
    for (const char* file : {"data/config/words/words_2.json", "data/config/words/words_3.json"})
      stage.Provide(file, "{}");
  }
  // Runs only the choice of words for the fixture's single bucket, without searching for a plate
  // or laying out a grid.
  static CrossLevelGenerator::WordChoice Choose(AlphaPlateConfig::Words words) {
    return CrossLevelGenerator(*Levels().levelsDifficultyConfig->levelDifficulties[0])
        .ChooseWords({"", std::move(words)});
  }

  Stage stage;
};

TEST_F(LevelGeneration, RelaxesThePlateThenTheWordsAndGivesUp) {
  // Quits the stage after each supply, so that the next call can start it again with other tables.
  const auto supply = [&](const std::string& members) {
    Start(R"("minPlateSize": 4, "maxPlateSize": 4, "minWords": 1, "maxWords": 50, )" + members);
    const auto supplied = Supply();
    stage.Quit();
    return supplied;
  };
  // Four letters cannot spell a word of five, so the plate grows to five although the bucket says
  // four.
  EXPECT_EQ(supply(R"("minWordLength": 5, "maxWordDifficulty": 1)").plate->GetLetterCount(), 5);
  // Seven letters do not fit on the ring of six that comes back, so here the word length has to
  // give way as well.
  EXPECT_EQ(supply(R"("minWordLength": 7, "maxWordDifficulty": 1)").plate->GetLetterCount(), 6);
  EXPECT_FALSE(supply(R"("minWordLength": 3)")) << "no word is that easy";
  EXPECT_TRUE(HasLogged("Could not get a level!"));
}

TEST_F(LevelGeneration, ANearMissIsFinishedOnItsOwnGrid) {
  Start(R"("minPlateSize": 6, "maxPlateSize": 6, "minWords": 5, "maxWords": 4, "minChallengeWords": 2,
           "minWordLength": 3, "maxWordDifficulty": 1)");  // no count is right
  LevelRequest request(CrossMode::Event);
  // Compares the entries by identity: the grid handed to the screen must hold the level's own
  // entries, or mechanics placed on them would miss the level.
  request.placeMechanics = [](CrossLevelConfig& level, const CrossGrid& grid) {
    for (const auto& entry : level.objectiveWords) EXPECT_EQ(grid.GetWord(entry->word)->config, entry);
  };

  const auto level = request.Supply(stage).level;
  ASSERT_TRUE(level);
  // Builds the grid anew from the finished level alone, which shows that the stored positions
  // suffice to read every word.
  const CrossGrid grid(*level);
  EXPECT_THAT(grid.GetChallengeCrossWords(), SizeIs(2));
  EXPECT_FALSE(grid.IsChallengeWord(*grid.GetWord(level->firstObjective)));
  for (const auto& word : grid.GetAllCrossWords()) EXPECT_EQ(grid.Read(*word), word->word);
}

TEST_F(LevelGeneration, TheLongestWordsLeadAndTheHardestOthersAreChallenges) {
  GradeWords();
  Start(R"("minWords": 1, "minChallengeWords": 2, "minWordLength": 3, "maxWordDifficulty": 0.26)");
  // AT is too short and PEAT, at 0.35, too hard. Of the five left, APT (0.25) and ERA (0.2) are
  // the hardest and become the challenges. STONE leads as the longest, and the others keep the
  // order in which they were given.
  const auto words = Choose({"AT", "EAT", "STONE", "PEAR", "ERA", "APT", "PEAT"});
  EXPECT_THAT(words.objectives, ElementsAre("STONE", "EAT", "PEAR"));
  EXPECT_THAT(words.challenges, ElementsAre("ERA", "APT"));
}

TEST_F(LevelGeneration, TheLongestWordStaysWhenItIsTheEasiest) {
  GradeWords();
  Start(R"("minWordLength": 3, "maxWordDifficulty": 0.26)");
  // TAPE is the easiest at 0.05, but as the longest it moves to the front instead of being left
  // out. In the next line all three words are equally long, and one of them goes.
  EXPECT_THAT(Choose({"APT", "ERA", "TAPE"}).objectives, ElementsAre("TAPE", "APT", "ERA"));
  EXPECT_THAT(Choose({"APT", "ERA", "EAT"}).objectives, SizeIs(2));
}

TEST_F(LevelGeneration, ASupplyThatIsCutOffBlocksNoLaterOne) {
  // Three letters cannot spell a word of seven, so the first attempts fail and the routine is
  // still busy when it is stopped.
  Start(R"("minPlateSize": 3, "maxPlateSize": 3, "minWordLength": 7)");
  LevelRequest request(CrossMode::Event);
  Log::Lines().Add(request, [](const LogLine&) { Clock::Advance(1); });  // each attempt uses up its frame
  // Started by hand, because LevelRequest::Supply returns only once the generating is over.
  RoutineHandle supply =
      Levels().StartRoutine(Levels().GetCrossword(request, std::make_shared<CrossLevelManager::Entry>()));
  ASSERT_TRUE(Levels().IsGeneratingLevel());

  // Stopping the routine must also clear the manager's busy state, or whoever waits for it to be
  // idle would wait forever.
  supply.Stop();
  EXPECT_FALSE(Levels().IsGeneratingLevel());
}

TEST(LevelSupply, AStageWithoutAnEntryGetsNoLevel) {
  Stage stage;
  // Sets the entry for world 1, scene 1, stage 2 to null. The core mode then gets nothing there,
  // while the timed mode does not depend on the stage.
  stage.Amend(TABLES, R"({ "stageDifficultyConfigs": { "1": { "1": { "2": null } } } })").Start();
  Progress::GoTo({1, 1, 2});
  EXPECT_FALSE(LevelRequest().Supply(stage));
  EXPECT_TRUE(LevelRequest(CrossMode::Timed).Supply(stage));
}

}  // namespace
