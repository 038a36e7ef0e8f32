/*
 * Keeps each energy as a stored amount and a timer, and derives the current amount from both
 * whenever it is asked for. Additions, deductions and recharges all end in Store, which works out
 * the new timer from the old state before it writes either value to the save. When the state is
 * built, and then at a regular interval, recharged units are moved into the stored amount, counted
 * as earned and announced. The configuration has to be read first, because maximum and period come
 * from it; an unknown name falls back to 0 for both.
 */
#include "economy/energy/EnergyManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/BalanceTexts.h"
#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/costs/ResourceCost.h"
#include "economy/energy/EnergyConfig.h"
#include "economy/energy/EnergyModel.h"
#include "economy/energy/EnergyReward.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "foundation/log/LogManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/UserEventManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "shop/core/ShopManager.h"

REGISTER_FEATURE(EnergyManager)

using namespace Quorvane::StringUtil;
using namespace StatisticName;

namespace {

std::string GetStatisticName(const std::string& energyName, const char* suffix) {
  return PRE_ENERGY + energyName + suffix;
}

int64_t GetTimeRemainingUntil(int64_t time) {
  // A time of 0 means that nothing recharges, so it is answered here and not taken for a moment
  // long ago.
  return time < 1 ? 0 : TimeHelper::GetTimeRemainingUntilEvent(time);
}

void LogNegativeEnergyError(const std::string& name, int newValue, int delta) {
  LogManager::instance().SendLog(
      "NegativeEnergyError", Log::StackTrace(), LogType::Error,
      {{"EnergyName", name},
       {"NewValue", std::to_string(newValue)},
       {"Delta", std::to_string(delta)},
       {"ErrorName", "Negative Energy"},
       {"ErrorMessage", "EnergyManager attempted to set a negative energy value."}});
}

}  // namespace

void EnergyManager::ReadConfig() {
  m_energyConfigs = Entries::AllOf<EnergyConfig>(m_config->energies);
  // Both the list and the lookup are replaced, so energies that are gone from a newly read
  // configuration don't linger. If two share a name, the later one wins in the lookup.
  m_energyConfigsByName.clear();
  for (const auto& energy : *m_energyConfigs) m_energyConfigsByName[energy->name] = energy;
}

void EnergyManager::BuildState() {
  TryRechargeAmounts();
}

void EnergyManager::OnFrame() {
  // The clock is asked only once the manager is initialized, since recharging needs the
  // configuration and the save.
  if (initialized && m_refreshClock.IsDue(REFRESH_INTERVAL)) TryRechargeAmounts();
}

// --- amounts

int EnergyManager::GetAmount(const std::string& name) const {
  const int stored = GetAmountValue(name), maximum = GetMaxAmount(name);
  // An amount at or above the maximum is returned untouched: 7 of 5 stays 7, where the cap below
  // would cut it to 5.
  if (stored >= maximum) return stored;
  // Recharging stops at the maximum: 2 stored and 4 recharged with a maximum of 5 give 5. A
  // negative stored amount shows as 0 at the least.
  return std::max(0, std::min(Amounts::Sum(stored, GetAmountRechargedSinceTimer(name)), maximum));
}

bool EnergyManager::HasAmounts(const Amounts::ByName& amounts) const {
  return std::ranges::all_of(amounts,
                             [this](const auto& entry) { return HasAmount(entry.first, entry.second); });
}

Amounts::ByName EnergyManager::CloneAmounts() const {
  Amounts::ByName amounts;
  // Goes through the configured energies, so one that is only in the save is left out.
  for (const auto& [name, config] : m_energyConfigsByName) amounts[name] = GetAmount(name);
  return amounts;
}

void EnergyManager::ModifyAmount(const std::string& name, int delta, SceneObject* dooberOrigin) {
  if (name.empty()) return Log::Warning("Cannot modify energy amount; energyName is null or empty.", this);
  if (delta == 0) return Log::Warning("Cannot modify energy amount; delta is zero.", this);
  // The sign picks the path, and both paths take a positive amount. The negation goes through
  // Product, as a plain minus would overflow for the lowest int.
  if (delta > 0)
    AddAmount(name, delta, dooberOrigin);
  else
    SubtractAmount(name, Amounts::Product(delta, -1));
}

void EnergyManager::ModifyAmounts(const Amounts::ByName& deltas, bool subtract) {
  // Entries are changed one after another, with no check beforehand that all of them can be paid;
  // HasAmounts answers that. An entry of 0 gives a warning and the rest go on.
  for (const auto& [name, delta] : deltas) ModifyAmount(name, Amounts::Product(delta, subtract ? -1 : 1));
}

void EnergyManager::AddAmount(const std::string& name, int amount, SceneObject* dooberOrigin) {
  if (amount < 1) return Log::Warning("Cannot add amount; amount is not greater than zero.", this);
  // Starts from the current amount, so units recharged but not yet stored are kept. The maximum is
  // no cap here: 4 of 5 plus 3 is stored as 7.
  Store(name, Amounts::Sum(GetAmount(name), amount));
  StatisticManager::instance().ModifyStatistic(GetStatisticName(name, SUF_EARNED), amount);
  if (dooberOrigin) DisplayDoobers(name, amount, *dooberOrigin);
  // Comes after storing, so a listener that asks for the amount gets the new one.
  energyAmountModifiedEvent(name, amount);
}

void EnergyManager::SubtractAmount(const std::string& name, int amount) {
  if (amount < 1) return Log::Warning("Cannot subtract amount; amount is not greater than zero.", this);
  // Taking 5 from 3 leaves -2, which is logged as an error and stored as 0.
  const int left = Amounts::Sum(GetAmount(name), -amount);
  if (left < 0) LogNegativeEnergyError(name, left, -amount);
  Store(name, std::max(0, left));
  if (ShouldTrackSpend(name))
    StatisticManager::instance().ModifyStatistic(GetStatisticName(name, SUF_SPENT), amount);
  energyAmountModifiedEvent(name, -amount);
}

// Takes the new total, not a change. The timer has to be worked out before the amount is written,
// because both IsEnergyFull and CalculateAdjustedTimer look at the old state; with the new amount
// in place, a full energy that was just spent from would look as if it had been recharging all
// along. At or above the maximum the timer is 0.
void EnergyManager::Store(const std::string& name, int amount) {
  int64_t timer = 0;
  if (amount < GetMaxAmount(name))  // recharging begins now, or goes on from where it was
    timer = IsEnergyFull(name) ? TimeManager::instance().GetServerTime() : CalculateAdjustedTimer(name);
  SetAmountValue(name, amount);
  SetTimerValue(name, timer);
}

int EnergyManager::GetEnergyEarnedStatisticValue(const std::string& name) const {
  return StatisticManager::instance().GetStatisticValue(GetStatisticName(name, SUF_EARNED));
}

int EnergyManager::GetEnergySpentStatisticValue(const std::string& name) const {
  return StatisticManager::instance().GetStatisticValue(GetStatisticName(name, SUF_SPENT));
}

// --- recharging

void EnergyManager::TryRechargeAmounts() {
  m_refreshClock.Restart();
  for (const auto& [name, config] : m_energyConfigsByName) TryRechargeAmount(name);
}

void EnergyManager::TryRechargeAmount(const std::string& name) {
  // Compares the current amount with the stored one, so the difference is what time alone has
  // added. It must be taken before Store, which makes the two equal.
  const int amount = GetAmount(name), recharged = Amounts::Room(GetAmountValue(name), amount);
  if (recharged == 0) return;
  Store(name, amount);
  StatisticManager::instance().ModifyStatistic(GetStatisticName(name, SUF_EARNED), recharged);
  energyAmountModifiedEvent(name, recharged);
}

int EnergyManager::GetAmountRechargedSinceTimer(const std::string& name) const {
  const int period = GetRechargePeriod(name);
  // Only whole periods count: 700 seconds at 300 a unit give 2. The quotient is fitted into an int
  // before use, and a timer ahead of the clock gives 0 and not a negative number.
  return period < 1 ? 0 : std::max(0, Amounts::Saturate(GetTimeElapsedSinceTimer(name) / period));
}

int64_t EnergyManager::GetTimeElapsedSinceTimer(const std::string& name) const {
  return TimeHelper::GetTimeElapsedSinceEvent(GetTimerValue(name));
}

int64_t EnergyManager::CalculateAdjustedTimer(const std::string& name) const {
  const int64_t now = TimeManager::instance().GetServerTime();
  const int period = GetRechargePeriod(name);
  // Moves the timer forward by whole periods only. With the timer at 1000, a period of 300 and the
  // time at 1700, 700 have passed, 700 % 300 is 100, and the new timer is 1600: two units are
  // accounted for and the 100 seconds towards the third are kept.
  return period < 1 ? now : now - (now - GetTimerValue(name)) % period;
}

int64_t EnergyManager::GetLastRechargeTime(const std::string& name) const {
  // The period is widened to 64 bits, so that its product with the number of units can't overflow
  // an int.
  const int64_t period = GetRechargePeriod(name), timer = GetTimerValue(name);
  return period < 1 || timer < 1 ? 0 : timer + period * GetAmountRechargedSinceTimer(name);
}

int64_t EnergyManager::GetNextRechargeTime(const std::string& name) const {
  const int64_t last = GetLastRechargeTime(name);
  return last < 1 ? 0 : last + GetRechargePeriod(name);
}

int64_t EnergyManager::GetFullRechargeTime(const std::string& name) const {
  const int64_t missing = GetMissingAmount(name), next = GetNextRechargeTime(name);
  // The next unit is already on its way, so only the others need a full period. With 2 missing,
  // the next at 1900 and a period of 300, it is full at 2200.
  return missing < 1 || next < 1 ? 0 : next + (missing - 1) * GetRechargePeriod(name);
}

int64_t EnergyManager::GetTimeRemainingUntilNextRecharge(const std::string& name) const {
  return GetTimeRemainingUntil(GetNextRechargeTime(name));
}

int64_t EnergyManager::GetTimeRemainingUntilFullRecharge(const std::string& name) const {
  return GetTimeRemainingUntil(GetFullRechargeTime(name));
}

// --- buying a refill

bool EnergyManager::TryRefill(const std::string& name, const std::string& origin) {
  // No refill cost means that this energy can't be bought, which is a plain refusal without an
  // alert.
  const auto cost = GetRefillCost(name);
  if (!cost) return false;
  if (IsEnergyFull(name)) {  // it has filled up while the player thought it over
    DisplayAlert("FullEnergy", name);
    return false;
  }
  if (!cost->Check(1)) {
    ShopManager::instance().DisplayNotEnoughResources(*cost, origin, name);
    return false;
  }

  // Sized before anything is applied, so it covers exactly what is missing now: 2 of 5 gives a
  // reward of 3.
  const auto refill = std::make_shared<EnergyReward>(name, GetMissingAmount(name));
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "EnergyRefill";
  row.context = ValueMap{{Quorvane::AnalyticsContextName::ORIGIN, origin}};
  // The alert's scene object is handed on as the origin of the reward. What was really applied
  // goes into the analytics row, and likewise the cost that was really deducted.
  row.AddRewards(refill->Apply(1, /*displayMessage=*/true, DisplayAlert("EnergyRefill", name)));
  // The check is skipped because it passed above.
  row.AddCost(cost->TryDeduct(1, /*skipCheck=*/true));

  // Saved once more after both the reward and the cost are through, and before the purchase is
  // reported.
  SessionManager::instance().SaveUser();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return true;
}

// --- what is stored

auto EnergyManager::GetEnergies() const -> Energies* {
  return SavedModels::GetField(&UserModel::energies);
}

// Reading can write: the first request for a name adds its entry to the save, although the method
// is const. An empty name or a missing save gives null.
std::shared_ptr<EnergyModel> EnergyManager::GetEnergy(const std::string& name) const {
  Energies* energies = name.empty() ? nullptr : GetEnergies();
  if (!energies) return nullptr;
  if (auto energy = Entries::Find(*energies, name)) return energy;

  const auto energy = SavedModels::FindOrAdd(energies, name);
  // A new entry starts full and with its timer at 0, as nothing needs recharging yet.
  energy->amount = GetMaxAmount(name);
  return energy;
}

int EnergyManager::GetAmountValue(const std::string& name) const {
  if (const auto energy = GetEnergy(name)) return energy->amount;
  Log::Warning("Cannot get amount value; energy is null.", this);
  return 0;
}

void EnergyManager::SetAmountValue(const std::string& name, int amount) {
  const auto energy = GetEnergy(name);
  if (!energy) return Log::Warning("Cannot set amount; energy is null.", this);
  energy->amount = amount;
  SessionManager::instance().SaveUser();
}

int64_t EnergyManager::GetTimerValue(const std::string& name) const {
  const auto energy = GetEnergy(name);
  return energy ? energy->timer : 0;
}

void EnergyManager::SetTimerValue(const std::string& name, int64_t timer) {
  const auto energy = GetEnergy(name);
  if (!energy) return;
  energy->timer = timer;
  SessionManager::instance().SaveUser();
}

// --- configuration

std::shared_ptr<EnergyConfig> EnergyManager::GetEnergyConfig(const std::string& name) const {
  auto config = Entries::Find(m_energyConfigsByName, name);
  if (!config) Log::Warning("Cannot find energy config for " + name + ".", this);
  return config;
}

const EnergyConfig& EnergyManager::GetConfigOrDefaults(const std::string& name, const char* wanted) const {
  // Static, so that the returned reference stays valid after the call.
  static const EnergyConfig DEFAULTS;
  // The lookup table shares ownership of the config, so the reference outlives this local pointer,
  // but not a new reading of the configuration.
  if (const auto config = GetEnergyConfig(name)) return *config;
  Log::Warning(fmt::format("Cannot get {}; energyConfig is null.", wanted), this);
  return DEFAULTS;
}

auto EnergyManager::GetEnergyConfigs() const -> Configs {
  if (!m_energyConfigs) Log::Warning("Cannot get energy configs; config is null.", this);
  // Returns a copy of the list, which is empty before the configuration is read; the configs in it
  // are shared.
  return m_energyConfigs.value_or(Configs());
}

auto EnergyManager::GetEnergyConfigsByCategory(const std::string& category) const -> Configs {
  return Entries::InCategory(GetEnergyConfigs(), category);
}

std::vector<std::string> EnergyManager::GetEnergyNamesByCategory(const std::string& category) const {
  return Entries::Names(GetEnergyConfigsByCategory(category));
}

int EnergyManager::GetMaxAmount(const std::string& name) const {
  return GetConfigOrDefaults(name, "max amount").maxAmount;
}

int EnergyManager::GetRechargePeriod(const std::string& name) const {
  return GetConfigOrDefaults(name, "recharge period").rechargePeriod;
}

std::shared_ptr<ResourceCost> EnergyManager::GetRefillCost(const std::string& name) const {
  return GetConfigOrDefaults(name, "refill cost").refillCost;
}

std::string EnergyManager::GetCategory(const std::string& name) const {
  return GetConfigOrDefaults(name, "category").category;
}

bool EnergyManager::ShouldTrackSpend(const std::string& name) const {
  const auto config = GetEnergyConfig(name);
  // An energy without a config counts as not tracked.
  return config && config->trackSpend;
}

// --- texts and icons

/// An event's energy has those of the event's template.
BalanceTexts EnergyManager::GetTexts(const std::string& name) const {
  if (GetCategory(name) != "Event") return {"Energy", name};
  // The suffix comes from the event that is eligible at the time of the call, so the same energy
  // can have other texts and icons later.
  return {"Energy", AppendWithCustomSeparator(
                        name, UserEventManager::instance().GetEligibleEventTemplateFileName(), "_")};
}

std::string EnergyManager::LocalizeEnergyName(const std::string& name, bool) const {
  return GetTexts(name).LocalizeName();
}

std::string EnergyManager::LocalizeEnergyDescription(const std::string& name) const {
  return GetTexts(name).LocalizeDescription();
}

std::string EnergyManager::LocalizeEnergyIcon(const std::string& name, bool) const {
  return GetTexts(name).LocalizeIcon(/*isOptional=*/false);
}

bool EnergyManager::HasLocalizedEnergyIcon(const std::string& name) const {
  return GetTexts(name).HasLocalizedIcon();
}

OrderedMap<std::string, std::string> EnergyManager::GetReplacements(const std::string& name) const {
  return {{"energyIcon", LocalizeEnergyIcon(name)}, {"energyName", LocalizeEnergyName(name)}};
}

std::string EnergyManager::LocalizeEnergy(const std::string& name, int amount) const {
  return GetTexts(name).LocalizeAmount(amount, /*isIconOptional=*/true);
}

std::string EnergyManager::LocalizeEnergies(const Amounts::ByName& amounts,
                                            const std::string& separator) const {
  return BalanceTexts::Join(amounts, separator,
                            [this](const auto& name, int amount) { return LocalizeEnergy(name, amount); });
}

std::string EnergyManager::GetEnergyIconName(const std::string& name) const {
  return GetTexts(name).GetIconName();
}

std::shared_ptr<Sprite> EnergyManager::LoadEnergyIcon(const std::string& name) const {
  return GetTexts(name).LoadIcon();
}
