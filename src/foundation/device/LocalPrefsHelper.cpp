/*
 * Passes typed reads and writes on to LocalSettings and lets the caller choose when to flush. Each
 * change is made before TrySave runs, so that an immediate save includes it. Booleans are stored
 * as integers.
 */
#include "foundation/device/LocalPrefsHelper.h"

#include "engine/core/Log.h"
#include "engine/system/LocalSettings.h"

namespace LocalPrefsHelper {

void Save() {
  // No key is named here, so this also serves changes that earlier calls left unsaved.
  LocalSettings::Flush();
}

void TrySave(bool saveImmediately) {
  // In a series of changes, the last one alone can ask for the save.
  if (saveImmediately) Save();
}

bool GetBool(const std::string& key, bool defaultValue) {
  // The default turns into 0 or 1 on the way: a missing key with default true gives 1 and so true,
  // while a stored 2 gives false.
  return GetInt(key, defaultValue) == 1;
}

int GetInt(const std::string& key, int defaultValue) {
  return LocalSettings::GetInt(key, defaultValue);
}

float GetFloat(const std::string& key, float defaultValue) {
  return LocalSettings::GetFloat(key, defaultValue);
}

std::string GetString(const std::string& key, const std::string& defaultValue) {
  return LocalSettings::GetText(key, defaultValue);
}

void SetBool(const std::string& key, bool value, bool saveImmediately) {
  SetInt(key, value, saveImmediately);
}

void SetInt(const std::string& key, int value, bool saveImmediately) {
  LocalSettings::SetInt(key, value);
  TrySave(saveImmediately);
}

void SetFloat(const std::string& key, float value, bool saveImmediately) {
  LocalSettings::SetFloat(key, value);
  TrySave(saveImmediately);
}

void SetString(const std::string& key, const std::string& value, bool saveImmediately) {
  LocalSettings::SetText(key, value);
  TrySave(saveImmediately);
}

void DeleteKey(const std::string& key, bool saveImmediately) {
  LocalSettings::Delete(key);
  TrySave(saveImmediately);
  Log::Info("Deleted the local setting \"" + key + "\".");
}

void DeleteAll(bool saveImmediately) {
  LocalSettings::DeleteAll();
  TrySave(saveImmediately);
  Log::Info("Deleted all local settings.");
}

}  // namespace LocalPrefsHelper
