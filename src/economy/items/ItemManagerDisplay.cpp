/*
 * Sends an item's icon flying from its origin, kept apart from the counting logic.
 */
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "ui/root/ViewManager.h"

void ItemManager::DisplayDoobers(const ItemConfig& item, int count, SceneObject& origin) {
  ViewManager::instance().AddDoobers(DOOBER_PREFIX + item.name, item.LoadIcon(), count, origin);
}
