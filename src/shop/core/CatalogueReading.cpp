/*
 * Holds back a catalogue file that needs all content packs until they are loaded, and logs each
 * file it skips.
 */
#include "shop/core/CatalogueReading.h"

#include <fmt/format.h>

#include "content/packs/ContentPackManager.h"

bool CatalogueReading::MayRead(const std::string& kind, const std::string& fileName, bool needsAllPacks) {
  if (!needsAllPacks || ContentPackManager::instance().AreAllBundlesLoaded()) return true;
  Log::Info(
      fmt::format(R"(Skipping {}s config file "{}" because asset bundles are not loaded.)", kind, fileName));
  return false;
}
