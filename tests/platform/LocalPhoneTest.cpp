/*
 * Checks the achievements and the sign-in of a phone whose state outlives the object: a new
 * LocalPhone on the same Stage plays the restarted game.
 */
#include "engine/system/Files.h"
#include "platform/LocalPhone.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

TEST(LocalPhone, HoldsUnlocksOverARestartUntilThePlayerSignsIn) {
  Stage stage;
  // This phone is gone at the end of the line, so what it held must come back from storage.
  LocalPhone().UnlockAchievement("first_word");

  LocalPhone phone;
  // Held for the second time, yet it is listed once after the sign-in.
  phone.UnlockAchievement("first_word");
  EXPECT_THAT(phone.UnlockedAchievements(), IsEmpty());
  phone.PresentGameCenterLogin();
  phone.UnlockAchievement("ten_levels");
  EXPECT_THAT(phone.UnlockedAchievements(), ElementsAre("first_word", "ten_levels"));
  EXPECT_THAT(phone.HeldAchievements(), IsEmpty());
}

TEST(LocalPhone, SignsInByItselfOnlyAPlayerWhoStayedSignedIn) {
  Stage stage;
  const auto isConnectedAtNextStart = [] {
    LocalPhone phone;
    phone.AuthenticateGCUser();
    return phone.IsUserGCConnected();
  };
  EXPECT_FALSE(isConnectedAtNextStart());
  LocalPhone().PresentGameCenterLogin();
  EXPECT_TRUE(isConnectedAtNextStart());
  LocalPhone().SignOutOfGameCenter();
  EXPECT_FALSE(isConnectedAtNextStart());
}

TEST(LocalPhone, GoesOnWithADamagedAccount) {
  Stage stage;
  // The JSON is cut short. The phone begins with an empty account and still holds new
  // achievements.
  Files::Replace(Files::DataFolder() + "/game-services.json", R"({ "held": [)");
  LocalPhone phone;
  phone.UnlockAchievement("first_word");
  EXPECT_THAT(phone.HeldAchievements(), ElementsAre("first_word"));
  EXPECT_EQ(CountLogged("warning: Cannot read"), 1);
}
