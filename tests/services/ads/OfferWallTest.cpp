#include <filesystem>

#include "economy/resources/ResourceReward.h"
#include "engine/system/Files.h"
#include "rewards/inbox/InboxManager.h"
#include "save/user/UserModel.h"
#include "services/ads/AdsFixture.h"
#include "services/ads/OfferWallManager.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class OfferWall : public AdsFixture {
 protected:
  static OfferWallManager& Wall() { return OfferWallManager::instance(); }
  void Open() {
    Wall().DisplayOfferWall("Test");
    stage.WaitFor("StandInOfferWall");
    stage.Wait(0.5f);
  }
  void Close() { stage.Tap("StandInOfferWall/CloseButton").Wait(0.5f); }
  // Gives the amounts in inbox order, so tests can check the order of granting too. The tags must
  // match exactly, and an item whose reward is no ResourceReward throws at the cast.
  static std::vector<int> CreditsInInbox() {
    std::vector<int> amounts;
    for (const auto& item : InboxManager::instance().unclaimedInboxItems())
      if (item->tags == std::vector<std::string>{"OfferWallCreditReward"})
        amounts.push_back(dynamic_cast<const ResourceReward&>(*item->reward).amount);
    return amounts;
  }
  static size_t CountUnconfirmed() {
    return Ads::Service().Book().GetUnconfirmed(User().GetTag(OfferWallManager::OFFERWALL_PLAYER)).size();
  }
  // Bypasses the wall and its book, so a record can have any shape and nothing is left to confirm.
  void Report(const std::string& record) { Ads::Service().offerWallCreditedEvent(ReadJsonValue(record)); }
};

TEST_F(OfferWall, AnErrandPaysIntoTheInboxOnceADayAlsoWhenReportedTwice) {
  StartAtLevel30();
  const int gems = Gems();
  Ads::Service().mishap = Mishap::AnswerTwice;
  Open();
  EXPECT_FALSE(ViewManager::instance().IsMainCameraActive());
  stage.Tap("Shells/Take").Wait(0.1f);
  Close();
  EXPECT_TRUE(ViewManager::instance().IsMainCameraActive());
  EXPECT_THAT(QuillSays(), HasSubstr("inbox"));
  EXPECT_THAT(CreditsInInbox(), ElementsAre(10));
  // The credit waits in the inbox; the balance does not change until it is claimed.
  EXPECT_EQ(Gems(), gems);
  EXPECT_EQ(CountUnconfirmed(), 0u);
  EXPECT_THAT(Rows("ad_start"),
              ElementsAre(R"({"ad_type":"Offerwall","is_optional":true,"context_of_offer":"Test"})"));
  EXPECT_THAT(Rows("economy_transactions"), testing::Contains(HasSubstr("OfferWall")).Times(1));
  ASSERT_EQ(Events("player_credited_offerwall").size(), 1u);
  EXPECT_THAT(WriteJson(Events("player_credited_offerwall")[0].body["Rewards"]),
              testing::HasSubstr("InboxReward"));

  Open();
  EXPECT_FALSE(stage.Find("Shells/Take").IsActive());
  Close();
  // The second step lands one day before the errand was taken. The errand must be on offer there
  // too, and not wait for a date that lies ahead.
  for (const int seconds : {86400, -2 * 86400}) {  // the phone's date may have been wrong
    SkipSeconds(seconds);
    Open();
    EXPECT_TRUE(stage.Find("Shells/Take").IsActive());
    Close();
  }
}

TEST_F(OfferWall, IsAskedForCreditsOnlyForAWhileAfterAVisit) {
  stage.Amend("data/config/OfferWallConfig.json", R"({ "pollingEngagementInterval": 3600 })");
  StartAtLevel30();
  // Moves the clock, lets one frame run and returns the queries made since the last call, setting
  // the count back to 0.
  const auto queriesAfter = [&](int seconds) {
    SkipSeconds(seconds);
    Frames(1);
    return std::exchange(Ads::Service().creditQueries, 0);
  };
  EXPECT_EQ(queriesAfter(100), 0);
  Open();
  EXPECT_EQ(queriesAfter(100), 0) << "not while it is open";
  Close();
  // A query goes out at once on closing. The next comes between 28 and 31 seconds later, so the
  // checks at 28 and 28 + 3 enclose the interval.
  EXPECT_EQ(queriesAfter(0), 1);
  EXPECT_EQ(queriesAfter(28), 0);
  EXPECT_EQ(queriesAfter(3), 1);
  EXPECT_EQ(queriesAfter(86400), 0);
  EXPECT_EQ(queriesAfter(-86400), 1) << "the phone's date was wrong";
  // The hour runs from the opening of the wall: 100 + 28 + 3 + 3400 = 3531 seconds are still
  // within 3600, and the 100 that follow make 3631, which is past it.
  EXPECT_EQ(queriesAfter(3400), 1);
  EXPECT_EQ(queriesAfter(100), 0);
}

TEST_F(OfferWall, ItsPromotionLeadsThereUntilItsEnd) {
  StartAtLevel30();
  EXPECT_FALSE(stage.Find("PromoButton").IsActive());
  Ads::PromoteOfferWall(stage);
  EXPECT_TRUE(stage.Find("PromoButton/Timer").IsActive());
  stage.Tap("PromoButton").Wait(1);
  EXPECT_THAT(QuillSays(), HasSubstr("50%"));
  stage.Tap("AcceptButton").WaitFor("StandInOfferWall");
  EXPECT_THAT(Rows("ad_start"), ElementsAre(HasSubstr("OfferWallPromoFeatureButton")));

  // One second past the promised end; the wait then lets the button notice by itself.
  SkipSeconds(Wall().GetPromoTimeLeft() + 1);
  stage.Wait(1.1f);
  EXPECT_FALSE(stage.Find("PromoButton").IsActive());
}

TEST_F(OfferWall, BothKindsOfFailureShareTheirAlerts) {
  StartAtLevel30();
  Ads::Service().mishap = Mishap::Refuse;
  std::vector<std::string> alerts;
  // The third failure is of the same kind as the first and stays silent, so a player who keeps
  // trying is not told again and again.
  for (const bool isQuery : {false, true, false}) {
    isQuery ? Platform().PollOfferWall("") : Wall().DisplayOfferWall("Test");
    Frames(3);
    alerts.push_back(QuillSays());
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  }
  EXPECT_THAT(alerts, ElementsAre(HasSubstr("errands"), HasSubstr("gems"), ""));
  EXPECT_TRUE(ViewManager::instance().IsMainCameraActive());
}

TEST_F(OfferWall, ASecondTapOnASlowOneIsPatient) {
  StartAtLevel30();
  Ads::Service().mishap = Mishap::AnswerLate;
  Wall().DisplayOfferWall("Test");
  // The second request falls into the wait for the first. It must neither raise an alert nor keep
  // the wall from opening.
  stage.Wait(1);
  Wall().DisplayOfferWall("Test");
  stage.Wait(4);
  EXPECT_TRUE(Platform().isOfferWallOpened());
  EXPECT_EQ(QuillSays(), "");

  Ads::Service().mishap = Mishap::None;
  Close();
  Ads::Service().mishap = Mishap::Stall;
  Wall().DisplayOfferWall("Test");
  stage.Wait(AdCourse::MAX_WAIT + 1);
  EXPECT_THAT(QuillSays(), HasSubstr("errands")) << "one that never comes is given up";
}

TEST_F(OfferWall, CreditsAreToldApartAlsoWhenTheirIdsBeginAlike) {
  StartAtLevel30();
  // Each id is the beginning of another one, so a comparison by prefix would drop a good credit.
  // The last two records repeat earlier ids and must add nothing.
  for (const char* record : {R"({ "id": "12", "credits": 1 })", R"({ "id": "123", "credits": 2 })",
                             R"({ "id": "1", "credits": 3 })", R"({ "id": "12", "credits": 1 })",
                             R"({ "id": "1", "credits": 3 })"})
    Report(record);
  EXPECT_THAT(CreditsInInbox(), ElementsAre(1, 2, 3));
}

TEST_F(OfferWall, CreditsThatArriveDuringARestartWaitForTheSave) {
  StartAtLevel30();
  Session().RestartSession(/*forceHardRestart=*/false, /*forceDLCUpdate=*/false);
  Frames(1);
  // These records have no id and all count. The amount may also come as a string of digits, and
  // the order of arrival is kept.
  for (const char* record : {R"({ "credits": 3 })", R"({ "credits": "1" })", R"({ "credits": 2 })"})
    Report(record);
  EXPECT_EQ(Platform().GetOfferWallCreditQueueCount(), 3);
  Settle();
  Frames(1);
  EXPECT_THAT(CreditsInInbox(), ElementsAre(3, 1, 2));
}

TEST_F(OfferWall, ACreditOutlastsAKillAndIsNotGrantedAgainWhenOnlyItsConfirmationWasLost) {
  StartAtLevel30();
  Open();
  // The save gets no answer from here on, so the credit for Ducks is in the inbox but cannot be
  // confirmed. The report for Shells is then held back as well, which leaves two open entries and
  // one grant of 5.
  Server().On<UpdateUserDataRequest>().Stall();
  stage.Tap("Ducks/Take").Wait(0.1f);
  Ads::Service().mishap = Mishap::Stall;
  stage.Tap("Shells/Take").Wait(0.1f);
  ASSERT_THAT(CreditsInInbox(), ElementsAre(5));
  ASSERT_EQ(CountUnconfirmed(), 2u);

  Kill();
  Ads::Service().mishap = Mishap::None;
  Start();
  Settle();
  // Ducks is not paid a second time, and Shells, which was never reported before the kill, arrives
  // now.
  EXPECT_THAT(CreditsInInbox(), ElementsAre(5, 10));
  EXPECT_EQ(CountUnconfirmed(), 0u);
}

TEST_F(OfferWall, BadRecordsAreRefusedWithALineInTheLog) {
  StartAtLevel30();
  Report(R"({ "credits": 4 })");
  const int gems = Gems();
  // These carry no credit at all and are passed over without a line in the log.
  for (const char* record : {"null", "{}", R"({ "credits": 0 })"}) Report(record);
  EXPECT_FALSE(HasLogged("offer wall credit"));

  // Wrong types, a negative, a fraction, numbers out of range, another player's credit and an
  // overlong id. 4294967346 is 2^32 + 50 and would become 50 if it were cut to 32 bits.
  const std::string bad[] = {"[50]",
                             R"("50")",
                             R"({ "credits": -50 })",
                             R"({ "credits": 0.5 })",
                             R"({ "credits": 1e30 })",
                             R"({ "credits": 4294967346 })",
                             R"({ "credits": "lots" })",
                             R"({ "credits": true })",
                             R"({ "credits": [50] })",
                             R"({ "credits": { "$type": "UserModel" } })",
                             R"({ "credits": 50, "player": "somebody else" })",
                             R"({ "credits": 50, "id": ")" + std::string(5000, 'x') + "\" }"};
  for (const std::string& record : bad) {
    // The log is emptied for each record, so that every one must account for exactly one line of
    // its own.
    ForgetLogged();
    Report(record);
    EXPECT_EQ(CountLogged("offer wall credit"), 1) << record.substr(0, 60);
  }
  Settle();
  EXPECT_THAT(CreditsInInbox(), ElementsAre(4));
  EXPECT_EQ(Gems(), gems);
}

TEST(OfferWallBook, AnUnreadableFileIsKeptAsideAndCreditsGoOn) {
  const TempFolder folder;
  const std::string path = folder.path + "/book.json";
  OfferWallBook book(path);
  ExpectError("The offer wall's book is damaged");
  // Broken JSON, valid JSON of the wrong shape, and a number that is out of range. The copy set
  // aside is removed first, so each round has to make its own.
  for (const char* content : {"{ \"credits\": [", "[]", R"({ "credits": [ { "credits": 1e30 } ] })"}) {
    std::filesystem::remove(path + ".damaged");
    // The file changes under a book that is already open, which must cope with it at the next
    // call.
    Files::Replace(path, content);
    EXPECT_THAT(book.GetUnconfirmed("Ann"), IsEmpty());
    EXPECT_TRUE(book.Complete("Ann", "Ducks", 5));
    EXPECT_EQ(book.GetUnconfirmed("Ann").size(), 1u);
    EXPECT_THAT(book.GetUnconfirmed("Bob"), IsEmpty());
    EXPECT_EQ(Files::Read(path + ".damaged"), content);
  }
}

TEST_F(OfferWall, TheLastCreditIsKnownHoweverManyCameBefore) {
  StartAtLevel30();
  const int gems = Gems();
  // Each credit is worth 1, so gems gained plus items in the inbox equals the number of credits
  // granted, even after old items were paid out.
  const auto report = [&](int id) {
    Report(R"({ "credits": 1, "id": "credit-)" + std::to_string(id) + "\" }");
    Frames(1);
    return Gems() - gems + int(CreditsInInbox().size());  // a full inbox pays its oldest items out
  };
  for (int id = 0; id < 150; ++id) report(id);
  EXPECT_EQ(report(150), 151);
  // Ids 0 to 150 make 151 credits. Reporting the last once more must leave the sum as it is.
  EXPECT_EQ(report(150), 151);
}

}  // namespace
