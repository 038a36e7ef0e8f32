#pragma once

#include <optional>
#include <string>

/// Files on disk, whole.
namespace Files {

bool Exists(const std::string& path);
std::optional<std::string> Read(const std::string& path);
enum class Readers { Anybody, OwnerOnly };
/// The file holds either the old or the new content, whenever the machine or the process stops.
bool Replace(const std::string& path, const std::string& content, Readers readers = Readers::Anybody);
/// Moves a damaged file out of the way, a database with its journal, and logs the complaint as an error. For
/// somebody to rescue what is left: "….damaged", then "….damaged2" and so on; none replaces another.
void SetAside(const std::string& path, const std::string& complaint);

/// Where the game keeps what belongs to the player: settings, caches, the local backend. Made when it is
/// missing; tests and `--data` choose another.
const std::string& DataFolder();
void SetDataFolder(std::string path);
int64_t FreeSpace();  ///< bytes where the data folder lies

}  // namespace Files
