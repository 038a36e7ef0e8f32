#pragma once

#include <string>

/// The game's way to the device's key-value store, for what belongs to the device and not to the player's
/// account. A change is seen at once, but survives a crash only after a save.
namespace LocalPrefsHelper {

void Save();
void TrySave(bool saveImmediately);

bool GetBool(const std::string& key, bool defaultValue = false);  ///< true only for a stored 1
int GetInt(const std::string& key, int defaultValue = 0);
float GetFloat(const std::string& key, float defaultValue = 0);
std::string GetString(const std::string& key, const std::string& defaultValue = "");

void SetBool(const std::string& key, bool value, bool saveImmediately);
void SetInt(const std::string& key, int value, bool saveImmediately);
void SetFloat(const std::string& key, float value, bool saveImmediately);
void SetString(const std::string& key, const std::string& value, bool saveImmediately);

void DeleteKey(const std::string& key, bool saveImmediately);
void DeleteAll(bool saveImmediately);

}  // namespace LocalPrefsHelper
