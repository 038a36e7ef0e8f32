/*
 * Compares the loaded state with `loaded`; false makes it pass while packs are missing.
 */
#include "economy/conditions/ContentPacksLoadedPrerequisite.h"

#include "content/packs/ContentPackManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ContentPacksLoadedPrerequisite)

bool ContentPacksLoadedPrerequisite::Check() const {
  return ContentPackManager::instance().AreAllBundlesLoaded() == loaded;
}
