/*
 * Parses the built-in environment document and answers lookups in it. Initialize has to succeed
 * first; until then each lookup returns an empty value.
 */
#include "foundation/config/EnvironmentManager.h"

#include "content/assets/AssetManager.h"
#include "engine/core/Describe.h"
#include "engine/system/App.h"

REGISTER_TYPE(EnvironmentManager)

void EnvironmentManager::Initialize() {
  if (initialized) return;

  const auto document = AssetManager::instance().LoadAssetFromResources<TextAsset>("data/config/environment");
  if (!document) return Log::Error("Environment config is missing.", this);
  try {
    config = ReadJsonValue(document->text);
  } catch (const JsonError& error) {
    Log::Error("Failed to parse environment config.", this);
    return Log::Info(error.what(), this);
  }
  // Set last, so a missing or malformed document leaves the manager uninitialized and a later call
  // can try again.
  initialized = true;
}

Value EnvironmentManager::GetConfigValue(std::string_view key) const {
  if (IsNotInitialized()) return {};
  if (config.IsNull()) Log::Warning("EnvironmentManager.config is null", this);
  return config[key];
}

bool EnvironmentManager::developmentMode() const {
  // Either source is enough: the document can turn the mode on, but can't turn it off.
  return App::IsInDevelopmentMode() || GetConfigValue("DevelopmentMode").ToBool();
}

std::string EnvironmentManager::environmentName() const {
  return GetConfigValue("name").ToText();
}
