/*
 * Checks how a user's counters, flags, timers, tags and log lines are read and changed, and which
 * changes ask for a save. The request shows as a queued time in the session's schedule, which
 * TakeSaveRequest reads and clears. Tests therefore call it once to drop older requests, then
 * again after the change. The last two tests go through a session restart and a start with an
 * empty configuration.
 */
#include "save/SessionFixture.h"

namespace {

class KeyedState : public SessionFixture {
 protected:
  void SetUp() override { Start(); }

  /// Whether a save was asked for since the last call.
  static bool TakeSaveRequest() { return std::exchange(Session().schedule.lastSaveQueuedTime, 0) > 0; }

  static std::vector<std::string> Lines(const std::string& logType) {
    std::vector<std::string> lines;
    for (const auto& line : *User().GetGameLogsByType(logType)) lines.push_back(line->msg);
    return lines;
  }
};

TEST_F(KeyedState, WithoutASaveNothingIsStored) {
  User().SetUser(nullptr);
  TakeSaveRequest();
  // Without a user, counters and flags fall back on the caller's default, while timers and tags
  // give 0 and an empty text whatever was passed.
  EXPECT_EQ(User().GetCounter("X", 50), 50);
  EXPECT_TRUE(User().GetFlag("X", true));
  EXPECT_EQ(User().GetTimer("X", 50), 0);
  EXPECT_EQ(User().GetTag("X", "a"), "");
  EXPECT_EQ(User().GetAdHocAdsLootOddsIndex(), -1);
  // Each call must return false for the next one to run, so all four are tried.
  EXPECT_FALSE(User().IncrementCounter("X") || User().SetFlag("X", true) || User().SetTimer("X", 1) ||
               User().SetTag("X", "a"));
  EXPECT_FALSE(TakeSaveRequest());
  EXPECT_TRUE(HasLogged("warning: User is not set."));
}

TEST_F(KeyedState, AStoredNothingBeatsTheDefault) {
  TakeSaveRequest();
  EXPECT_TRUE(User().SetCounter("X", 0, false) && User().SetFlag("X", false, false) &&
              User().SetTimer("X", 0, false) && User().SetTag("X", "", false));
  // A stored key wins over the default even if its value is zero, false or empty. Only a missing
  // key gives the default, and reading it does not add it.
  EXPECT_EQ(User().GetCounter("X", 5), 0);
  EXPECT_FALSE(User().GetFlag("X", true));
  EXPECT_EQ(User().GetTimer("X", 5), 0);
  EXPECT_EQ(User().GetTag("X", "a"), "");
  EXPECT_EQ(User().GetTag("Y", "a"), "a");
  EXPECT_FALSE(User().GetTags()->contains("Y"));
  EXPECT_FALSE(TakeSaveRequest());

  User().IncrementCounter("Y");
  EXPECT_EQ(User().GetCounter("Y"), 1);
  EXPECT_TRUE(TakeSaveRequest());
}

TEST_F(KeyedState, ALineIsRemovedByIdentity) {
  const auto line = std::make_shared<GameLogModel>();
  User().AddGameLog("ads", line);
  TakeSaveRequest();
  // The copy has equal contents but is another object, so nothing is removed and no save is
  // requested.
  User().RemoveGameLog("ads", std::make_shared<GameLogModel>(*line));
  EXPECT_EQ(Lines("ads").size(), 1);
  EXPECT_FALSE(TakeSaveRequest());
  User().RemoveGameLog("ads", line);
  EXPECT_TRUE(Lines("ads").empty());
  EXPECT_TRUE(TakeSaveRequest());
}

TEST_F(KeyedState, ThePremiumLogKeepsTheNewestLargeChanges) {
  User().config()->premiumGameLogMinDelta = 10;
  // The size counts, not the sign: 0 and -9 fall below 10, the other five stay. INT32_MIN has no
  // positive counterpart in 32 bits, so its size cannot be taken in that type.
  for (const int delta : {20, 0, 30, -9, 40, -10, INT32_MIN}) User().AddPremiumGameLog(delta, false);
  EXPECT_EQ(Lines("premium").size(), 5);

  User().config()->maxPremiumGameLogs = 3;
  TakeSaveRequest();
  // A change of 1 is too small to be logged, yet the call trims five lines to the newest three and
  // requests a save.
  User().AddPremiumGameLog(1, false);
  EXPECT_THAT(Lines("premium"), testing::ElementsAre("40 Premium", "-10 Premium", "-2147483648 Premium"));
  EXPECT_TRUE(TakeSaveRequest());
}

TEST_F(KeyedState, ACheaterIsMarkedUntilTheAccountChanges) {
  Accounts().SignIn("Ann");
  Settle();
  Server().Store().SetReadOnlyData(Client().playFabId, "isCheater", "true");
  // The mark is set in the server's store, and the restart makes the session read it.
  Session().RestartSession(false, false);
  Settle();
  EXPECT_TRUE(User().IsCheater());
  EXPECT_TRUE(Accounts().filterTypes.contains("QV-Cheater"));

  Accounts().SignOut();
  Settle();
  EXPECT_FALSE(User().IsCheater());
  EXPECT_TRUE(Accounts().filterTypes.empty());
}

TEST_F(KeyedState, TheGameStartsWithoutTheConfiguration) {
  stage.Quit().Provide("data/config/UserConfig.json", "");
  ExpectError("config");
  Start();
  EXPECT_TRUE(HasLogged("error: Unable to load user config."));
  // Without a configuration no minimum applies, so even a change of 1 is logged.
  User().AddPremiumGameLog(1);
  EXPECT_EQ(Lines("premium").size(), 1);
  EXPECT_EQ(User().GetThoughtBubbleShowDuration(), 0);
}

}  // namespace
