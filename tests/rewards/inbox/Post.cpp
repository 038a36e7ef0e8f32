/*
 * Fills the two inboxes that a player has. Send goes through InboxManager, while the admin
 * functions handle text: Gift writes one item as JSON, and AddGift joins it to the items already
 * stored and passes the whole list to SetGifts, which overwrites the player's adminInbox entry on
 * the local backend.
 */
#include "rewards/inbox/Post.h"

#include <fmt/format.h>

#include "economy/resources/ResourceReward.h"
#include "engine/core/Json.h"
#include "platform/LocalBackend.h"
#include "save/backend/PlayFabManager.h"

namespace Post {

InboxManager::Item Send(int gems, InboxManager::Tags tags) {
  auto& inbox = InboxManager::instance();
  inbox.AddInboxItem(std::make_shared<ResourceReward>("Premium", gems), "", "", std::move(tags));
  // Relies on the manager putting a new item at the end of the unclaimed ones.
  return inbox.unclaimedInboxItems().back();
}

std::string Gift(int gems, int64_t awardTimestamp, int64_t claimTimestamp) {
  return fmt::format(R"({{"reward": {{"$type": "ResourceReward", "resourceName": "Premium", "amount": {}}},
                          "tags": ["AdminGrant"], "awardTimestamp": {}, "claimTimestamp": {}}})",
                     gems, awardTimestamp, claimTimestamp);
}

void SetGifts(const std::vector<std::string>& gifts) {
  LocalBackend::instance().Store().UpdateUserData(
      PlayFabManager::instance().playFabId,
      {{"adminInbox", fmt::format(R"({{"inboxItems": [{}]}})", fmt::join(gifts, ","))}});
}

void AddGift(const std::string& gift) {
  const std::string inbox =
      LocalBackend::instance().Store().UserData(PlayFabManager::instance().playFabId)["adminInbox"].Value;
  std::vector<std::string> gifts;
  // With nothing stored there is no JSON to parse, and the new gift becomes the only item.
  if (!inbox.empty()) {
    const Value known = ReadJsonValue(inbox);
    for (const Value& other : *known["inboxItems"].List()) gifts.push_back(WriteJson(other));
  }
  gifts.push_back(gift);
  SetGifts(gifts);
}

std::vector<int> Waiting() {
  std::vector<int> amounts;
  for (const auto& item : InboxManager::instance().unclaimedInboxItems())
    amounts.push_back(item->reward->GetResourceAnalyticsEntry()->quantity.ToInt());
  return amounts;
}

}  // namespace Post
