// The reckless player claims letters and gifts, and scratches cards.

#include <fmt/format.h>

#include "economy/Economy.h"
#include "economy/resources/ResourceReward.h"
#include "economy/statistics/StatisticManager.h"
#include "platform/LocalBackend.h"
#include "platform/Publisher.h"
#include "rewards/inbox/Post.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/endurance/Pursuit.h"
#include "save/endurance/Trial.h"
#include "save/user/UserManager.h"
#include "stage/Expect.h"

namespace {

/// Letters and gifts are worth one league point each and cards one clover, which nothing else pays here. So
/// in whatever save is loaded, the balances must be what its claims and its cards add up to.
class Prizes : public Pursuit {
 public:
  void Prepare(const Player& player) override {
    const char* loot =
        R"({ "odds": 1, "loot": { "$type": "ResourceLoot", "resourceName": "CharacterClover", "amount": 1 } })";
    // Both odds hold the same loot, so whichever is drawn, a card pays one clover. The doubled
    // braces are for fmt; the loot goes in as an argument and needs none.
    player.stage.Provide(
        "data/config/LootsConfig.json",
        fmt::format(R"({{ "lootTables": [{{ "name": "Card", "lootOdds": [{0}, {0}] }}] }})", loot));
    player.stage.Provide("data/config/DailyScratchConfig.json", R"({ "openPeriod": 7200, "closePeriod": 2,
      "lootTableNames": ["Card"], "interstitialPrereqs": [{ "$type": "DisabledPrerequisite" }] })");
  }

  void Act(const Player& player) override {
    // Comes before anything new is done, so the first step of a life judges the save as it was
    // loaded.
    CheckBalances(player);
    if (player.roll(4) == 0) SendLetter();
    if (player.roll(4) == 0 && !Publisher::Current().GetIdentity().isGuest) SendGift(player);

    auto& inbox = InboxManager::instance();
    if (const auto& waiting = inbox.unclaimedInboxItems(); !waiting.empty() && player.roll(2) == 0) {
      const auto item = waiting[player.roll(int(waiting.size()))];
      // Asked before the claim, because a claimed letter leaves the user's inbox, as CheckBalances
      // relies on.
      const bool isGift = inbox.GetInboxType(item) == InboxType::Admin;
      if (inbox.ClaimInboxItem(item)) player.note(isGift ? "gift" : "letter");
    }

    auto& cards = DailyScratchManager::instance();
    // Up to four rubs, fewer if the card can no longer be claimed. Cells count from 1, hence the 1
    // + below.
    for (int rubs = player.roll(5); rubs > 0 && cards.CanClaim("Card"); --rubs) {
      cards.TryRevealLoot("Card", 1 + player.roll(cards.GetCellCount("Card")));
      if (cards.HasRewardedLoot("Card")) player.note("card");
    }
  }

  void Audit(const Player& player) override { CheckBalances(player); }
  std::vector<std::string> Judge(const std::string& diaries) const override {
    return {};
  }  // "wrong" is a fault

 private:
  static void SendLetter() {
    InboxManager::instance().AddInboxItem(std::make_shared<ResourceReward>("LeaguePoint", 1), "", "", {});
    // Must go with each letter: one that lies in the inbox uncounted would make the claims come
    // out one too low.
    UserManager::instance().IncrementCounter("Letters");
  }

  void SendGift(const Player& player) {
    try {
      // The life's number keeps the timestamps of different lives apart: the first gift of life 12
      // gets 12001. That holds for fewer than a thousand gifts in a life.
      Post::AddGift(fmt::format(
          R"({{"reward": {{"$type": "ResourceReward", "resourceName": "LeaguePoint", "amount": 1}},
               "awardTimestamp": {}}})",
          player.life * 1000 + ++m_gifts));
    } catch (const DatabaseError& error) {
      // The gift is then simply not sent. Nothing has to be undone, since only claimed gifts are
      // counted.
      if (!error.isBusy) throw;  // another device has the file
    }
  }

  static void CheckBalances(const Player& player) {
    const auto& inbox = InboxManager::instance();
    // Claimed letters are gone from the inbox, while claimed gifts stay in theirs with a mark.
    // With five letters sent, two still waiting and one gift claimed, the claims are 5 - 2 + 1 =
    // 4, and so must be the points.
    int claims = UserManager::instance().GetCounter("Letters") - int(inbox.GetInbox(InboxType::User)->size());
    if (const InboxItems* gifts = inbox.GetInbox(InboxType::Admin))
      claims += int(std::ranges::count_if(*gifts, &InboxItemModel::IsClaimed));
    if (const int points = AmountOf("LeaguePoint"); points != claims)
      player.note(fmt::format("wrong {} points for {} claims", points, claims));

    const int cards =
        StatisticManager::instance().GetStatisticValue("DailyScratcherCompleted", StatisticContext::Game);
    if (const int clovers = AmountOf("CharacterClover"); clovers != cards)
      player.note(fmt::format("wrong {} clovers for {} cards", clovers, cards));
  }

  int m_gifts = 0;
};

TEST(NothingIsLost, LettersGiftsAndCardsPayOnce) {
  Prizes prizes;
  auto tally = RunTrial(16, &prizes);
  // No gift is asked for, as guests send none and a busy file may turn the others away.
  for (const char* kind : {"kills", "letter", "card"}) EXPECT_GT(tally[kind], 0) << kind;
}

}  // namespace
