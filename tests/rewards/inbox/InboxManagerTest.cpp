/*
 * Follows inbox items from their arrival through the claim to the stored data and the next login.
 * Items of the game live in the player's save, gifts from the server under "adminInbox", and the
 * manager lists both together with the gifts in front. A claim pays at once but its mark reaches
 * the server later, so the tests delay, refuse or cut off the requests in between and then compare
 * the gems with what still waits. Stored data is read after a save or a wait.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/Economy.h"
#include "economy/resources/ResourceReward.h"
#include "rewards/inbox/InboxReward.h"
#include "rewards/inbox/Post.h"
#include "save/SessionFixture.h"
#include "save/user/UserModel.h"

namespace {

using Post::Gift;
using Post::Waiting;
using testing::ElementsAre;
using testing::IsEmpty;

class Inbox : public SessionFixture {
 protected:
  void SetUp() override {
    Start();
    SetAmount("Premium", 0);
  }

  static InboxManager& Manager() { return InboxManager::instance(); }
  // Rows count only what is unclaimed, so the list moves up after a claim: calling this twice with
  // 0 takes two different items.
  static void Claim(size_t row) { Manager().ClaimInboxItem(Manager().unclaimedInboxItems().at(row)); }
  static int Gems() { return AmountOf("Premium"); }

  void Restart() {
    Session().RestartSession(/*forceHardRestart=*/false, false);
    Settle();
  }
  void Receive(const std::vector<std::string>& gifts) {
    // The restart loads the save again, so what the player has is stored first. The gifts are set
    // on the server and reach the game with that restart.
    Save();
    Post::SetGifts(gifts);
    Restart();
  }
};

TEST_F(Inbox, AnItemOfTheGamePaysOnceAndIsGone) {
  const auto item = Post::Send(20, {"trophy", "Daily"});
  Post::Send(30);
  EXPECT_EQ(item->awardTimestamp, ServerTime());
  // The order of the tags does not matter, but the item must have each of them; asking for none
  // finds nothing.
  EXPECT_EQ(Manager().GetUnclaimedInboxItemsWithTags({"Daily", "trophy"}), InboxItems{item});
  EXPECT_FALSE(Manager().HasUnclaimedInboxItemsWithTags({"trophy", "Weekly"}));
  EXPECT_FALSE(Manager().HasUnclaimedInboxItemsWithTags({}));

  Manager().ClaimInboxItem(item);
  // The item has left the inbox by now, so this logs the message below and pays nothing: 20 gems,
  // not 40.
  Manager().ClaimInboxItem(item);
  EXPECT_TRUE(HasLogged("Unable to claim inbox item, cannot find the correct inbox."));
  EXPECT_EQ(Gems(), 20);

  // A claimed item of the game goes out with the ordinary queued save, so the wait has to outlast
  // its period.
  stage.Wait(Session().GetQueueSavePeriod() + 1);
  EXPECT_EQ(UserModel::Deserialize(Stored("user"))->inboxItems.size(), 1u);
  EXPECT_FALSE(Server().Store().UserData(Client().playFabId).contains("adminInbox"));
  const Value claim = Events("player_claimed_inbox_item").at(0).body;
  EXPECT_EQ(claim["InboxType"], "User");
  EXPECT_EQ(claim["Tags"], "trophy, Daily");
  EXPECT_EQ(claim["Reward"]["amount"].ToInt(), 20);
  EXPECT_EQ(Accounts().Events("economy_transactions").back()["type"], "ClaimInboxItem");
}

TEST_F(Inbox, GiftsComeFirstAndTheirClaimIsSavedAtOnce) {
  Post::Send(5);
  // The gift of 99 already bears a claim time and does not wait. The 5 was sent first and still
  // comes last.
  Receive({Gift(10, 1), Gift(99, 2, /*claimTimestamp=*/3), Gift(20, 4)});
  EXPECT_THAT(Waiting(), ElementsAre(10, 20, 5));

  const auto gift = Manager().unclaimedInboxItems()[1];
  Manager().ClaimInboxItem(gift);
  Manager().ClaimInboxItem(gift);
  EXPECT_TRUE(HasLogged("Unable to claim inbox item, admin inbox item is already claimed."));
  Settle();
  // The stored list includes the claimed 99, so the gift in row 1 of those waiting is entry 2
  // here.
  EXPECT_EQ(ReadJson<InboxModel>(Stored("adminInbox"))->inboxItems.at(2)->claimTimestamp,
            gift->claimTimestamp);

  // No Save comes before this, so the next start finds only what the claim itself has written.
  Kill();
  Start();
  EXPECT_THAT(Waiting(), ElementsAre(10, 5));
  EXPECT_EQ(Gems(), 20);
}

TEST_F(Inbox, AClaimKeepsGiftsThatCameWhileTheGameRan) {
  Receive({Gift(10, 1), Gift(20, 2)});
  // The server's list grows while the game holds the older one. Writing that one back whole would
  // lose the 40.
  Post::SetGifts({Gift(10, 1), Gift(20, 2), Gift(40, 3)});
  Claim(0);
  Claim(0);  // while the first is on its way
  stage.Wait(Session().GetQueueSavePeriod() + 1);

  Restart();
  EXPECT_THAT(Waiting(), ElementsAre(40));
  EXPECT_EQ(Gems(), 30);
}

TEST_F(Inbox, AGiftThatComesBetweenTheReadAndTheWriteIsKept) {
  for (const bool isWrittenAtNextLogin : {false, true}) {
    SCOPED_TRACE(isWrittenAtNextLogin ? "at the next login" : "during play");
    // Both rounds play the same inbox, so the second numbers its gifts from 11 to keep them apart
    // from 1 and 2 of the first.
    const int first = isWrittenAtNextLogin ? 11 : 1;
    Receive({Gift(10, first)});
    const int gemsBefore = Gems();
    // With the read stalled, the claim cannot get as far as its write before the game is killed,
    // which leaves the write to the next login.
    if (isWrittenAtNextLogin) Server().On<GetUserDataRequest>().Stall();
    Claim(0);
    if (isWrittenAtNextLogin) Kill(), stage.Launch();

    Server().On<UpdateUserDataRequest>().Delay(1).Times(1);
    // Once the write is pending, the list has been read. The delay of a second leaves room to add
    // the 40 before the write lands.
    stage.WaitUntil([] { return Client().isUpdateUserDataRequestPending(); }, "the write");
    Post::SetGifts({Gift(10, first), Gift(40, first + 1)});
    Settle();
    Restart();
    EXPECT_THAT(Waiting(), ElementsAre(40));
    EXPECT_EQ(Gems(), gemsBefore + 10);
  }
}

TEST_F(Inbox, TheMarkOfAClaimStaysWithItsRewardThroughAFailedWrite) {
  Receive({Gift(10, 1)});
  // Only the first write fails. Gift and gems must still agree afterwards: neither paid and
  // waiting again, nor gone and unpaid.
  Server().On<UpdateUserDataRequest>().Refuse(Code::ExpiredAuthToken).Times(1);
  Claim(0);
  Settle();
  EXPECT_THAT(Waiting(), IsEmpty());
  EXPECT_EQ(Gems(), 10);

  Post::SetGifts({Gift(20, 2)});
  Save();
  EXPECT_THAT(Stored("adminInbox"), testing::HasSubstr(Gift(20, 2))) << "written only after a claim";
}

TEST_F(Inbox, ARestartThatKeepsTheSaveBringsNoClaimedGiftBack) {
  Receive({Gift(10, 1)});
  Claim(0);
  // Follows the claim with no Settle between, so the restart may overtake the write of its mark.
  GameManager::instance().StartRoutine(GameManager::instance().SoftRestart(/*resetSession=*/false));
  Settle();
  EXPECT_THAT(Waiting(), IsEmpty());
}

TEST_F(Inbox, AnotherPlayerHasAnotherInbox) {
  // Both have signed in once and Bob comes last, so the items below are his.
  for (const char* player : {"Ann", "Bob"}) {
    Accounts().SignIn(player);
    Settle();
  }
  Post::Send(5);
  Receive({Gift(10, 1)});
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_THAT(Waiting(), IsEmpty());
}

TEST_F(Inbox, ABadAdminInboxIsRefusedAndLeftAsItIs) {
  Post::Send(5);
  SetAmount("Premium", 70);
  // Broken JSON, values that are no item, a negative amount, a type that is no reward, a text for
  // a time, and nesting deep enough to exhaust a parser that recurses without a limit.
  const std::string cases[] = {"{",
                               "7",
                               "null",
                               Gift(-50, 2),
                               R"({"reward": {"$type": "SessionManager"}})",
                               R"({"awardTimestamp": "yesterday"})",
                               R"({"tags": )" + std::string(100'000, '[')};
  for (const std::string& bad : cases) {
    SCOPED_TRACE(bad.substr(0, 60));
    ExpectError("nbox");
    Receive({Gift(10, 1), bad});
    // The good gift of 10 is not shown either: one bad entry has the whole list refused, and only
    // the game's own item remains.
    EXPECT_THAT(Waiting(), ElementsAre(5));
    Save();
    EXPECT_NE(Stored("adminInbox").find(bad), std::string::npos);
  }
  EXPECT_EQ(Gems(), 70);
}

TEST_F(Inbox, AGiftThatOnlyALaterVersionCanGiveWaitsForIt) {
  // Unlike the bad entries above, this is a known reward around an unknown one, and it does not
  // hold up the gifts beside it.
  const std::string later =
      R"({"reward":{"$type":"InboxReward","reward":{"$type":"LaterReward","amount":3}},)"
      R"("tags":["AdminGrant"],"awardTimestamp":1})";
  Receive({later, Gift(10, 1), Gift(20, 2)});
  EXPECT_THAT(Waiting(), ElementsAre(10, 20));
  Claim(0);
  Settle();
  // The claim rewrites the list, and the gift that could not be read must pass through that
  // unchanged.
  EXPECT_THAT(Stored("adminInbox"), testing::HasSubstr(later));

  Restart();
  EXPECT_THAT(Waiting(), ElementsAre(20));
  EXPECT_EQ(Gems(), 10);
}

TEST_F(Inbox, OfTooManyItemsTheOldestPayByThemselves) {
  const size_t most = InboxManager::MOST_USER_ITEMS;
  Receive({Gift(1000, 1)});
  for (size_t i = 0; i < most; ++i) Post::Send(1);
  EXPECT_EQ(Gems(), 0);
  // The inbox is exactly full, so each of these two pushes out an oldest item worth 1, which makes
  // 2 gems.
  Post::Send(5);
  Post::Send(5);
  EXPECT_EQ(Gems(), 2);
  EXPECT_EQ(Waiting().front(), 1000) << "the studio's gifts are no part of the save";

  // A save from before there was a limit.
  InboxItems& items = *Manager().GetInbox(InboxType::User);
  // Put in directly, past the limit, and in front, where the oldest stand. The restart then pays
  // these thirty of 5 each, 150 gems on top of the 2.
  items.insert(items.begin(), 30, items.back());
  Save();
  Restart();
  EXPECT_EQ(Manager().GetInbox(InboxType::User)->size(), most);
  EXPECT_EQ(Gems(), 2 + 30 * 5);
}

TEST_F(Inbox, WhatThePlayerHasNoRoomForWaits) {
  const auto item = Post::Send(20);
  SetAmount("Premium", ResourceManager::instance().GetResourceLimit("Premium"));
  EXPECT_FALSE(Manager().HasClaimableInboxItems());
  // Without room the claim is refused, and the item stays instead of being lost.
  Manager().ClaimInboxItem(item);
  EXPECT_THAT(Waiting(), ElementsAre(20));

  SetAmount("Premium", 0);
  EXPECT_TRUE(Manager().HasClaimableInboxItems());
}

TEST_F(Inbox, AnInboxRewardParksWhatItCarries) {
  const auto gems = std::make_shared<ResourceReward>("Premium", 7);
  const auto parcel = std::make_shared<InboxReward>(gems, InboxManager::Tags{"EventReward"});
  // Returns itself once for each item it has parked, three here, although no gem is paid yet.
  EXPECT_THAT(parcel->Apply(3, true, nullptr), ElementsAre(parcel, parcel, parcel));
  EXPECT_EQ(Manager().GetUnclaimedInboxItemsWithTag("EventReward").size(), 3u);
  EXPECT_EQ(Gems(), 0);
  EXPECT_EQ(parcel->Localize(2), gems->Localize(2));

  Session().RestartSession(false, false);
  stage.WaitUntil([] { return !User().HasUser(); }, "the save to be dropped");
  // There is no save to park anything in at this moment, so nothing is given back. The three from
  // before return with the save, and no fourth joins them.
  EXPECT_THAT(parcel->Apply(1, true, nullptr), IsEmpty());
  Settle();
  EXPECT_THAT(Waiting(), ElementsAre(7, 7, 7));
}

TEST_F(Inbox, TagsChooseTheTextsUnlessAnItemHasItsOwn) {
  // A fixed rank among the tags decides, not their order: AdminGrant wins although EventReward
  // stands first. Name and description are chosen separately, so OfferWallCreditReward has a name
  // of its own and the generic description.
  const struct {
    InboxManager::Tags tags;
    std::string name, description;
  } cases[] = {{{"EventReward", "AdminGrant"}, "Admin", "Admin"},
               {{"AdminGrant", "GrantToEvent"}, "Admin", "AdminUserEvent"},
               {{"EventReward", "PeriodicBlitzReward"}, "PeriodicBlitzReward", "PeriodicBlitzReward"},
               {{"EventReward"}, "EventReward", "EventReward"},
               {{"OfferWallCreditReward"}, "OfferWallCreditReward", "Generic"},
               {{"GrantToEvent"}, "Generic", "Generic"}};
  const auto& texts = LocalizationManager::instance();
  for (const auto& [tags, name, description] : cases) {
    const auto item = Post::Send(5, tags);
    EXPECT_EQ(item->LocalizeName(), texts.GetText("InboxItemName_" + name));
    EXPECT_EQ(item->LocalizeDescription(),
              texts.GetText("InboxItemDescription_" + description, {{"rewards", item->reward->Localize(1)}}));
  }

  InboxItemModel item;
  // A custom text that the game has a translation for is translated, as "Admin" is here; any other
  // is shown as written.
  item.customName = "Admin";
  item.customDescription = "Sorry for the storm";
  EXPECT_EQ(item.LocalizeName(), "A gift for you");
  EXPECT_EQ(item.LocalizeDescription(), "Sorry for the storm");
}

}  // namespace
