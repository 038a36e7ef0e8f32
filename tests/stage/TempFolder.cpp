#include "stage/TempFolder.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

/// In memory, unless TMPDIR says otherwise: the game waits for the disk often, and tests run side by side.
static std::string MakeFolder() {
  const std::filesystem::path memory = "/dev/shm";
  std::string path =
      (exists(memory) && !std::getenv("TMPDIR") ? memory : std::filesystem::temp_directory_path()) /
      "ringspell-test-XXXXXX";
  return mkdtemp(path.data()) ? path : throw std::runtime_error("cannot make a folder for the test's files");
}

TempFolder::TempFolder() : path(MakeFolder()) {}

TempFolder::~TempFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}

std::string TempFolder::Write(const std::string& file, const std::string& content) const {
  const std::filesystem::path full = std::filesystem::path(path) / file;
  std::filesystem::create_directories(full.parent_path());
  std::ofstream(full, std::ios::binary) << content;
  return full;
}
