#include "crossword/mechanics/ResourceCrossMechanic.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "ui/root/ViewManager.h"

/// Only a picture: the player has them already. Gems don't fly.
void ResourceCrossMechanic::DisplayDoobers(SceneObject& origin) const {
  if (resourceName == ResourceName::PREMIUM) return;
  ViewManager::instance().AddDoobers(ResourceManager::DOOBER_PREFIX + resourceName,
                                     ResourceManager::instance().LoadResourceIcon(resourceName), amount,
                                     origin);
}
