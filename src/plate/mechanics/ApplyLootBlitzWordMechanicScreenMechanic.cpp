#include "plate/mechanics/ApplyLootBlitzWordMechanicScreenMechanic.h"

#include "economy/loot/LootHelper.h"
#include "economy/loot/MechanicLoot.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/IBlitzLootTarget.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(ApplyLootBlitzWordMechanicScreenMechanic)

Routine ApplyLootBlitzWordMechanicScreenMechanic::TriggerEffect(
    std::shared_ptr<IScreenMechanicApplicator> applicator) {
  const Ref<ILevelScreen> screen = GetScreenToActOn(applicator.get());
  if (!screen) co_return;
  auto* words = dynamic_cast<IBlitzLootTarget*>(screen.get());
  if (!words) co_return Log::Warning(TRIGGER_EFFECT_SCREEN_WARNING);

  if (const auto wordMechanic = RollForMechanic()) {
    if (const int freeWords = words->CountFreeWords(); freeWords > 0)
      words->ApplyMechanicToFreeWord(Random::Range(0, freeWords), wordMechanic);
    co_await NextFrame();
  }
  screen->RemoveMechanic(applicator);
}

std::shared_ptr<INamedMechanic> ApplyLootBlitzWordMechanicScreenMechanic::RollForMechanic() const {
  const auto loot = std::dynamic_pointer_cast<MechanicLoot>(LootHelper::RollForLoot(lootTableName));
  if (!loot) {
    Log::Warning("Cannot roll for contained mechanic; loot is null.");
    return nullptr;
  }
  if (loot->mechanicName.empty()) return nullptr;  // a blank
  return MechanicManager::instance().GetBlitzWordMechanic<INamedMechanic>(loot->mechanicName);
}
