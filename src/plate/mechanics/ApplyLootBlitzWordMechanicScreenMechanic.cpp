/*
 * Draws a word mechanic by loot table and hands it to the screen, which puts it on a randomly
 * picked free word. The applicator then leaves the screen, whether or not a mechanic was drawn or
 * placed.
 */
#include "plate/mechanics/ApplyLootBlitzWordMechanicScreenMechanic.h"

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
    // With no free word the drawn mechanic is dropped, and there is no range to pick from.
    if (const int freeWords = words->CountFreeWords(); freeWords > 0)
      words->ApplyMechanicToFreeWord(Random::Range(0, freeWords), wordMechanic);
    co_await NextFrame();
  }
  screen->RemoveMechanic(applicator);
}

std::shared_ptr<INamedMechanic> ApplyLootBlitzWordMechanicScreenMechanic::RollForMechanic() const {
  const std::string drawn = MechanicLoot::RollForMechanicName(lootTableName);
  // An empty draw means no mechanic, so it is not looked up.
  return drawn.empty() ? nullptr : MechanicManager::instance().GetBlitzWordMechanic<INamedMechanic>(drawn);
}
