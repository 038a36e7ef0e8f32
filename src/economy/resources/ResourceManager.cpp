/*
 * Keeps the player's resource balances in the saved user data and answers questions about limits,
 * generators and texts. ReadConfig builds the lookup by name that the config getters rely on, so
 * it has to run before them. ModifyResourceAmount is the full path for a change: it limits the new
 * balance, saves it, records statistics and raises the event. Generator numbers come from traits
 * and not straight from the config, and texts and icons go through GetTexts.
 */
#include "economy/resources/ResourceManager.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/BalanceTexts.h"
#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/resources/ResourceConfig.h"
#include "economy/resources/ResourceModel.h"
#include "economy/resources/ResourceName.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "economy/traits/TraitManager.h"
#include "economy/traits/TraitUtil.h"
#include "engine/core/Log.h"
#include "foundation/log/LogManager.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/StringUtil.h"
#include "modes/events/UserEventManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"

REGISTER_FEATURE(ResourceManager)

using namespace Quorvane::StringUtil;
using namespace StatisticName;

namespace {

// Used for both writing and reading the counters, so that RecordChange and the getters for earned,
// bought and spent agree on the names.
std::string GetStatisticName(const std::string& resourceName, const char* suffix) {
  return PRE_RESOURCE + resourceName + suffix;
}

// Only reports the attempt; the caller then stops the balance at 0.
void LogNegativeResourceError(const std::string& name, int newValue, int delta) {
  LogManager::instance().SendLog(
      "NegativeResourceError", Log::StackTrace(), LogType::Error,
      {{"ResourceName", name},
       {"NewValue", std::to_string(newValue)},
       {"Delta", std::to_string(delta)},
       {"ErrorName", "Negative Resource"},
       {"ErrorMessage", "ResourceManager attempted to set a negative resource value."}});
}

}  // namespace

void ResourceManager::ReadConfig() {
  // Both are emptied first, so that reading again leaves nothing behind from an earlier config.
  m_resourceConfigsByName.clear();
  m_generatedResourceNames.clear();
  for (const auto& resource : m_config->resources) {
    if (!resource) continue;
    // Of two configs with the same name, the later one wins.
    m_resourceConfigsByName[resource->name] = resource;
    // The prerequisites are checked at the time of reading, so the list does not follow a
    // condition that changes afterwards.
    if (resource->generator && resource->CheckPrerequisites())
      m_generatedResourceNames.push_back(resource->name);
  }
}

// --- balances

auto ResourceManager::GetResources() const -> Resources* {
  return SavedModels::GetField(&UserModel::resources);
}

std::shared_ptr<ResourceModel> ResourceManager::GetResource(const std::string& name) const {
  return name.empty() ? nullptr : SavedModels::FindOrAdd(GetResources(), name);
}

int ResourceManager::GetResourceAmount(const std::string& name) const {
  const auto resource = GetResource(name);
  // A resource that cannot be found counts as a balance of 0, so callers need no null check.
  return resource ? resource->amount : 0;
}

bool ResourceManager::HasResourceAmount(const std::string& name, int amount) const {
  return GetResourceAmount(name) >= amount;
}

// True for an empty list of amounts, so something without a price can be afforded.
bool ResourceManager::HasResourceAmounts(const Amounts::ByName& amounts) const {
  return std::ranges::all_of(
      amounts, [this](const auto& entry) { return HasResourceAmount(entry.first, entry.second); });
}

Amounts::ByName ResourceManager::CloneResourceAmounts() const {
  Amounts::ByName amounts;
  // Goes by the configured names: a resource with nothing in it appears as 0, and a saved balance
  // without a config is left out.
  for (const auto& [name, config] : m_resourceConfigsByName) amounts[name] = GetResourceAmount(name);
  return amounts;
}

// Returns the change that really happened, while the statistics, the doobers and the event get the
// requested delta. With a balance of 95, a limit of 100 and a delta of 20, the balance becomes 100
// and the result is 5; if bought, it becomes 115 and the result is 20.
int ResourceManager::ModifyResourceAmount(const std::string& name, int delta, bool isBought,
                                          SceneObject* dooberOrigin) {
  if (name.empty()) {
    Log::Warning("Cannot modify resource amount; resourceName is null or empty.", this);
    return 0;
  }
  if (delta == 0) return 0;

  const int before = GetResourceAmount(name), wanted = Amounts::Sum(before, delta);
  // Spending too much is logged but still carried out down to 0: a balance of 10 with a delta of
  // -15 ends at 0 and returns -10.
  if (wanted < 0) LogNegativeResourceError(name, wanted, delta);
  // A lowered limit takes nothing away, and what was paid for arrives in full.
  const int ceiling = isBought ? Amounts::UNLIMITED : std::max({GetResourceLimit(name), before, 0});
  // The ceiling is never below 0, as std::clamp needs its bounds in order. A balance of 120 over a
  // limit of 100 stays at 120 when 10 is added, and can still be spent from.
  SetResourceAmount(name, std::clamp(wanted, 0, ceiling));
  // Read back instead of assumed, so the result is 0 when there was no model to write to. The
  // subtraction is in 64 bits because the difference of two ints can overflow an int.
  const int change = Amounts::Saturate(int64_t(GetResourceAmount(name)) - before);

  RecordChange(name, delta, isBought);
  // Premium changes are logged in both directions and show no doobers, even when an origin is
  // given.
  if (name == ResourceName::PREMIUM)
    UserManager::instance().AddPremiumGameLog(delta);
  else if (delta > 0 && dooberOrigin)
    DisplayDoobers(name, delta, *dooberOrigin);
  // Raised last, so listeners find the new balance and statistics in place. It also comes when the
  // limit let nothing in.
  resourceAmountModifiedEvent(name, delta);
  return change;
}

void ResourceManager::RecordChange(const std::string& name, int delta, bool isBought) const {
  auto& statistics = StatisticManager::instance();
  // A loss counts as spending whatever isBought says, and only for resources whose config tracks
  // it. The counter grows by the positive amount: a delta of -30 adds 30.
  if (delta < 0) {
    if (ShouldTrackSpend(name))
      statistics.ModifyStatistic(GetStatisticName(name, SUF_SPENT), Amounts::Product(delta, -1));
  } else if (isBought) {
    statistics.ModifyStatistic(GetStatisticName(name, SUF_BOUGHT), delta);
  } else {
    statistics.ModifyStatistic(GetStatisticName(name, SUF_EARNED), delta);
    // Earned character resources count twice: under their own name and in a total under the bare
    // prefix. Bought ones do not enter that total.
    if (name.starts_with(ResourceName::CHARACTER_PREFIX))
      statistics.ModifyStatistic(GetStatisticName(ResourceName::CHARACTER_PREFIX, SUF_EARNED), delta);
  }
}

// Not all or nothing: each resource is changed, saved and announced in turn. Check with
// HasResourceAmounts before subtracting, or a short balance drops to 0 while the others are still
// charged.
void ResourceManager::ModifyResourceAmounts(const Amounts::ByName& deltas, bool subtract, bool isBought) {
  for (const auto& [name, delta] : deltas)
    ModifyResourceAmount(name, Amounts::Product(delta, subtract ? -1 : 1), isBought);
}

// Writes the value as it is, without limit, statistics or event; ModifyResourceAmount adds those.
// Nothing is saved when there is no model.
void ResourceManager::SetResourceAmount(const std::string& name, int value) {
  const auto resource = GetResource(name);
  if (!resource) return;
  resource->amount = value;
  SessionManager::instance().SaveUser();
}

int ResourceManager::GetResourceEarned(const std::string& name) const {
  return StatisticManager::instance().GetStatisticValue(GetStatisticName(name, SUF_EARNED));
}

int ResourceManager::GetResourceBought(const std::string& name) const {
  return StatisticManager::instance().GetStatisticValue(GetStatisticName(name, SUF_BOUGHT));
}

// Grows here only while the resource's config has trackSpend set.
int ResourceManager::GetResourceSpent(const std::string& name) const {
  return StatisticManager::instance().GetStatisticValue(GetStatisticName(name, SUF_SPENT));
}

// --- configuration

std::shared_ptr<ResourceConfig> ResourceManager::GetResourceConfig(const std::string& name) const {
  auto config = Entries::Find(m_resourceConfigsByName, name);
  if (!config) Log::Warning("Cannot find resource config for " + name + ".", this);
  return config;
}

// An unknown resource behaves like a default config: no limits, no generator and no tracked
// spending, with a warning from the lookup. The reference points into the configs held by the
// lookup table, so take what you need at once and don't keep it across ReadConfig.
const ResourceConfig& ResourceManager::GetConfigOrDefaults(const std::string& name) const {
  static const ResourceConfig DEFAULTS;
  const auto config = GetResourceConfig(name);
  return config ? *config : DEFAULTS;
}

auto ResourceManager::GetResourceConfigsByCategory(const std::string& category) const -> Configs {
  return Entries::InCategory(Entries::Values(m_resourceConfigsByName), category);
}

std::vector<std::string> ResourceManager::GetResourceNamesByCategory(const std::string& category) const {
  return Entries::Names(GetResourceConfigsByCategory(category));
}

std::string ResourceManager::GetResourceCategory(const std::string& name) const {
  return GetConfigOrDefaults(name).category;
}

std::string ResourceManager::GetResourceAnalyticsName(const std::string& name) const {
  return GetConfigOrDefaults(name).analyticsName;
}

int ResourceManager::GetResourceLimit(const std::string& name) const {
  return GetConfigOrDefaults(name).limit;
}

int ResourceManager::GetResourceLootLimit(const std::string& name) const {
  return GetConfigOrDefaults(name).lootLimit;
}

// A balance of 80 with a limit of 100 leaves room for 20. ResourceLoot cuts its amount to this.
int ResourceManager::GetResourceRoom(const std::string& name) const {
  return Amounts::Room(GetResourceAmount(name), GetResourceLimit(name));
}

bool ResourceManager::ShouldTrackSpend(const std::string& name) const {
  return GetConfigOrDefaults(name).trackSpend;
}

// --- generators

std::shared_ptr<ResourceGeneratorConfig> ResourceManager::GetResourceGeneratorConfig(
    const std::string& name) const {
  // Null for a resource without a generator as well as for an unknown one.
  return GetConfigOrDefaults(name).generator;
}

int ResourceManager::GetResourceGeneratorBonus(const std::string& name) const {
  // The trait's current value as a whole number, which can differ from the bonus in the config.
  return ToInt(TraitManager::instance().GetTraitValue(TraitUtil::GetResourceGeneratorBonusTraitName(name)));
}

int ResourceManager::GetResourceGeneratorInterval(const std::string& name) const {
  // In seconds. The generator trait makes nothing when this is below 1.
  return ToInt(
      TraitManager::instance().GetTraitValue(TraitUtil::GetResourceGeneratorIntervalTraitName(name)));
}

float ResourceManager::GetResourceGeneratorTime(const std::string& name) const {
  const auto resource = GetResource(name);
  // The seconds left over from earlier runs, which ResourceGeneratorBonusTrait adds to the next
  // elapsed time.
  return resource ? resource->generatorTime : 0;
}

// --- texts and icons

std::string ResourceManager::TryAppendEligibleEventTemplateName(const std::string& name) const {
  // Looks in the table directly, so a name without a config comes back unchanged and without the
  // warning of GetResourceConfig.
  const auto config = Entries::Find(m_resourceConfigsByName, name);
  if (!config || config->category != "Event") return name;
  // Event resources take texts and icons by the active event's theme, so the same balance can look
  // different from one event to the next.
  return AppendWithCustomSeparator(name, UserEventManager::instance().GetActivatedTemplateTheme(), "_");
}

// The themed name serves only for texts and icons; balances, configs and statistics keep the plain
// one.
BalanceTexts ResourceManager::GetTexts(const std::string& name) const {
  return {"Resource", TryAppendEligibleEventTemplateName(name)};
}

std::string ResourceManager::LocalizeResourceName(const std::string& name, bool) const {
  return GetTexts(name).LocalizeName();
}

std::string ResourceManager::LocalizeResourceDescription(const std::string& name) const {
  return GetTexts(name).LocalizeDescription();
}

std::string ResourceManager::LocalizeResourceIcon(const std::string& name, bool, bool optionalIcon) const {
  return GetTexts(name).LocalizeIcon(optionalIcon);
}

bool ResourceManager::HasLocalizedResourceIcon(const std::string& name) const {
  return GetTexts(name).HasLocalizedIcon();
}

std::string ResourceManager::GetResourceIconName(const std::string& name) const {
  return GetTexts(name).GetIconName();
}

std::shared_ptr<Sprite> ResourceManager::LoadResourceIcon(const std::string& name) const {
  return GetTexts(name).LoadIcon();
}

std::string ResourceManager::LocalizeResource(const std::string& name, int amount, bool optionalIcon) const {
  return GetTexts(name).LocalizeAmount(amount, optionalIcon);
}

std::string ResourceManager::LocalizeResources(const Amounts::ByName& amounts,
                                               const std::string& separator) const {
  // Each entry is formatted by LocalizeResource, so a list reads the same as its single amounts.
  return BalanceTexts::Join(amounts, separator,
                            [this](const auto& name, int amount) { return LocalizeResource(name, amount); });
}

std::string ResourceManager::LocalizeResourceGeneration(const std::string& name) const {
  // The config only decides whether there is a text at all; the amount and duration in it come
  // from the traits, so they match what the generator really uses.
  if (!GetResourceGeneratorConfig(name)) return "";
  const auto& texts = LocalizationManager::instance();
  return texts.GetText("resource_generation_info",
                       {{"resource", LocalizeResourceName(name)},
                        {"amount", FormatInt(GetResourceGeneratorBonus(name))},
                        {"duration", texts.FormatTime(GetResourceGeneratorInterval(name))}});
}
