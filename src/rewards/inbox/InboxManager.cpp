/*
 * Keeps the two lists of waiting rewards and carries out adding, removing and claiming. Each of
 * these changes a list or marks an item, rebuilds the cache of unclaimed items, fires an event and
 * then asks the session to save, in that order. A claim applies the reward before it takes the
 * item out, so a reward that gives nothing leaves the item where it was. Admin claims also set
 * m_isAdminInboxDirty, which TakeChangedAdminInbox clears as it hands out the JSON.
 */
#include "rewards/inbox/InboxManager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "economy/gacha/GachaBoxManager.h"
#include "economy/items/ItemReward.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/EnumUtil.h"
#include "foundation/util/Lists.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"

REGISTER_TYPE(InboxManager)

namespace {

constexpr char WAITS_FOR_UPDATE[] = "WaitsForUpdate";  // a tag that no text knows

std::shared_ptr<UserModel> GetSave() {
  const auto& users = UserManager::instance();
  return users.HasUser() ? users.GetUser() : nullptr;
}

/// A negative amount would take from the player.
bool IsGift(const InboxManager::Item& item) {
  if (!item) return false;
  // A quantity of -5 fails and 0 passes. No reward or no entry passes too, which lets through the
  // gifts that SetLaterGiftsAside has stripped.
  const auto entry = item->reward ? item->reward->GetResourceAnalyticsEntry() : std::nullopt;
  return !entry || entry->quantity.ToInt64() >= 0;
}

/// Whether anything in it is of a class that this version lacks.
bool HasUnknownClass(const Value& value) {
  // Lists and maps are searched to any depth, since an unknown class may sit deep inside a reward
  // set.
  if (const ValueList* list = value.List()) return std::ranges::any_of(*list, HasUnknownClass);
  const ValueMap* map = value.Map();
  if (!map) return false;
  const std::string name = value["$type"].ToText();
  // A "$type" of "Game.GemReward, Game" is looked up as "Game.GemReward". Without a comma, find
  // gives npos and substr keeps the whole name.
  return (!name.empty() && !Type::Find(name.substr(0, name.find(',')))) ||
         std::ranges::any_of(*map, [](const auto& member) { return HasUnknownClass(member.second); });
}

/// A gift that only a later version can give stays in the list without its reward: gifts have no ids, so the
/// claims of the others find theirs by the order, too (MergeAdminInbox). The backend's list keeps the reward.
std::string SetLaterGiftsAside(const std::string& adminInbox) {
  try {
    const Value inbox = ReadJsonValue(adminInbox);
    if (!HasUnknownClass(inbox) || !inbox["inboxItems"].List()) return adminInbox;
    for (Value gift : *inbox["inboxItems"].List()) {
      if (!HasUnknownClass(gift["reward"])) continue;
      // The whole reward goes even if just one part nested in it is unknown, and the new list
      // replaces the gift's own tags.
      gift.Map()->erase("reward");
      (*gift.Map())["tags"] = ValueList{WAITS_FOR_UPDATE};
    }
    return WriteJson(inbox);
  } catch (const JsonError&) {
    // Text that does not parse is left to the deserializer in LoadAdminInbox.
    return adminInbox;
  }
}

void ReportClaim(const InboxItemModel& item, InboxType type) {
  PlayFabManager::instance().WritePlayerEvent("player_claimed_inbox_item",
                                              ValueMap{{"InboxType", EnumUtil::GetName(type)},
                                                       {"Reward", JsonUtil::ToValue(item.reward)},
                                                       {"Tags", item.SummarizeTags()}});
}

}  // namespace

Routine InboxManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  initialized = true;
  // As long as the save is the same, the backend's record is as old as the login, and lacks the claims since.
  if (const auto save = GetSave(); !save || save != m_save.lock()) {
    // The pointer is weak, so a save that is gone gives null and cannot be mistaken for a new one
    // at the same address. Without a save, the admin inbox is loaded each time.
    m_save = save;
    LoadAdminInbox();
  }
  RefreshCachedData();
  // The save may come with too many items, or have got them from AddInboxItem before this point,
  // where the surplus is left alone.
  ClaimSurplus();
  co_await NextFrame();
}

Routine InboxManager::Reset() {
  // Lets Initialize run again. The admin inbox and the claims marked in it stay as long as the
  // save is the same object.
  initialized = false;
  return Initialize();
}

// --- the admin inbox

void InboxManager::LoadAdminInbox() {
  // Cleared first, so that each early return below leaves no admin inbox and nothing to write
  // back.
  m_adminInbox = nullptr;
  m_isAdminInboxDirty = false;
  const auto& client = PlayFabManager::instance();
  if (!client.IsEnabled()) return;
  if (!client.userData) return Log::Warning("Unable to initialize inbox, playfabUserData is null.", this);
  if (!client.userData->contains(ADMIN_INBOX_KEY)) return;

  const auto inbox =
      JsonUtil::DeserializeObject<InboxModel>(SetLaterGiftsAside(client.userData->at(ADMIN_INBOX_KEY).Value));
  // One null item or negative amount refuses the whole document. m_adminInbox then stays null, so
  // none of it is shown, claimed or sent back.
  if (inbox && !std::ranges::all_of(inbox->inboxItems, IsGift))
    return Log::Error("The admin inbox is refused: one of its items is no gift.", this);
  m_adminInbox = inbox;
}

std::optional<std::string> InboxManager::SerializeAdminInbox() const {
  if (!m_adminInbox) return std::nullopt;
  return JsonUtil::SerializeObject(m_adminInbox);
}

std::optional<std::string> InboxManager::TakeChangedAdminInbox() {
  // The exchange clears the flag, so a second call without a new admin claim in between gives
  // nullopt.
  return std::exchange(m_isAdminInboxDirty, false) ? SerializeAdminInbox() : std::nullopt;
}

// --- both inboxes

InboxItems* InboxManager::GetInbox(InboxType type) const {
  if (type == InboxType::Admin) return m_adminInbox ? &m_adminInbox->inboxItems : nullptr;
  if (type == InboxType::User) {
    const auto save = GetSave();
    // Points into the save itself, so it must not be kept once the user changes.
    return save ? &save->inboxItems : nullptr;
  }
  Log::Warning("Unable to get inbox, " + EnumUtil::GetName(type) + " is not supported.", this);
  return nullptr;
}

InboxType InboxManager::GetInboxType(const Item& item) const {
  for (const InboxType type : allInboxTypes)
    if (const InboxItems* inbox = GetInbox(type); item && inbox && Contains(*inbox, item)) return type;
  return InboxType::None;
}

void InboxManager::RefreshCachedData() {
  m_unclaimedInboxItems.clear();
  for (const InboxType type : allInboxTypes)
    if (const InboxItems* inbox = GetInbox(type))
      std::ranges::copy_if(*inbox, std::back_inserter(m_unclaimedInboxItems), [](const Item& item) {
        // Gifts set aside for a later version stay in the admin list but out of this cache, and so
        // out of the dialog and the badges.
        return item && !item->IsClaimed() && !item->HasTag(WAITS_FOR_UPDATE);
      });
}

InboxItems InboxManager::GetUnclaimedInboxItemsWithTag(const std::string& tag) const {
  // An empty tag finds nothing, rather than everything.
  return tag.empty() ? InboxItems() : GetUnclaimedInboxItemsWithTags({tag});
}

InboxItems InboxManager::GetUnclaimedInboxItemsWithTags(const Tags& tags) const {
  InboxItems items = m_unclaimedInboxItems;
  // Works on the copy, so the cache stays whole and the order is kept.
  std::erase_if(items, [&](const Item& item) { return !item->HaveTags(tags); });
  return items;
}

bool InboxManager::HasClaimableInboxItems() const {
  return std::ranges::any_of(m_unclaimedInboxItems, &InboxItemModel::CanBeClaimed);
}

bool InboxManager::HasUnclaimedInboxItemsWithTag(const std::string& tag) const {
  return !GetUnclaimedInboxItemsWithTag(tag).empty();
}

bool InboxManager::HasUnclaimedInboxItemsWithTags(const Tags& tags) const {
  return !GetUnclaimedInboxItemsWithTags(tags).empty();
}

// --- the user inbox

bool InboxManager::AddInboxItem(std::shared_ptr<IReward> reward, std::string customName,
                                std::string customDescription, Tags tags) {
  auto item = std::make_shared<InboxItemModel>();
  item->reward = std::move(reward);
  item->customName = std::move(customName);
  item->customDescription = std::move(customDescription);
  item->tags = std::move(tags);
  item->awardTimestamp = TimeManager::instance().GetServerTime();
  return AddInboxItem(std::move(item));
}

bool InboxManager::AddInboxItem(Item item) {
  InboxItems* inbox = GetInbox(InboxType::User);
  if (!item || !inbox) {
    Log::Warning(item ? "Unable to add inbox item, user inbox is empty."
                      : "Unable to add inbox item, inbox item is null.",
                 this);
    return false;
  }
  inbox->push_back(item);
  // Fired before any surplus is claimed, so listeners hear of the new item before a claim can take
  // one away.
  OnUserInboxChanged(inboxItemAddedEvent, item);
  if (initialized) ClaimSurplus();  // earlier, what they pay with may not be there yet
  return true;
}

void InboxManager::RemoveInboxItem(Item item) {
  if (!item) return Log::Warning("Unable to remove inbox item, inbox item is null.", this);
  InboxItems* inbox = GetInbox(InboxType::User);
  if (!inbox) return Log::Warning("Unable to remove inbox item, user inbox is empty.", this);
  // Compares pointers, so an equal copy of the item removes nothing. The event and the save follow
  // in either case.
  std::erase(*inbox, item);
  OnUserInboxChanged(inboxItemRemovedEvent, item);
}

void InboxManager::OnUserInboxChanged(InboxItemDelegate& event, const Item& item) {
  // Comes before the event, so that a listener that asks the manager already sees the change.
  RefreshCachedData();
  event(item);
  SessionManager::instance().SaveUser();
}

// --- claiming

void InboxManager::ClaimSurplus() {
  const InboxItems* inbox = GetInbox(InboxType::User);
  // With 103 items it claims until 100 are left. New items go to the back, so the search from the
  // front finds the oldest, passing over those that cannot be claimed now.
  while (inbox && inbox->size() > MOST_USER_ITEMS) {
    const auto oldest =
        std::ranges::find_if(*inbox, [](const Item& item) { return item && item->CanBeClaimed(); });
    // A refused claim has to end the loop: the next search would find the same item again, without
    // end.
    if (oldest == inbox->end() || !ClaimInboxItem(*oldest)) return;
  }
}

// Takes the item by value because ClaimSurplus passes the list's own pointer, which TakeOut erases
// while the report and the event still need the item.
bool InboxManager::ClaimInboxItem(Item item, SceneObject* dooberOrigin) {
  if (!CheckCanClaim(item)) return false;
  // Asked before TakeOut, after which a user item is in no list.
  const InboxType type = GetInboxType(item);

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "ClaimInboxItem";
  row.context =
      ValueMap{{"tags", item->ContextualizeTags()}, {"rewardSetName", item->ContextualizeRewardSet()}};
  // An item without a reward pays nothing but is still taken out and reported.
  if (item->reward) {
    const Rewards applied = item->reward->Apply(1, /*displayMessage=*/true, dooberOrigin);
    if (applied.empty()) return RefuseClaim("its reward gives nothing.");
    row.AddRewards(applied);
    if (const auto* itemReward = dynamic_cast<const ItemReward*>(item->reward.get()))
      GachaBoxManager::instance().TryDisplayRewardsDialogAndSyncGachaBox(itemReward);
  }
  // Has to come before RefreshCachedData, which would otherwise list the item as unclaimed again.
  TakeOut(item, type);
  ReportClaim(*item, type);
  Quorvane::AnalyticsHelper::TrackEvent(row);

  RefreshCachedData();
  inboxItemClaimedEvent(item);
  auto& session = SessionManager::instance();
  // An admin claim is marked in the admin document and not in the user inbox, so its write is not
  // put off. The flag may also be left over from an earlier claim.
  m_isAdminInboxDirty ? session.SaveUserImmediately() : session.SaveUser();
  return true;
}

bool InboxManager::RefuseClaim(const std::string& reason) const {
  Log::Warning("Unable to claim inbox item, " + reason, this);
  return false;
}

bool InboxManager::CheckCanClaim(const Item& item) const {
  if (!item) return RefuseClaim("inbox item is null.");
  if (item->IsClaimed()) return RefuseClaim("admin inbox item is already claimed.");
  // This is what stops a second claim of a user item: it gets no claimTimestamp, and is simply in
  // no list any more.
  if (GetInboxType(item) == InboxType::None) return RefuseClaim("cannot find the correct inbox.");
  if (!GetSave()) return RefuseClaim("User inbox is null.");  // a gift would be marked, and paid to nobody
  return true;
}

void InboxManager::TakeOut(const Item& item, InboxType type) {
  if (type == InboxType::User) {
    std::erase(*GetInbox(type), item);
    return;
  }
  m_isAdminInboxDirty = true;
  // The item stays in its list; a time above 0 is what IsClaimed looks for.
  item->claimTimestamp = TimeManager::instance().GetServerTime();
}
