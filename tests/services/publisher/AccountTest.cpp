/*
 * Tests the publisher's accounts: making one, signing in and out, what becomes of the player's
 * game, the reward for signing in, and the common properties attached to records. Some tests work
 * the account window through the stage, others call LocalPublisher itself. Publishers made on the
 * same data folder share its files, so a second one shows what was really written.
 */
#include <filesystem>

#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/system/Files.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "platform/AccountWindow.h"
#include "save/SessionFixture.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "services/publisher/HarbindaCommonPropsHelper.h"
#include "services/publisher/HarbindaFeatureBadge.h"
#include "stage/Services.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

using testing::HasSubstr;
using testing::Not;
using Refusal = LocalPublisher::Refusal;

namespace {

constexpr char PASSWORD[] = "tea for the owl";

struct PublisherAccount : SessionFixture {
  static int Gems() { return ResourceManager::instance().GetResourceAmount("Premium"); }
  static bool IsGameShown() { return ViewManager::instance().IsMainCameraActive(); }

  // Goes straight to the manager, so Quill's explanation before the first opening does not come in
  // between.
  void OpenWindow() {
    HarbindaManager::instance().ShowRegistrationBox();
    stage.Wait(0.6f);
  }
  // Tab has to lead from the name to the password.
  void Fill(const std::string& name, const std::string& password) {
    stage.Tap("NameInput").Type(name).Key(Key::Tab).Type(password);
  }
  void SettleAfterWindow() {
    stage.Wait(0.5f);
    Settle();
  }
};

TEST_F(PublisherAccount, KeepsTheGuestsGameAndGivesItBackAfterSigningOut) {
  Start();
  User().SetCounter("Mine", 7);
  OpenWindow();
  EXPECT_FALSE(IsGameShown());
  // The blanks around the name are cut off, as the username below shows.
  Fill(" Ann Lee ", PASSWORD);
  stage.Tap("RepeatInput").Type("tea for the ow").Tap("MakeAccountButton");
  EXPECT_TRUE(stage.Find("Notes/PasswordsDiffer").IsActive());
  // Typing after a tap must replace the field's text, or the two attempts would run together.
  // Enter does the work of the button.
  stage.Tap("RepeatInput").Type(PASSWORD).Key(Key::Enter);
  SettleAfterWindow();
  EXPECT_TRUE(IsGameShown());
  EXPECT_EQ(HarbindaManager::instance().username(), "Ann Lee");
  EXPECT_EQ(User().GetCounter("Mine"), 7);

  OpenWindow();
  stage.Tap("SignOutButton");
  SettleAfterWindow();
  // Signing out leaves a new guest, whose game does not have the counter.
  EXPECT_EQ(User().GetCounter("Mine"), 0);

  OpenWindow();
  stage.Tap("SignInTab");
  // The name is found whatever its case; only the password is wrong here.
  Fill("ann lee", "tea for the cat");
  stage.Tap("SignInButton");
  EXPECT_TRUE(stage.Find("Notes/WrongLogin").IsActive());
  stage.Tap("PasswordInput").Type(PASSWORD).Tap("SignInButton");
  SettleAfterWindow();
  EXPECT_TRUE(IsGameShown());
  EXPECT_EQ(User().GetCounter("Mine"), 7);
  // A player starts with 150 and the reward adds 25; signing in again must not add it twice.
  EXPECT_EQ(Gems(), 175);

  EXPECT_FALSE(HasLogged(PASSWORD));
  for (const auto& file : std::filesystem::directory_iterator(Files::DataFolder()))
    if (file.is_regular_file())
      EXPECT_THAT(*Files::Read(file.path()), Not(HasSubstr(PASSWORD))) << file.path();
}

/// Some scripts join their letters by characters that can't be seen, and so do emoji.
TEST_F(PublisherAccount, MayHaveANameInAnyScript) {
  // The answer is ShortPassword and not BadName, so the name itself has passed, and no account is
  // left behind.
  for (const char* name :
       {"Ørjan Åse", "李小龙", "نیما‌پور", "मोहन क्‍ष", "മോഹന്‍",
        "Ann ❤️", "👨‍👩‍👧", "🏴󠁧󠁢󠁳󠁣󠁴󠁿"})
    EXPECT_EQ(Accounts().MakeAccount(name, "short"), Refusal::ShortPassword) << name;
}

TEST_F(PublisherAccount, OfAnEarlierGameMayEndWithABlank) {
  ASSERT_EQ(Accounts().MakeAccount("Ann!", PASSWORD), Refusal::None);
  // MakeAccount refuses such a name, so it is written into the accounts and their copy by hand.
  // The new text lacks the "!", which ends the loop.
  for (const char* file : {"/publisher-accounts.json", "/publisher-accounts.json.copy"}) {
    std::string accounts = Files::Read(Files::DataFolder() + file).value();
    for (size_t at; (at = accounts.find("Ann!")) != accounts.npos;) accounts.replace(at, 4, "Ann\u00a0");
    Files::Replace(Files::DataFolder() + file, accounts);
  }
  LocalPublisher next(Files::DataFolder());
  next.SignOut();
  EXPECT_EQ(next.SignInWithPassword("Ann\u00a0", PASSWORD), Refusal::None);
}

TEST_F(PublisherAccount, IsNamedOnTheMorePage) {
  Start();
  auto& page = Home::Open<MoreHomeScreenPanel>(Home::SkipOpening(stage));
  stage.Wait(1.1f);
  EXPECT_EQ(page.harbindaButtonText->GetText(), "Keep your game under your own name");
  Accounts().SignIn("Ann");
  stage.Wait(1.1f);
  EXPECT_EQ(page.harbindaButtonText->GetText(), "Ann");
}

TEST_F(PublisherAccount, RefusesBadNamesAndPasswords) {
  Accounts().SignIn("Staff");
  ASSERT_EQ(Accounts().MakeAccount("Ann", PASSWORD), Refusal::None);
  Accounts().SignOut();

  LocalPublisher next(Files::DataFolder());
  // Two characters are too few and 21 too many. Blanks at either end, invisible characters alone
  // and markup are refused too, and so is a joiner after a plain letter, although names joined by
  // such characters are allowed.
  for (const char* name : {"", "Al", "Twenty-one characters", "<b>Ann", "Ann ", "Ann\u00a0", "\u3000Ann",
                           "\u200b\u200b\u200b", "Ann\u200d", "Ann\ufe0f", "Ann \ufe0f"})
    EXPECT_EQ(next.MakeAccount(name, PASSWORD), Refusal::BadName) << name;
  EXPECT_EQ(next.MakeAccount("ANN", "another password"), Refusal::NameTaken);
  EXPECT_EQ(next.MakeAccount("Ben", "sieben!"), Refusal::ShortPassword);
  // A wrong password, an unknown name and an account without a password all get the same answer,
  // so it does not tell which names exist.
  for (const auto& [name, password] :
       {std::pair{"Ann", "tea for the Owl"}, {"Ben", PASSWORD}, {"Staff", ""}, {"", ""}})
    EXPECT_EQ(next.SignInWithPassword(name, password), Refusal::WrongLogin) << name;
  EXPECT_TRUE(next.GetIdentity().isGuest);
}

TEST_F(PublisherAccount, OneThatCouldNotBeWrittenDoesNotExist) {
  // A folder in the place of the new file makes the write fail.
  const std::string obstacle = Files::DataFolder() + "/publisher-accounts.json.new";
  std::filesystem::create_directory(obstacle);
  ExpectError("Cannot write");
  EXPECT_EQ(Accounts().MakeAccount("Ann", PASSWORD), Refusal::CannotWrite);
  EXPECT_TRUE(Accounts().GetIdentity().isGuest);

  std::filesystem::remove(obstacle);
  // The failed attempt must not have taken the name.
  EXPECT_EQ(Accounts().MakeAccount("Ann", PASSWORD), Refusal::None);
}

TEST_F(PublisherAccount, TheGameComesBackHoweverTheWindowGoes) {
  Home::Start(stage);
  OpenWindow();
  Fill("Ann", PASSWORD);
  EXPECT_THAT(stage.Tree(), Not(HasSubstr(PASSWORD)));
  stage.Key(Key::Escape).Wait(0.5f);
  EXPECT_FALSE(World::Find<AccountWindow>());
  EXPECT_TRUE(IsGameShown());
  EXPECT_FALSE(ViewManager::instance().activeDialog());

  OpenWindow();
  // Here the window is destroyed without being closed, and the main camera must come back even so.
  World::Find<AccountWindow>()->Owner().Destroy();
  stage.Wait(0.1f);
  EXPECT_TRUE(IsGameShown());
}

TEST_F(PublisherAccount, QuillExplainsItBeforeTheWindowOpensForTheFirstTime) {
  Start();
  Home::Open<MoreHomeScreenPanel>(stage).OnHarbindaButtonClick();
  EXPECT_FALSE(World::Find<AccountWindow>());
  stage.Wait(1);
  EXPECT_EQ(Home::HearQuillOut(stage).size(), 1u);
  stage.WaitFor<AccountWindow>();
}

TEST_F(PublisherAccount, ItsBadgeAndItsRewardLastUntilTheFirstSignIn) {
  Home::Start(stage);
  Home::Open<MoreHomeScreenPanel>(stage);
  const auto badgeCount = [&] {
    // The badge does not follow at once, so it gets six seconds to catch up.
    stage.Wait(6);
    return World::Find<HarbindaFeatureBadge>()->badgeCount();
  };
  EXPECT_FALSE(HarbindaManager::instance().TryGrantLoginRewards());
  EXPECT_EQ(badgeCount(), 0);
  StatisticManager::instance().ModifyStatistic("CrossLevelsCompleted", 20);
  EXPECT_EQ(badgeCount(), 1);

  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Gems(), 175);
  // With this flag in the save the next start does not pay again: 150 + 25 stays 175.
  EXPECT_THAT(Stored("user"), HasSubstr("HarbindaLoginRewardsGranted"));
  EXPECT_EQ(badgeCount(), 0);
  EXPECT_THAT(WriteJson(Value(Accounts().Events("economy_transactions"))), HasSubstr("HarbindaLogin"));

  stage.Quit();
  Start();
  EXPECT_EQ(Gems(), 175);
}

TEST_F(PublisherAccount, ItsRewardAlsoComesWhereTheGuestsLoginHadExpired) {
  Start();
  // The link is refused once for an expired login; the sign-in must recover and still pay the 25.
  Server().On<LinkHarbindaRequest>().Refuse(Code::ExpiredAuthToken).Times(1);
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Gems(), 175);
}

TEST_F(PublisherAccount, AnEmptyListOfRewardsCountsAsGrantedAMissingOneDoesNot) {
  Accounts().SignIn("Ann");
  // The missing list goes first, because a flag once granted is saved and would still be set at
  // the second start.
  for (const auto& [document, isGranted] : {std::pair{"{}", false}, {R"({ "loginRewards": [] })", true}}) {
    stage.Provide("data/config/HarbindaConfig.json", document);
    Start();
    EXPECT_EQ(HarbindaManager::instance().GetLoginRewardsGrantedFlag(), isGranted);
    stage.Quit();
  }
}

// --- the common properties

using CommonProps = SessionFixture;

TEST_F(CommonProps, TellHowThePlayerStandsOrLastStood) {
  using HarbindaCommonPropsHelper::GetCommonProps;
  Start();
  // The first record is made before the player's figures are there, so it tells only of the
  // device.
  ExpectJson(Accounts().Records().front()["commonProps"], R"({ "device_quality": 3 })");

  ResourceManager::instance().ModifyResourceAmount("Premium", 30, /*isBought=*/true);
  ResourceManager::instance().ModifyResourceAmount("Premium", -20);
  StatisticManager::instance().ModifyStatistic("CrossLevelsCompleted", 4);
  // The balance is 150 + 30 - 20 = 160. Currency amounts are strings, the other counts are
  // numbers, and the experiments are JSON inside a string.
  const std::string expected = R"({ "playfab_id": ")" + Client().playFabId + R"(",
      "hard_currency_balance": "160", "hard_currency_earned": "0", "hard_currency_bought": "30",
      "hard_currency_spent": "20", "cross_levels_completed": 4, "total_cross_stars_earned": 0,
      "experiments": "{\"PlayStyle\":\"Combos\",\"Ads\":\"Videos\"}", "super_hints_balance": 0,
      "directed_hints_balance": 0, "regular_hints_balance": 3, "blitz_leaderboard_position": null,
      "device_quality": 3 })";
  stage.Quit();
  // The game has quit, so these come from the copy kept in the preferences.
  ExpectJson(GetCommonProps(), expected);

  // The kept copy counts only for the player it was made for; otherwise just the device's quality
  // is left.
  Client().playFabId = "Somebody else";
  ExpectJson(GetCommonProps(), R"({ "device_quality": 3 })");
  LocalPrefsHelper::SetString("CommonProps", "{ broken", false);
  ExpectJson(GetCommonProps(), R"({ "device_quality": 3 })");
}

TEST_F(CommonProps, HaveABlitzPositionOnlyForAPlayerWhoHasOne) {
  Start();
  const std::string board = BlitzLeaderboardManager::instance().GetCurrentLeaderboardName();
  const auto entry = std::make_shared<LeaderboardEntryModel>();
  // The board shares this entry, so changing its position in the loop is enough. Position 0 stands
  // for none and is reported as null.
  LeaderboardManager::instance().GetLeaderboard(board, /*createIfEmpty=*/true)->currentUserEntry = entry;
  for (const auto& [position, reported] : {std::pair{0, Value()}, {12, Value(12)}}) {
    entry->position = position;
    EXPECT_EQ(HarbindaCommonPropsHelper::GetCommonProps().at("blitz_leaderboard_position"), reported);
  }
}

}  // namespace
