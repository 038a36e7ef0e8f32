/*
 * Builds a mechanic's asset keys: the icon's from its name and the sound's from its class, so
 * mechanics of one class share a trigger sound.
 */
#include "plate/mechanics/INamedMechanic.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"

REGISTER_TYPE(INamedMechanic)
REGISTER_TYPE(IPuzzleTileMechanic)

std::shared_ptr<Sprite> INamedMechanic::LoadIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("MechanicIcon_", GetName());
}

std::string INamedMechanic::GetTriggerSoundName() const {
  return "Mechanic_Triggered_" + ClassName(*this);
}
