/*
 * Reads and replaces whole files with POSIX calls, and settles which folder holds the player's
 * data. Replace writes a neighbouring file first and renames it over the old one; SetAside renames
 * a damaged file to a name that is still free. The data folder is one global path, chosen at the
 * first DataFolder call unless SetDataFolder came before.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "engine/core/Log.h"

namespace Files {

namespace {

/// Closes itself.
class Descriptor {
 public:
  // A failed open leaves a negative number, which the user of the object has to check. O_CLOEXEC
  // keeps the file from programs that the game starts.
  Descriptor(const std::string& path, int flags, mode_t mode = 0)
      : m_number(open(path.c_str(), flags | O_CLOEXEC, mode)) {}
  // A copy would close the same number twice.
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() {
    if (m_number >= 0) close(m_number);
  }
  operator int() const { return m_number; }

 private:
  int m_number;
};

bool WriteAll(int file, std::string_view content) {
  while (!content.empty()) {
    const ssize_t written = write(file, content.data(), content.size());
    if (written < 0 && errno == EINTR) continue;
    // Zero counts as a failure too, or the loop might never end.
    if (written <= 0) return false;
    // A write may take only a part: if 4 of 10 bytes went, the next turn offers the other 6.
    content.remove_prefix(written);
  }
  return true;
}

std::string g_dataFolder;

std::string UsualDataFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data + std::string("/ringspell");
  if (const char* home = std::getenv("HOME"); home && *home)
    return home + std::string("/.local/share/ringspell");
  return std::filesystem::temp_directory_path() / "ringspell";
}

}  // namespace

bool Exists(const std::string& path) {
  return access(path.c_str(), F_OK) == 0;
}

std::optional<std::string> Read(const std::string& path) {
  const Descriptor file(path, O_RDONLY | O_NONBLOCK);  // nobody may ever write to a pipe
  struct stat status;
  // Asks the open file, not the path, so the answer holds for what is read below.
  if (file < 0 || fstat(file, &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;

  std::string content(status.st_size, '\0');
  size_t length = 0;
  while (length < content.size()) {
    const ssize_t count = read(file, content.data() + length, content.size() - length);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return std::nullopt;
    if (count == 0) break;
    length += count;
  }
  // The file may have shrunk meanwhile: with 100 bytes expected and 60 read, 60 remain.
  content.resize(length);
  return content;
}

bool Replace(const std::string& path, const std::string& content, Readers readers) {
  // The new content is on the disk before the name leads to it, and the name before anybody hears of success.
  const std::string temporary = path + ".new";
  const std::string folder = std::filesystem::path(path).parent_path();
  const auto write = [&] {
    const Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC,
                          readers == Readers::OwnerOnly ? 0600 : 0644);
    return file >= 0 && WriteAll(file, content) && fsync(file) == 0;
  };
  if (write() && rename(temporary.c_str(), path.c_str()) == 0) {
    // Makes the rename itself last. If this fails the answer is false, although the new content is
    // already in place.
    const Descriptor directory(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
    if (directory >= 0 && fsync(directory) == 0) return true;
  }
  Log::Error("Cannot write " + path + ": " + std::system_category().message(errno));
  unlink(temporary.c_str());
  return false;
}

void SetAside(const std::string& path, const std::string& complaint) {
  std::string place = path + ".damaged";
  for (int number = 2; Exists(place); ++number) place = path + ".damaged" + std::to_string(number);
  const bool isKept = rename(path.c_str(), place.c_str()) == 0;
  // SQLite finds a journal by its database's name, so both get the same new one. Either part may
  // be missing, hence no check.
  for (const char* part : {"-wal", "-shm"}) rename((path + part).c_str(), (place + part).c_str());
  Log::Error(complaint + (isKept ? "; kept as " + place : ""));
}

// The reference shows later changes too; whoever wants to notice one needs a copy.
const std::string& DataFolder() {
  if (g_dataFolder.empty()) SetDataFolder(UsualDataFolder());
  return g_dataFolder;
}

void SetDataFolder(std::string path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  if (error) Log::Error("Cannot make the data folder " + path + ": " + error.message());
  g_dataFolder = std::move(path);
}

int64_t FreeSpace() {
  struct statvfs disk;
  // 0 also when the disk cannot be asked.
  return statvfs(DataFolder().c_str(), &disk) == 0 ? int64_t(disk.f_bavail * disk.f_frsize) : 0;
}

}  // namespace Files
