/*
 * Keeps the list of applicators in force. ApplyEffect and RemoveEffect both end in
 * OnEffectChanged, which, for an additive effect, takes back and reapplies the applicators of its
 * target types so that their changes are made anew. Callers keep the applicator they are given,
 * since it is what RemoveEffect needs.
 */
#include "economy/effects/EffectManager.h"

#include <algorithm>
#include <typeindex>
#include <utility>

#include "economy/Entries.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(EffectManager)

static bool IsOfType(const IEffectApplicator& applicator, std::type_index effectType) {
  const IEffect* effect = applicator.effect().get();
  return effect && effectType == typeid(*effect);
}

auto EffectManager::ApplyEffect(const std::shared_ptr<IEffect>& effect, const std::string& id,
                                int applicationCount) -> Applicator {
  const Applicator applicator = effect ? effect->GetApplicator(id, applicationCount) : nullptr;
  if (!applicator) return nullptr;
  // A repeated id is only warned of; the second effect is applied all the same, and lookup by id
  // goes on finding the first.
  if (!id.empty() && GetEffectApplicatorById(id))
    Log::Warning("An effect with id \"" + id + "\" has already been applied.", this);
  PutInForce(applicator);
  return applicator;
}

EffectApplicators EffectManager::ApplyEffects(const Effects& effects, const std::string& source,
                                              int applicationCount) {
  EffectApplicators applicators;
  for (const auto& effect : effects) {
    if (!effect) continue;
    // Two effects of one class from the same source get the same id, such as
    // "sword-ModifyTraitBaseEffect" twice, and so cause the warning in ApplyEffect.
    if (auto applicator = ApplyEffect(effect, source + '-' + ClassName(*effect), applicationCount))
      applicators.push_back(std::move(applicator));
  }
  return applicators;
}

void EffectManager::PutInForce(const Applicator& applicator) {
  applicator->Apply();
  // Listed before OnEffectChanged, so that targets reapplied there already find the new effect.
  m_effectApplicators.push_back(applicator);
  OnEffectChanged(*applicator);
}

// Takes its own copy of the pointer: a reference into m_effectApplicators would dangle after the
// erase, yet the applicator is still needed for OnEffectChanged.
void EffectManager::RemoveEffect(Applicator applicator) {
  if (!applicator) return;
  applicator->Remove();
  std::erase(m_effectApplicators, applicator);
  OnEffectChanged(*applicator);
}

void EffectManager::RemoveEffects(EffectApplicators applicators) {
  for (const Applicator& applicator : applicators) RemoveEffect(applicator);
}

void EffectManager::Clear() {
  // Empties the list before removing anything, and skips OnEffectChanged, so no target is
  // reapplied while everything is being taken down.
  for (const Applicator& applicator : std::exchange(m_effectApplicators, {})) applicator->Remove();
}

void EffectManager::OnEffectChanged(const IEffectApplicator& applicator) {
  RefreshAdditiveEffect(dynamic_cast<const IAdditiveEffect*>(applicator.effect().get()));
}

// Moves the applicator to the end of the list, which changes the order that lookups follow.
void EffectManager::RefreshEffect(Applicator applicator) {
  if (!applicator) return;
  RemoveEffect(applicator);
  PutInForce(applicator);  // the same one, which its item or ability will hand back
}

void EffectManager::RefreshAdditiveEffect(const IAdditiveEffect* effect) {
  if (!effect) return;
  for (const std::type_index targetType : effect->GetTargetTypes()) {
    // Covers the effect's own class alone. Two additive classes must not target each other, or
    // their refreshes would never end.
    if (targetType == typeid(*effect)) continue;  // it would refresh itself for ever
    // Walks a separate list, because RefreshEffect erases from and appends to m_effectApplicators.
    for (const Applicator& applicator : GetEffectApplicatorsByType(targetType)) RefreshEffect(applicator);
  }
}

auto EffectManager::GetEffectApplicatorById(const std::string& id) const -> Applicator {
  return Entries::FirstOf<IEffectApplicator>(
      m_effectApplicators, [&](const IEffectApplicator& applicator) { return applicator.id() == id; });
}

EffectApplicators EffectManager::GetEffectApplicatorsByType(std::type_index effectType) const {
  EffectApplicators applicators;
  for (const Applicator& applicator : m_effectApplicators)
    if (IsOfType(*applicator, effectType)) applicators.push_back(applicator);
  return applicators;
}

bool EffectManager::HasAppliedEffect(std::type_index effectType) const {
  return std::ranges::any_of(m_effectApplicators,
                             [&](const Applicator& applicator) { return IsOfType(*applicator, effectType); });
}
