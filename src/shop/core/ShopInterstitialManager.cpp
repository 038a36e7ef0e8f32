/*
 * Picks the offer that a screen may show now and records in the player save that it was seen.
 * ReadConfig needs m_config to be set and must run before lookups by name, as it fills the map
 * that they use. An offer is active only when the conditions shared by all offers hold as well as
 * its own. MarkSeen feeds back into this, since an offer's conditions can depend on the first-seen
 * timer that it starts.
 */
#include "shop/core/ShopInterstitialManager.h"

#include "economy/conditions/RegisterFeature.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "shop/core/ShopItemConfig.h"

REGISTER_FEATURE(ShopInterstitialManager)

static constexpr const char* SEEN_COUNTER_PREFIX = "ShopInterstitialSeen_";

void ShopInterstitialManager::ReadConfig() {
  // Without this, a second read would find the names taken, keep the old offers and report
  // duplicates.
  m_shopInterstitialConfigsByName.clear();
  for (const Offer& offer : m_config->interstitials)
    if (offer) AddOffer(offer);
}

void ShopInterstitialManager::AddOffer(const Offer& offer) {
  // Done before the name is looked at, so offers with no name or a duplicate one go through it
  // too.
  RequireActiveShopItem(offer->prereqs, offer->shopItemName);
  // The first offer with a name keeps it. A later one stays in the configured list but can't be
  // found by name.
  if (!offer->name.empty() && !m_shopInterstitialConfigsByName.emplace(offer->name, offer).second)
    Log::Error("Duplicate shop interstitial name " + offer->name, this);
}

Routine ShopInterstitialManager::Initialize() {
  co_await NextFrame();
  // Stays false when there is no configuration.
  initialized = bool(m_config);
}

// --- the offers

Prerequisites ShopInterstitialManager::GetPrereqs() const {
  return GetConfig() ? m_config->prereqs : Prerequisites();
}

bool ShopInterstitialManager::IsEnabled() const {
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->prereqs);
}

auto ShopInterstitialManager::GetShopInterstitialConfigs() const -> std::vector<Offer> {
  return GetConfig() ? m_config->interstitials : std::vector<Offer>();
}

auto ShopInterstitialManager::GetShopInterstitialConfigByName(const std::string& name) const -> Offer {
  return Entries::Find(m_shopInterstitialConfigsByName, name);
}

bool ShopInterstitialManager::IsInterstitialConfigActive(const Offer& offer) const {
  // A null offer counts as inactive, so callers can pass on the result of a failed lookup.
  return offer && IsEnabled() && offer->CheckPrerequisites();
}

auto ShopInterstitialManager::GetActiveShopInterstitialConfigForOrigin(const std::string& origin) const
    -> Offer {
  // This also covers a missing configuration, which the loop below would dereference.
  if (!IsEnabled()) return nullptr;
  // The configured order is the priority: for the names A and B, B is returned only while A is
  // unknown or inactive.
  for (const std::string& name : m_config->GetInterstitialNames(origin))
    if (Offer offer = GetShopInterstitialConfigByName(name); IsInterstitialConfigActive(offer)) return offer;
  return nullptr;
}

// --- what the player has seen

void ShopInterstitialManager::MarkSeen(const ShopInterstitialConfig& offer) {
  // Taken once, so that the timers written here agree.
  const int64_t now = TimeManager::instance().GetServerTime();
  SetGlobalInterstitialSeenTimer(now);
  SetInterstitialSeenCounter(offer.name, GetInterstitialSeenCounter(offer.name) + 1);
  SetInterstitialSeenTimer(offer.name, now);
}

void ShopInterstitialManager::SetGlobalInterstitialSeenTimer(int64_t time) {
  UserManager::instance().SetTimer(SEEN_KEY, time);
}

int ShopInterstitialManager::GetInterstitialSeenCounter(const std::string& name) const {
  return UserManager::instance().GetCounter(SEEN_COUNTER_PREFIX + name);
}

void ShopInterstitialManager::SetInterstitialSeenCounter(const std::string& name, int value) {
  UserManager::instance().SetCounter(SEEN_COUNTER_PREFIX + name, value);
}

void ShopInterstitialManager::SetInterstitialSeenTimer(const std::string& name, int64_t time) {
  auto& user = UserManager::instance();
  const std::string firstSeen = ShopInterstitialConfig::FIRST_SEEN_PREFIX + name;
  // Written only while it is 0, that is, at the first showing. Overwriting it would move the start
  // that GetSecondsUntilExpiration counts from each time the offer is seen.
  if (user.GetTimer(firstSeen) == 0) user.SetTimer(firstSeen, time);
  user.SetTimer("ShopInterstitialLastSeen_" + name, time);
}
