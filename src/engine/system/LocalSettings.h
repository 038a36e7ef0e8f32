#pragma once

#include <optional>
#include <string>

/// The device's own key-value store. A key holds a 32-bit integer, a float or a text; a value of another type
/// reads as the default. Writes are seen at once and reach the disk with Flush, all or none of them.
namespace LocalSettings {

/// Reads them and locks their file until the process ends: two games on one data folder would write over each
/// other's progress. Throws a DatabaseError when the file is there and can't be had. The first use of any of
/// the others does the same.
void Open();

int GetInt(const std::string& key, int otherwise = 0);
float GetFloat(const std::string& key, float otherwise = 0);
std::string GetText(const std::string& key, const std::string& otherwise = "");
void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);
void SetText(const std::string& key, const std::string& value);
bool Has(const std::string& key);
void Delete(const std::string& key);
void DeleteAll();
void Flush();

}  // namespace LocalSettings
