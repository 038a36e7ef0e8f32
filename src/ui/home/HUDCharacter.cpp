/*
 * Replaces the figure in a container, destroying the old one before the copy is made, so the
 * clean-up can't catch the new one.
 */
#include "ui/home/HUDCharacter.h"

#include "engine/core/Describe.h"
#include "foundation/scene/SceneObjectUtil.h"

REGISTER_TYPE(HUDCharacter)
REGISTER_TYPE(HUDCharacterContainer)

void HUDCharacterContainer::Populate() {
  if (!hudCharacterContainer || !hudCharacterTemplate) return;
  SceneObjectUtil::DestroyChildrenWithComponent<HUDCharacter>(hudCharacterContainer);
  hudCharacterTemplate.Copy(hudCharacterContainer.get());
}
