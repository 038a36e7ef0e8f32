/*
 * Checks the levels of the campaign in two ways. The first test reads each level's document in
 * playing order and checks its ranks, objectives and mechanics. The second plays each level
 * several times with seeded chance and asks for enough wins and for a full rank. Both rely on the
 * two constants for the shape of the world, which the first test compares with the config before
 * it goes on.
 */
#include <fmt/ranges.h>

#include <cstdlib>
#include <set>

#include "economy/Entries.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "foundation/util/Lists.h"
#include "modes/campaign/Campaign.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"
#include "plate/mechanics/MechanicManager.h"
#include "stage/Expect.h"

namespace {

constexpr int STAGES = 3, LEVELS_PER_STAGE = 6;

TEST(CampaignLevels, AreSoundAndBringInOneKindOfSlotAtATime) {
  Stage stage;
  stage.Start();
  const auto world = CampaignProgressManager::instance().GetWorldConfig(Campaign::WORLD);
  // Three ranks for each of 18 levels make 54.
  ASSERT_EQ(world->GetMaxRank(), STAGES * LEVELS_PER_STAGE * 3);
  std::vector<std::string> names;
  for (const auto& levels : world->stages) Entries::Append(names, levels);
  // The default level belongs to no stage, so it is added by hand. It comes last and may bring in
  // one new kind at most, like the others.
  names.push_back(CampaignManager::DEFAULT_LEVEL);

  std::set<std::string> kinds, mechanics;
  for (const std::string& name : names) {
    SCOPED_TRACE(name);
    // With the fallback allowed, a level without a document would be answered with the default one
    // and pass unnoticed.
    const auto level = CampaignManager::instance().GetLevelConfig(name, /*allowDefault=*/false);
    ASSERT_TRUE(level);
    EXPECT_EQ(level->GetRankForScore(level->GetMaxScore()), 3);
    EXPECT_TRUE(std::ranges::is_sorted(level->ranks));
    EXPECT_THAT(level->objectives.size(), testing::AnyOf(1, 2, 3));  // what the HUD has room for
    for (const auto& objective : Entries::AllOf<PuzzleLevelObjective>(level->objectives))
      EXPECT_TRUE(Contains(PuzzleLevelObjective::allowedObjectives, objective->name) &&
                  objective->LoadSprite());

    const size_t kindsBefore = kinds.size();
    for (const auto& row : level->rows)
      for (int slot = 0; slot < std::ssize(row); ++slot) {
        if (row[slot].empty()) continue;
        const auto mechanic = MechanicManager::instance().GetPuzzleSlotMechanic(row[slot]);
        EXPECT_TRUE(mechanic->IsAllowedInSlot(slot) && mechanic->GetIcon()) << row[slot];
        // Kinds are counted by class and mechanics by their name in the document, so two names of
        // one class are one kind but two mechanics.
        kinds.insert(ClassName(*mechanic));
        mechanics.insert(row[slot]);
      }
    // The sets live on from level to level, so only what no earlier level has used counts as new.
    // Two new kinds in one level fail.
    EXPECT_LE(kinds.size(), kindsBefore + 1);
  }
  EXPECT_EQ(kinds.size(), 8u);
  EXPECT_EQ(mechanics.size(), MechanicManager::instance().config()->puzzleSlotMechanics->size());
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

struct EveryCampaignLevel : testing::TestWithParam<int> {};

/// To balance a level, play it more often and read the results: RINGSPELL_ATTEMPTS=30. The third star is
/// what this player reaches three times in four, the second four fifths of that, and no win misses the first.
TEST_P(EveryCampaignLevel, IsWonWithCommonWordsOnMostPlates) {
  const char* asked = std::getenv("RINGSPELL_ATTEMPTS");
  // Text that is no number gives 0 attempts. The share of wins then holds as 0 >= 0, but bestRank
  // stays 0 and the test fails.
  const int attempts = asked ? std::atoi(asked) : 4;
  Stage stage;
  stage.Start();
  Clock::SetTimeScale(30);  // every pause of the board is over in a frame

  std::vector<int> scores;
  int bestRank = 0;
  for (int attempt = 0; attempt < attempts; ++attempt) {
    // Level index 2 plays with seeds 200, 201 and so on: a run can be repeated, and up to 100
    // attempts no two levels share a seed.
    Random::Seed(100 * GetParam() + attempt);
    const CampaignLevelScreen& screen =
        Campaign::Play(stage, GetParam() / LEVELS_PER_STAGE, GetParam() % LEVELS_PER_STAGE);
    const bool isWon = Campaign::PlayToEnd(stage);
    // Spare moves still turn into points after the winning word, so score and rank are read only
    // once the dialog is there.
    stage.WaitFor(isWon ? "CampaignLevelWonDialog" : "CampaignLevelLostDialog", /*limit=*/300);
    if (!isWon) continue;
    scores.push_back(screen.score());
    bestRank = std::max(bestRank, screen.rank());
    EXPECT_GE(screen.rank(), 1) << "a win has to open the next level";
  }
  std::ranges::sort(scores);
  if (asked) fmt::print("level {}: won {} of {} with {}\n", GetParam() + 1, scores.size(), attempts, scores);
  // Three wins in four, without rounding: of 4 attempts, 3 wins give 12 >= 12, while 2 give only
  // 8.
  EXPECT_GE(std::ssize(scores) * 4, attempts * 3);
  EXPECT_EQ(bestRank, 3) << "all stars are within reach";
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Campaign, EveryCampaignLevel, testing::Range(0, STAGES* LEVELS_PER_STAGE),
                         [](const auto& level) { return std::to_string(level.param + 1); });

}  // namespace
