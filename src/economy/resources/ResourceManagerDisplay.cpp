/*
 * Sends a resource's doobers, with its icon, amount and origin, to the view manager.
 */
#include "economy/resources/ResourceManager.h"
#include "ui/root/ViewManager.h"

void ResourceManager::DisplayDoobers(const std::string& name, int amount, SceneObject& origin) const {
  ViewManager::instance().AddDoobers(DOOBER_PREFIX + name, LoadResourceIcon(name), amount, origin);
}
