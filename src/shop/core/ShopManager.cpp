// The shop's catalogue: its start-up, its items and its channels.
#include "shop/core/ShopManager.h"

#include <fmt/format.h>

#include "economy/conditions/RegisterFeature.h"
#include "economy/conditions/holdings/RewardLimitPrerequisite.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/Lists.h"
#include "save/user/UserManager.h"
#include "services/ads/OfferWallManager.h"
#include "shop/core/IAPManager.h"
#include "shop/core/PurchasableItemConfigHelper.h"
#include "shop/core/ShopChannelConfig.h"
#include "shop/core/ShopConfig.h"

REGISTER_FEATURE(ShopManager)

namespace {

// Under this prefix and the channel's name the save holds three things: a tag with the name of the
// current offer, the time of the last activation and a count of activations. The prefix below has
// only a time and a count, by offer. Saved values are found by these texts, so changing one loses
// track of them.
constexpr const char* CHANNEL_SEEN_PREFIX = "ShopChannelSeen_";
constexpr const char* CHANNEL_ITEM_SEEN_PREFIX = "ShopChannelItemSeen_";

/// So that nothing is sold for which the player has no room.
void AddRewardLimits(ShopItemConfig& item) {
  // One such condition in the list, whatever its reward, stops the whole step. That keeps a
  // repeated call from adding the conditions again, and likewise a second IAP item of the same
  // bundle, because both items work on the bundle's list.
  if (item.alwaysVisible || item.GetPrerequisite<RewardLimitPrerequisite>()) return;
  for (auto& reward : Entries::AllOf<ILimitedReward>(item.GetRewards())) {
    auto hasRoom = std::make_shared<RewardLimitPrerequisite>();
    hasRoom->limitedReward = std::move(reward);
    item.GetPrerequisites().push_back(std::move(hasRoom));
  }
}

void CountActivation(const std::string& key) {
  auto& user = UserManager::instance();
  // Timer and counter can share a key, as they are kept apart in the save. The time is the
  // server's, and CheckCurrentChannelItemAndDuration later adds the offer's duration to it.
  user.SetTimer(key, TimeManager::instance().GetServerTime());
  user.IncrementCounter(key);
}

}  // namespace

// --- start-up

void ShopManager::ReadConfig() {
  // Everything that ReadFiles fills is emptied here. The maps by name are filled with emplace,
  // which would keep an entry from an earlier load instead of the new one, and the item to rebuy
  // would point to an item outside the new catalogue.
  m_shopCarouselConfig.reset();
  m_shopItemToRebuy.reset();
  m_shopItemConfigs.clear();
  m_shopItemConfigsByName.clear();
  m_shopItemConfigsByCategory.clear();
  m_shopChannelConfigsByName.clear();
}

Routine ShopManager::ReadFiles() {
  // The work is spread over frames, so between the steps the items are there while channels and
  // carousel aren't yet; `initialized` is set only in BuildState.
  for (const Item& item : m_config->GetShopItemConfigs()) AddShopItemConfig(item);
  co_await NextFrame();
  AddChannels();
  co_await NextFrame();
  // The carousel's document is optional, hence the suppressed error. Without it the pointer stays
  // null, and GetShopCarouselConfig warns when somebody asks.
  m_shopCarouselConfig =
      ConfigManager::instance().GetConfig<ShopCarouselConfig>("config", "ShopCarouselConfig",
                                                              /*suppressError=*/true);
}

void ShopManager::BuildState() {
  initialized = true;  // as the counters ask
  RenewLimits();
  // The limits have just been renewed, so the wait for the next upkeep starts from here.
  m_pace.Restart();
}

void ShopManager::OnFrame() {
  // Until BuildState has run, the pace isn't even asked, and no counters are touched before the
  // catalogue is complete.
  if (initialized && m_pace.IsDue()) RenewLimits();
}

void ShopManager::RenewLimits() const {
  PurchasableItemConfigHelper::ResetShopItemPurchaseCounters(m_shopItemConfigs);
  IAPManager::instance().ForgetEarlierSales();
}

// --- documents

std::vector<std::string> ShopManager::GetShopDialogCategories() const {
  return GetConfig() ? m_config->dialogCategories : std::vector<std::string>();
}

std::shared_ptr<ShopCarouselConfig> ShopManager::GetShopCarouselConfig() const {
  if (!m_shopCarouselConfig)
    Log::Warning("Cannot get shop carousel config; shopCarouselConfig is null.", this);
  return m_shopCarouselConfig;
}

// --- items

void ShopManager::AddShopItemConfig(const Item& item) {
  if (!item) return;

  // The same object added twice is kept once in the list and in its category. A different object
  // with a name already taken does join both.
  if (Contains(m_shopItemConfigs, item))
    Log::Warning("Duplicate shop item config " + item->name, this);
  else
    m_shopItemConfigs.push_back(item);

  // emplace leaves an existing entry alone: when two items share a name, GetShopItemConfig gives
  // the one added first.
  if (!m_shopItemConfigsByName.emplace(item->name, item).second)
    Log::Warning("Duplicate shop item name " + item->name, this);

  // An item without a category can still be found by name and by purchase type, only not by
  // category.
  if (item->category.empty())
    Log::Warning("Shop item config is missing category " + item->name, this);
  else if (auto& category = m_shopItemConfigsByCategory[item->category]; !Contains(category, item))
    category.push_back(item);

  AddRewardLimits(*item);
}

void ShopManager::RemoveShopItemConfig(const Item& item) {
  std::erase(m_shopItemConfigs, item);
  // Compares the item and not its name, so removing the later of two items with one name leaves
  // the entry of the first in place.
  std::erase_if(m_shopItemConfigsByName, [&](const auto& entry) { return entry.second == item; });
  for (auto& [category, items] : m_shopItemConfigsByCategory) std::erase(items, item);
}

void ShopManager::RemoveShopItemConfigs(const ShopItemConfigs& items) {
  for (const Item& item : items) RemoveShopItemConfig(item);
}

auto ShopManager::GetShopItemConfig(const std::string& name) const -> Item {
  return Entries::Find(m_shopItemConfigsByName, name);
}

ShopItemConfigs ShopManager::GetShopItemConfigsByCategory(const std::string& category) const {
  if (category.empty()) Log::Warning("Shop category is null.", this);
  return Entries::Find(m_shopItemConfigsByCategory, category);
}

ShopItemConfigs ShopManager::GetShopItemConfigsByPurchaseType(ShopItemPurchaseType type) const {
  // Filters a copy, so the catalogue keeps its items, and the caller may add or remove some while
  // going through the result.
  ShopItemConfigs items = m_shopItemConfigs;
  std::erase_if(items, [type](const Item& item) { return item->purchaseType != type; });
  return items;
}

ShopItemConfigs ShopManager::GetActiveShopItemConfigs() const {
  ShopItemConfigs items = m_shopItemConfigs;
  std::erase_if(items, [this](const Item& item) { return !IsShopItemActive(item); });
  return items;
}

ShopItemConfigs ShopManager::GetCarouselShopItemConfigs() const {
  ShopItemConfigs items;
  // The result follows the order of names in the document. Names that the catalogue doesn't know
  // are left out, and activity isn't checked here.
  if (const auto carousel = GetShopCarouselConfig())
    for (const std::string& name : carousel->shopItemNames)
      if (Item item = GetShopItemConfig(name)) items.push_back(std::move(item));
  return items;
}

bool ShopManager::IsShopItemActive(const Item& item) const {
  if (!item) {
    Log::Warning("Cannot check is shop item active; shop item config is null.", this);
    return false;
  }
  // Items that aren't IAP are judged by their own conditions, and those of an offer wall also need
  // the wall to be available.
  if (item->purchaseType != ShopItemPurchaseType::IAP)
    return item->CheckPrerequisites() && (item->purchaseType != ShopItemPurchaseType::OfferWall ||
                                          OfferWallManager::instance().IsOfferWallAvailable());

  const auto& store = IAPManager::instance();
  // For IAP the store decides about the bundle as a whole. An unknown bundle makes the item
  // inactive, with a warning on each check.
  if (const auto bundle = store.GetBundleConfig(item->iapBundleName)) return store.IsBundleActive(*bundle);
  Log::Warning(fmt::format(R"(Cannot check is shop item "{}" active; bundle "{}" config not found.)",
                           item->name, item->iapBundleName),
               this);
  return false;
}

// --- channels

void ShopManager::AddChannels() {
  for (const auto& channel : Entries::AllOf<ShopChannelConfig>(m_config->channels)) {
    m_shopChannelConfigsByName.emplace(channel->name, channel);
    // Each offer gets the condition that the shop has its item active, so
    // TryActivateNextChannelItem can pass over offers whose item isn't on sale.
    for (const auto& offer : channel->items)
      if (offer) RequireActiveShopItem(offer->prereqs, offer->shopItemName);
  }
}

auto ShopManager::GetShopChannelConfigs() const -> Channels {
  return m_config ? m_config->channels : Channels();
}

std::shared_ptr<ShopChannelConfig> ShopManager::GetShopChannelConfig(const std::string& name) const {
  return Entries::Find(m_shopChannelConfigsByName, name);
}

std::shared_ptr<ShopChannelItemConfig> ShopManager::GetShopChannelItemConfig(
    const std::string& channelName, const std::string& itemName) const {
  const auto channel = GetShopChannelConfig(channelName);
  return channel ? channel->GetShopChannelItemConfig(itemName) : nullptr;
}

std::string ShopManager::GetChannelSeenTag(const std::string& channelName) const {
  return UserManager::instance().GetTag(CHANNEL_SEEN_PREFIX + channelName);
}

int64_t ShopManager::GetChannelItemSeenTimer(const std::string& itemName) const {
  return UserManager::instance().GetTimer(CHANNEL_ITEM_SEEN_PREFIX + itemName);
}

bool ShopManager::CheckCurrentChannelItemAndDuration(const ShopChannelItemConfig* offer) const {
  if (!offer) {
    Log::Warning("Cannot check is channel item active; channel item config is null.", this);
    return false;
  }
  const auto channel = offer->GetShopChannelConfig();
  // The tag tells which offer has the turn, and the timer how long it still runs. An offer
  // activated at 1000 with a duration of 600 runs out at 1600; with 0 seconds left it already
  // counts as over.
  return channel && GetChannelSeenTag(channel->name) == offer->name &&
         TimeHelper::GetTimeRemainingUntilEvent(GetChannelItemSeenTimer(offer->name) + offer->duration) > 0;
}

bool ShopManager::IsChannelConfigActive(const ShopChannelConfig& channel) const {
  // A tag that names no offer of this channel gives null, and the channel counts as idle, free for
  // the next activation.
  const auto current = channel.GetShopChannelItemConfig(GetChannelSeenTag(channel.name));
  return current && CheckCurrentChannelItemAndDuration(current.get());
}

bool ShopManager::TryActivateNextChannelItem(const ShopChannelConfig& channel) {
  if (!channel.CheckPrerequisites() || IsChannelConfigActive(channel)) return false;

  auto turns = channel.items;
  // Puts the offer after the current one first. With A, B, C and current B the turns become C, A,
  // B, so B comes last and can run again if nothing else fits. With current C the order stays A,
  // B, C. The step past the found place relies on the current offer being an entry of `items`.
  if (const auto current = channel.GetShopChannelItemConfig(GetChannelSeenTag(channel.name)))
    std::ranges::rotate(turns, std::ranges::find(turns, current) + 1);
  const auto next = Entries::FirstOf<ShopChannelItemConfig>(
      turns, [](const auto& offer) { return offer.CheckPrerequisites(); });
  // Nothing is saved when no offer fits, so the next call starts from the same place in the order.
  if (!next) return false;

  // The tag and the offer's own time belong together: CheckCurrentChannelItemAndDuration needs
  // both to see the offer as running. With the tag alone, it would be measured by the time of its
  // previous turn.
  UserManager::instance().SetTag(CHANNEL_SEEN_PREFIX + channel.name, next->name);
  CountActivation(CHANNEL_SEEN_PREFIX + channel.name);
  CountActivation(CHANNEL_ITEM_SEEN_PREFIX + next->name);
  return true;
}
