#include "crossword/mechanics/BaseCrossMechanic.h"

#include "content/assets/SpriteManager.h"
#include "crossword/mechanics/BaseCrossMechanicApplicator.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(BaseCrossMechanic)

std::shared_ptr<Sprite> BaseCrossMechanic::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("MechanicIcon_", name);
}

SceneObject* BaseCrossMechanic::LoadAsset() const {
  return MechanicManager::instance().LoadAsset(name);
}

std::shared_ptr<ICrossMechanicApplicator> BaseCrossMechanic::GetApplicator(
    std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word,
    CrossSlotCell& slotCell) const {
  return std::make_shared<BaseCrossMechanicApplicator>(std::move(mechanic), std::move(word), slotCell);
}

Routine BaseCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator>,
                                         Ref<BaseCrossLevelScreen>) const {
  co_await NextFrame();
}

CrossSlotCell* BaseCrossMechanic::GetSlotOfEffect(const ICrossMechanicApplicator* applicator,
                                                  const BaseCrossLevelScreen* screen) {
  if (applicator && screen) return applicator->slot();
  Log::Warning(applicator ? TRIGGER_EFFECT_SCREEN_WARNING : TRIGGER_EFFECT_APPLICATOR_WARNING);
  return nullptr;
}

std::string BaseCrossMechanic::GetTriggerSoundName() const {
  return "Mechanic_Triggered_" + ClassName(*this);
}
