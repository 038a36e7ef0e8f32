#include "content/assets/References.h"

#include "economy/resources/ResourceManager.h"

std::string References::ThemedResourceKey(std::string_view prefix, std::string key) {
  for (size_t at = 0; (at = key.find(prefix, at)) != key.npos;) key.erase(at, prefix.size());
  return std::string(prefix) + ResourceManager::instance().TryAppendEligibleEventTemplateName(key);
}
