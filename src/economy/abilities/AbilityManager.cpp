/*
 * Opens, lengthens and closes the timed windows of abilities and keeps their effects in step. The
 * player save holds the last window of an ability, while m_appliedAbilities holds the applicators
 * of effects now in force and isn't saved. ReadConfig has to run before BuildState, which applies
 * the effects of windows still open. From then on ActivateAbility writes a window and applies its
 * effects, and OnFrame takes them away once it has closed. Remaining time, room and cooldown are
 * worked out from the start and end that GetWindow lets through.
 */
#include "economy/abilities/AbilityManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "economy/Amounts.h"
#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/abilities/AbilityConfig.h"
#include "economy/abilities/AbilityModel.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/effects/EffectManager.h"
#include "engine/core/Log.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserModel.h"

REGISTER_FEATURE(AbilityManager)

void AbilityManager::ReadConfig() {
  // Empty places are dropped here, so the loop below can use each entry unchecked. Of two
  // abilities with one name both stay in the list, but lookups by name find the first.
  m_abilityConfigs = Entries::AllOf<AbilityConfig>(m_config->abilities);
  m_abilityConfigsByName.clear();
  for (const auto& ability : *m_abilityConfigs)
    if (!m_abilityConfigsByName.try_emplace(ability->name, ability).second)
      Log::Warning("Duplicate ability name " + ability->name, this);
}

void AbilityManager::BuildState() {
  // Applied effects live in memory only, so they are rebuilt from the saved windows. A saved
  // ability that the configuration lacks gets a warning from ApplyAbility and no effects.
  if (const Abilities* abilities = GetAbilities())
    for (const auto& [name, ability] : *abilities)
      if (GetDurationRemaining(name) > 0) ApplyAbility(name);
}

void AbilityManager::ClearState() {
  RemoveAllAbilities();
}

void AbilityManager::OnFrame() {
  if (initialized && m_pace.IsDue()) RemoveExpiredAbilities();
}

// --- windows

bool AbilityManager::ActivateAbility(const std::string& name, int duration) {
  if (!CanActivate(name)) return false;
  // This may add a model to the save, so it comes after the checks: a refused activation leaves no
  // trace. It is null only without a save.
  const auto window = GetAbility(name, /*createIfEmpty=*/true);
  if (!window) return false;

  // A new or closed window starts afresh from the current server time. An open one keeps its
  // start, from which the maximum is measured.
  if (GetDurationRemaining(name) == 0)
    window->startTime = window->endTime = TimeManager::instance().GetServerTime();
  window->endTime += duration;
  // With a maximum of 3600, a window from 1000 to 4000 that gets 900 more would end at 4900 and is
  // cut to 4600.
  if (const int longest = GetMaxDuration(name); longest != Amounts::UNLIMITED)
    window->endTime = std::min(window->endTime, window->startTime + longest);

  // A window that closed moments ago may still have its effects applied. They then carry over into
  // the new window, without an expired event in between.
  if (!IsAbilityApplied(name)) ApplyAbility(name);
  abilityActivatedEvent(name);
  return true;
}

bool AbilityManager::CanActivate(const std::string& name) const {
  if (IsNotInitialized() || !IsKnown(name, "activate")) return false;
  // This is 0 while the window is open, so an open window can be lengthened whatever its cooldown.
  const int64_t cooldown = GetCooldownRemaining(name);
  if (cooldown > 0)
    Log::Warning(fmt::format("Unable to activate ability, {} still has a cooldown of {}s.", name, cooldown),
                 this);
  return cooldown == 0;
}

bool AbilityManager::IsKnown(const std::string& name, const char* action) const {
  if (!name.empty() && GetAbilityConfig(name)) return true;
  const std::string reason =
      name.empty() ? "ability name is null" : "ability config for " + name + " not found";
  Log::Warning(fmt::format("Unable to {} ability, {}.", action, reason), this);
  return false;
}

void AbilityManager::DeactivateAbility(const std::string& name) {
  // Erasing the saved window also forgets its cooldown, so the ability can be activated again at
  // once. No expired event is raised.
  if (Abilities* abilities = GetAbilities()) abilities->erase(name);
  RemoveAbility(name);
}

int64_t AbilityManager::GetDurationRemaining(const std::string& name) const {
  return std::max<int64_t>(0, TimeHelper::GetTimeRemainingUntilEvent(GetEndTime(name)));
}

int AbilityManager::GetDurationRoom(const std::string& name) const {
  const int longest = GetMaxDuration(name);
  // A closed window leaves the whole maximum free. For an unknown ability that is 0, so there is
  // no room at all.
  if (longest == Amounts::UNLIMITED || GetDurationRemaining(name) == 0) return longest;
  // The whole length counts, including what has passed: a window from 1000 to 4000 with a maximum
  // of 3600 has room for 600, even at 3900.
  return Amounts::Room(Amounts::Saturate(GetEndTime(name) - GetStartTime(name)), longest);
}

int64_t AbilityManager::GetCooldownRemaining(const std::string& name) const {
  // An end below 1 means that there is no window to cool down from. With an end at 1000 and a
  // cooldown of 300, 200 seconds remain at 1100.
  if (GetEndTime(name) < 1 || GetDurationRemaining(name) > 0) return 0;
  return std::max<int64_t>(0, TimeHelper::GetTimeRemainingUntilEvent(GetEndTime(name) + GetCooldown(name)));
}

/// One that began while the phone's date was far ahead counts for nothing: it would last until then.
std::shared_ptr<AbilityModel> AbilityManager::GetWindow(const std::string& name) const {
  const auto window = GetAbility(name, /*createIfEmpty=*/false);
  const bool isOfThisTime =
      window && !TimeHelper::IsFarAhead(window->startTime, window->endTime - window->startTime);
  // Null makes both times read as 0, so such a window neither runs nor cools down, and the next
  // activation overwrites it.
  return isOfThisTime ? window : nullptr;
}

int64_t AbilityManager::GetStartTime(const std::string& name) const {
  const auto window = GetWindow(name);
  return window ? window->startTime : 0;
}

int64_t AbilityManager::GetEndTime(const std::string& name) const {
  const auto window = GetWindow(name);
  return window ? window->endTime : 0;
}

auto AbilityManager::GetAbilities() const -> Abilities* {
  return SavedModels::GetField(&UserModel::abilities);
}

std::shared_ptr<AbilityModel> AbilityManager::GetAbility(const std::string& name, bool createIfEmpty) const {
  return SavedModels::Find(GetAbilities(), name, createIfEmpty);
}

// The save keeps one window per ability, so an earlier one that has since been replaced isn't
// found.
OrderedMap<std::string, int64_t> AbilityManager::GetAbilitiesThatExpiredBetweenTimestamps(
    int64_t startTimestamp, int64_t endTimestamp) const {
  OrderedMap<std::string, int64_t> endTimes;
  if (const Abilities* abilities = GetAbilities())
    for (const auto& [name, window] : *abilities)
      if (window && startTimestamp < window->endTime && window->endTime < endTimestamp)
        endTimes[name] = window->endTime;
  return endTimes;
}

// --- effects

auto AbilityManager::GetAppliedEffects(const std::string& name) const -> Applicators {
  return Entries::Find(m_appliedAbilities, name);
}

void AbilityManager::ApplyAbility(const std::string& name) {
  // Applying twice would overwrite the first applicators, and their effects could no longer be
  // removed.
  if (IsAbilityApplied(name))
    return Log::Warning("Unable to apply ability, " + name + " is already applied.", this);
  if (!IsKnown(name, "apply")) return;
  m_appliedAbilities[name] =
      EffectManager::instance().ApplyEffects(GetAbilityConfig(name)->effects, "Ability-" + name, 1);
}

void AbilityManager::RemoveAbility(const std::string& name) {
  if (name.empty()) return Log::Warning("Unable to remove ability, ability name is null.", this);
  // The list is empty for an ability that isn't applied, so DeactivateAbility may come here in any
  // state.
  EffectManager::instance().RemoveEffects(GetAppliedEffects(name));
  m_appliedAbilities.erase(name);
}

void AbilityManager::RemoveAllAbilities() {
  // The map is emptied before the first effect is removed, so IsAbilityApplied is already false
  // for all of them during the loop.
  for (const auto& [name, applicators] : std::exchange(m_appliedAbilities, {}))
    EffectManager::instance().RemoveEffects(applicators);
}

void AbilityManager::RemoveExpiredAbilities() {
  // Names are collected first because RemoveAbility erases from the map that this loop walks.
  std::vector<std::string> expired;
  for (const auto& [name, applicators] : m_appliedAbilities)
    if (GetDurationRemaining(name) == 0) expired.push_back(name);

  for (const std::string& name : expired) {
    RemoveAbility(name);
    // Raised after the removal, so listeners find the ability no longer applied.
    abilityExpiredEvent(name);
  }
}

// --- configuration

auto AbilityManager::GetAbilityConfigs() const -> Configs {
  if (!m_abilityConfigs) Log::Warning("Config is not set.", this);
  return m_abilityConfigs.value_or(Configs());
}

std::shared_ptr<AbilityConfig> AbilityManager::GetAbilityConfig(const std::string& name) const {
  auto ability = Entries::Find(m_abilityConfigsByName, name);
  if (!ability) Log::Warning("Cannot find ability config for " + name + ".", this);
  return ability;
}

int AbilityManager::GetCooldown(const std::string& name) const {
  const auto ability = GetAbilityConfig(name);
  return ability ? ability->cooldown : 0;
}

int AbilityManager::GetMaxDuration(const std::string& name) const {
  const auto ability = GetAbilityConfig(name);
  if (!ability) return 0;
  // A configured 0 means no limit, whereas the 0 above for an unknown ability means no time at
  // all.
  return ability->maxDuration < 1 ? Amounts::UNLIMITED : ability->maxDuration;
}
