/*
 * Exercises a publisher that keeps its accounts and events in the data folder. The fixture drives
 * the shared instance, while a further LocalPublisher on the same folder plays the next process or
 * a second game, so whatever it knows has come through the disk. Callbacks fill `heard` on later
 * frames, which is why the tests let the stage run before they count events.
 */
#include <filesystem>

#include "engine/system/Files.h"
#include "platform/LocalPublisher.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

struct LocalPublisherTest : testing::Test {
  // Left to the tests to call, since several of them need a publisher that has not started.
  void Start() {
    publisher.Start({.apiKey = "the key"},
                    {.onEvent = [this](const std::string& name) { heard.push_back(name); },
                     .getCommonProps =
                         [] {
                           return ValueMap{{"level", 3}};
                         }});
  }

  // Members are built in the order of their declaration, so the stage stands before instance() is
  // asked for.
  Stage stage;
  LocalPublisher& publisher = LocalPublisher::instance();
  std::vector<std::string> heard;
};

TEST_F(LocalPublisherTest, IsReadyOnALaterFrameAndStaysSo) {
  stage.Wait(1);
  Start();
  EXPECT_FALSE(publisher.IsReady());
  stage.Wait(0.1f);
  EXPECT_TRUE(publisher.IsReady());
  EXPECT_TRUE(publisher.GetIdentity().isGuest);

  // A second Start neither takes the readiness back nor sends READY again: two calls leave one
  // entry in `heard`.
  Start();
  EXPECT_TRUE(publisher.IsReady());
  stage.Wait(0.1f);
  EXPECT_THAT(heard, ElementsAre(PublisherEvent::READY));
}

TEST_F(LocalPublisherTest, TellsOfEachChangeOfTheAccountAfterwards) {
  publisher.SignIn("Before the start");
  Start();
  stage.Wait(0.1f);
  // Drops READY, so that only the changes of the account are counted from here.
  heard.clear();

  const int64_t ann = publisher.SignIn("Ann");
  EXPECT_THAT(heard, IsEmpty());
  EXPECT_NE(publisher.SignIn("Ben"), ann);
  EXPECT_EQ(publisher.SignIn("Ann"), ann);
  publisher.SignOut();
  publisher.SignOut();
  stage.Wait(0.1f);
  // Ann, Ben, Ann again and the first sign-out make four. The second sign-out changes nothing and
  // stays silent.
  EXPECT_EQ(heard, std::vector(4, std::string(PublisherEvent::AUTH_CHANGED)));
  EXPECT_EQ(publisher.GetIdentity().authToken, "");
}

TEST_F(LocalPublisherTest, TheNextProcessKnowsTheAccountsButNoOldTicket) {
  // The two declarators run from left to right, so Ben is the one signed in when the ticket is
  // taken.
  const int64_t ann = publisher.SignIn("Ann"), ben = publisher.SignIn("Ben");
  const std::string oldTicket = publisher.GetIdentity().authToken;

  LocalPublisher next(Files::DataFolder());
  EXPECT_EQ(next.GetIdentity().userId, ben);
  EXPECT_EQ(next.VerifyTicket(std::to_string(ben), next.GetIdentity().authToken), "Ben");
  // Ben is still signed in after the restart, but with a new ticket; the one from the earlier
  // process no longer opens his account.
  EXPECT_FALSE(next.VerifyTicket(std::to_string(ben), oldTicket));
  EXPECT_EQ(next.SignIn("Ann"), ann);

  next.SignOut();
  EXPECT_TRUE(LocalPublisher(Files::DataFolder()).GetIdentity().isGuest);
}

TEST_F(LocalPublisherTest, TwoGamesOnOneFolderKeepEachOthersAccounts) {
  // Both publishers exist before either signs anyone in, so Ben's sign-in must not wipe out the
  // Ann that the other one has added.
  LocalPublisher other(Files::DataFolder());
  const int64_t ann = other.SignIn("Ann");
  publisher.SignIn("Ben");
  EXPECT_EQ(LocalPublisher(Files::DataFolder()).SignIn("Ann"), ann);
}

TEST_F(LocalPublisherTest, ATicketOpensOnlyItsOwnAccount) {
  const std::string ann = std::to_string(publisher.SignIn("Ann"));
  const std::string ben = std::to_string(publisher.SignIn("Ben"));
  const std::string ticket = publisher.GetIdentity().authToken;

  EXPECT_EQ(publisher.VerifyTicket(ben, ticket), "Ben");
  EXPECT_FALSE(publisher.VerifyTicket(ann, ticket));
  EXPECT_FALSE(publisher.VerifyTicket(ben, ""));
  EXPECT_FALSE(publisher.VerifyTicket("0", ""));
  // Takes effect at once: the ticket that passed a few lines above now fails for the same id.
  publisher.RevokeTickets();
  EXPECT_FALSE(publisher.VerifyTicket(ben, ticket));
}

TEST_F(LocalPublisherTest, WritesNoSecretDown) {
  Start();
  publisher.SignIn("Ann");
  publisher.AddEvent("fps", {});
  // Looks at whatever lies directly in the folder instead of at known names, so a new file of the
  // publisher is covered without a change here.
  for (const auto& file : std::filesystem::directory_iterator(Files::DataFolder())) {
    EXPECT_THAT(*Files::Read(file.path()), Not(HasSubstr(publisher.GetIdentity().authToken)));
    EXPECT_THAT(*Files::Read(file.path()), Not(HasSubstr("the key")));
  }
}

TEST_F(LocalPublisherTest, KeepsAccountsThatItCannotRead) {
  const std::string path = Files::DataFolder() + "/publisher-accounts.json";
  Files::Replace(path, R"({ "accounts": { "Ann": 12)");
  ExpectError("accounts are damaged");

  LocalPublisher next(Files::DataFolder());
  EXPECT_TRUE(next.GetIdentity().isGuest);
  next.SignIn("Ben");
  // Ben's sign-in has written accounts since, yet the unreadable text must survive to the byte
  // under its other name.
  EXPECT_EQ(Files::Read(path + ".damaged"), R"({ "accounts": { "Ann": 12)");
}

TEST_F(LocalPublisherTest, EitherFileOfTheAccountsMayBeLostAndComesBack) {
  const int64_t ann = publisher.SignIn("Ann");
  const std::string path = Files::DataFolder() + "/publisher-accounts.json";
  // The rounds build on each other: the main file comes back from the copy, the copy from the main
  // file, and at last the main file from that rebuilt copy.
  for (const std::string& lost : {path, path + ".copy", path}) {
    std::filesystem::remove(lost);
    EXPECT_EQ(LocalPublisher(Files::DataFolder()).GetIdentity().userId, ann);
    EXPECT_TRUE(Files::Exists(lost));
    const auto permissions = std::filesystem::status(lost).permissions();
    // A restored file gets its permissions anew, and other users of the machine must not be able
    // to read it.
    EXPECT_EQ(permissions & std::filesystem::perms::others_read, std::filesystem::perms::none);
  }
}

TEST_F(LocalPublisherTest, EventsReachTheDiskWithWhatIsCommonToThem) {
  Start();
  const int64_t ann = publisher.SignIn("Ann");
  publisher.AddFilterType("Tester");
  publisher.AddEvent("fps", {{"avg_fps", "60"}});

  // Read by a fresh publisher with no frame in between, so the event must be on disk when AddEvent
  // returns.
  const Value event = LocalPublisher(Files::DataFolder()).Records("event").at(0);
  EXPECT_EQ(event["fields"]["avg_fps"].ToText(), "60");
  EXPECT_EQ(event["userId"].ToInt64(), ann);
  EXPECT_EQ(event["sessionId"].ToText(), publisher.GetSessionId());
  EXPECT_EQ(event["filterTypes"][size_t(0)].ToText(), "Tester");
  EXPECT_EQ(event["commonProps"]["level"].ToInt(), 3);
}

TEST_F(LocalPublisherTest, AnotherDataFolderIsAnotherDevice) {
  Start();
  publisher.SignIn("Ann");
  publisher.SubmitStat("loaded", 1);

  const TempFolder other;
  // The folder changes before the next frame, so what Start and SignIn had yet to tell is dropped
  // and `heard` stays empty.
  Files::SetDataFolder(other.path);
  stage.Wait(0.1f);
  EXPECT_THAT(heard, IsEmpty());
  EXPECT_TRUE(Publisher::Current().GetIdentity().isGuest);
  // Asks for the instance again, because the fixture took its reference while the old folder was
  // set.
  EXPECT_THAT(LocalPublisher::instance().Records(), IsEmpty());
}

TEST_F(LocalPublisherTest, AnotherServiceCanTakeItsPlace) {
  const TempFolder other;
  const auto replacement = std::make_shared<LocalPublisher>(other.path);
  Publisher::Use(replacement);
  EXPECT_EQ(&Publisher::Current(), replacement.get());
  // Null brings back the local publisher, and it is the same object as before, not a new one.
  Publisher::Use(nullptr);
  EXPECT_EQ(&Publisher::Current(), &publisher);
}

}  // namespace
