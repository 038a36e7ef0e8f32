/*
 * Checks how a score packs a list of values into one number and how a manager makes scores by
 * class name. The base class keeps just the first value of the list. A registered subclass can
 * unpack several, as 3250 into 3 and 250.
 */
#include "engine/core/Describe.h"
#include "save/leaderboards/BaseLeaderboardScore.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "stage/Expect.h"

class LevelAndScore : public BaseLeaderboardScore {
 public:
  void Decrypt() override { decryptedValues = {encryptedValue / 1000, encryptedValue % 1000}; }

  BOOST_DESCRIBE_CLASS(LevelAndScore, (BaseLeaderboardScore), (), (), ())
};
REGISTER_TYPE(LevelAndScore)

TEST(LeaderboardScore, TheBasePacksOneValueAndLeavesNothingAlone) {
  BaseLeaderboardScore score;
  score.decryptedValues = {42, 7};
  // Nothing has been packed yet, so Decrypt leaves both values as they are.
  score.Decrypt();
  EXPECT_THAT(score.decryptedValues, testing::ElementsAre(42, 7));
  score.Encrypt();
  score.Decrypt();
  EXPECT_THAT(score.decryptedValues, testing::ElementsAre(42));
  // With no value to pack, Encrypt keeps the number it had.
  score.decryptedValues.clear();
  score.Encrypt();
  EXPECT_EQ(score.encryptedValue, 42);
}

TEST(LeaderboardScore, AKindIsMadeByItsName) {
  const auto score = LeaderboardManager::CreateLeaderboardScore("LevelAndScore");
  ASSERT_TRUE(score);
  score->encryptedValue = 3250;
  score->Decrypt();
  // An index outside the two values gives 0.
  for (const auto& [index, value] : {std::pair(-1, 0), {0, 3}, {1, 250}, {2, 0}})
    EXPECT_EQ(score->GetDecryptedValue(index), value);
  EXPECT_TRUE(LeaderboardManager::CreateLeaderboardScore("BaseLeaderboardScore"));

  for (const std::string name : {"", "Nothing", "LeaderboardModel"}) {
    EXPECT_FALSE(LeaderboardManager::CreateLeaderboardScore(name));
    EXPECT_TRUE(HasLogged("unknown score type: " + name));
  }
}
