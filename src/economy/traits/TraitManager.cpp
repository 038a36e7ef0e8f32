/*
 * Builds a trait for each priced item and two for each configured resource generator, then serves
 * as the way to read and change them by name. The changing methods go through Change, which looks
 * the trait up, alters it and raises traitChangedEvent. Rebuilding replaces the Trait objects, so
 * modifiers added to the old ones are gone with them.
 */
#include "economy/traits/TraitManager.h"

#include "economy/Entries.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceConfig.h"
#include "economy/resources/ResourceGeneratorTraits.h"
#include "economy/resources/ResourceManager.h"
#include "economy/traits/Trait.h"
#include "economy/traits/TraitModifier.h"
#include "economy/traits/TraitUtil.h"
#include "engine/core/Log.h"

REGISTER_TYPE(TraitsConfig)
REGISTER_FEATURE(TraitManager)

void TraitManager::BuildState() {
  AddItemTraits();
  AddGeneratorTraits();
}

void TraitManager::ClearState() {
  m_traits.clear();
  // Lets holders of an earlier count see that their modifiers went with the old traits and must be
  // added again.
  ++m_rebuildCount;
}

void TraitManager::AddItemTraits() {
  // The base of 1 leaves a cost as it is until a modifier is added; items without a purchase cost
  // get no trait.
  for (const auto& item : ItemManager::instance().GetItemConfigs())
    if (item->purchaseCost)
      AddTrait(std::make_shared<Trait>(TraitUtil::GetItemCostMultiplierTraitName(item->name), 1));
}

void TraitManager::AddGeneratorTraits() {
  const auto& resources = ResourceManager::instance();
  for (const std::string& name : resources.generatedResourceNames()) {
    const auto generator = resources.GetResourceGeneratorConfig(name);
    if (!generator) continue;
    AddTrait(std::make_shared<ResourceGeneratorBonusTrait>(
        name, TraitUtil::GetResourceGeneratorBonusTraitName(name), generator->bonus));
    AddTrait(std::make_shared<ResourceGeneratorIntervalTrait>(
        name, TraitUtil::GetResourceGeneratorIntervalTraitName(name), generator->interval));
  }
}

std::shared_ptr<Trait> TraitManager::GetTrait(const std::string& traitName) const {
  return traitName.empty() ? nullptr : Entries::Find(m_traits, traitName);
}

double TraitManager::GetTraitValue(const std::string& traitName) const {
  const auto trait = GetTrait(traitName);
  return trait ? trait->traitValue() : 0;
}

void TraitManager::AddTrait(std::shared_ptr<Trait> trait) {
  // The first trait of a name stays, and a second is dropped without an event. The pointer is
  // copied into the map, not moved, because the name is still needed for the event.
  if (trait && m_traits.try_emplace(trait->name, trait).second) traitChangedEvent(trait->name);
}

void TraitManager::ModifyTraitBaseValue(const std::string& traitName, double delta) {
  Change(traitName, [&](Trait& trait) { trait.ModifyBase(delta); });
}

void TraitManager::AddTraitMultiplier(const std::string& traitName, std::shared_ptr<TraitModifier> modifier) {
  // Moving the modifier out of the capture works because Change runs the function at most once.
  Change(traitName, [&](Trait& trait) { trait.AddMultiplier(std::move(modifier)); });
}

void TraitManager::RemoveTraitMultipliers(const std::string& traitName, const std::string& id) {
  Change(traitName, [&](Trait& trait) { trait.RemoveMultipliers(id); });
}

void TraitManager::AddTraitAdditive(const std::string& traitName, std::shared_ptr<TraitModifier> modifier) {
  Change(traitName, [&](Trait& trait) { trait.AddAdditive(std::move(modifier)); });
}

void TraitManager::RemoveTraitAdditives(const std::string& traitName, const std::string& id) {
  Change(traitName, [&](Trait& trait) { trait.RemoveAdditives(id); });
}

void TraitManager::Change(const std::string& traitName, const std::function<void(Trait&)>& change) {
  const auto trait = GetTrait(traitName);
  if (!trait) return;
  // The event follows the change, so handlers read the new value. It is raised even when a removal
  // matched no modifier.
  change(*trait);
  traitChangedEvent(traitName);
}
