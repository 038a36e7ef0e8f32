// The reckless player does errands on the offer wall, while the ad service has its bad days too.

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "economy/Economy.h"
#include "economy/resources/ResourceReward.h"
#include "platform/Publisher.h"
#include "platform/StandInAd.h"
#include "rewards/inbox/InboxManager.h"
#include "save/endurance/Pursuit.h"
#include "save/endurance/Trial.h"
#include "save/user/UserManager.h"
#include "services/ads/Ads.h"
#include "services/ads/OfferWallManager.h"
#include "stage/Expect.h"

namespace {

/// Each credit is known by its amount, and each save by a name that it is given before its first errand:
///
///   doing SAVE N         is about to tap an errand that pays N; a kill may come in between
///   earned SAVE N        the service has it
///   inbox SAVE N N …     the credits that the audit found there
class OfferWallCredits : public Pursuit {
 public:
  void Prepare(const Player& player) override {
    player.stage.Amend("data/config/OfferWallConfig.json",
                       R"({ "enablePrereqs": [], "maxFailedAlerts": 0, "pollingCheckInterval": 3 })");
    m_lastAmount = player.life * 100;
  }

  void Act(const Player& player) override {
    if (player.roll(4) == 0) Ads::Service().mishap = Mishap(player.roll(2) ? 0 : player.roll(5));
    if (auto* offer = World::Find<StandInOffer>()) return player.roll(3) ? Do(*offer, player) : CloseWall();
    if (player.roll(2) == 0) OpenWall();
  }

  void Audit(const Player& player) override {
    OpenWall();  // the clock has jumped, and only a visit has the game ask for credits
    player.stage.Wait(0.1f);
    CloseWall();
    player.stage.Wait(0.1f);
    SkipSeconds(5);
    player.stage.Wait(0.1f);
    player.recover();

    std::string line = "inbox " + GetSaveName();
    for (const auto& item : InboxManager::instance().unclaimedInboxItems())
      if (item->tags == std::vector<std::string>{"OfferWallCreditReward"})
        line += fmt::format(" {}", dynamic_cast<const ResourceReward&>(*item->reward).amount);
    player.note(line);
    if (!Ads::Service().Book().GetUnconfirmed(GetWallPlayer()).empty())
      player.note("wrong unconfirmed credits");
  }

  std::vector<std::string> Judge(const std::string& diaries) const override {
    std::map<std::string, std::multiset<int>> amounts[KINDS];
    std::istringstream lines(diaries);
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      std::string kind, save;
      words >> kind >> save;
      if (kind == "inbox") amounts[Inbox][save] = {std::istream_iterator<int>(words), {}};
      if (int amount; (kind == "doing" || kind == "earned") && words >> amount)
        amounts[kind == "doing" ? Doing : Earned][save].insert(amount);
    }

    std::vector<std::string> faults;
    for (const auto& [save, earned] : amounts[Earned]) {
      // A guest who signs in to an account that has a save leaves their own behind.
      if (save.starts_with("Guest") && !amounts[Inbox].contains(save)) continue;
      if (!std::ranges::includes(amounts[Inbox][save], earned)) faults.push_back(save + " lost a credit");
    }
    for (const auto& [save, found] : amounts[Inbox])
      if (!std::ranges::includes(amounts[Doing][save], found))
        faults.push_back(save + " has a credit too many");
    return faults;
  }

 private:
  using Mishap = LocalAdMediation::Mishap;
  enum Kind { Doing, Earned, Inbox, KINDS };

  static std::string GetSaveName() { return UserManager::instance().GetTag("SaveName"); }
  static std::string GetWallPlayer() {
    return UserManager::instance().GetTag(OfferWallManager::OFFERWALL_PLAYER);
  }

  void OpenWall() {
    const char* kind = Publisher::Current().GetIdentity().isGuest ? "Guest" : "Account";
    if (GetSaveName().empty())
      UserManager::instance().SetTag("SaveName", kind + std::to_string(++m_lastAmount));
    OfferWallManager::instance().DisplayOfferWall("Endurance");
    m_saveByWallPlayer[GetWallPlayer()] = GetSaveName();
  }
  static void CloseWall() { World::Find<StandInOffer>()->GetComponentInAncestors<StandInAd>()->Close(); }

  /// The wall may have been opened by the player before; what is done on it is theirs.
  void Do(StandInOffer& offer, const Player& player) {
    offer.credits = ++m_lastAmount;
    offer.Owner().name = std::to_string(offer.credits);  // else it could be done only once a day
    const std::string save = m_saveByWallPlayer.at(Ads::Service().offerWallPlayer);
    player.note(fmt::format("doing {} {}", save, offer.credits));
    offer.OnButtonClick();
    player.note(fmt::format("earned {} {}", save, offer.credits));
  }

  int m_lastAmount = 0;
  std::map<std::string, std::string> m_saveByWallPlayer;
};

TEST(NothingIsLost, OfferWallCreditsComeOnceAndToWhoEarnedThem) {
  OfferWallCredits credits;
  auto tally = RunTrial(16, &credits);
  for (const char* kind : {"kills", "earned", "inbox"}) EXPECT_GT(tally[kind], 0) << kind;

  const std::string before = "doing A 1\nearned A 1\ndoing A 2\ndoing B 3\nearned B 3\ninbox B 3\n";
  for (const auto& [inbox, faults] : {std::pair{"1", 0u}, {"1 2", 0u}, {"2", 1u}, {"1 1", 1u}, {"1 3", 1u}})
    EXPECT_EQ(credits.Judge(before + "inbox A " + inbox).size(), faults) << inbox;
}

}  // namespace
