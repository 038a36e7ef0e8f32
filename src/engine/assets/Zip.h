#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct zip;

/// ZIP files, as content packs are. The file may come from anywhere: nothing that it says about itself is
/// trusted.
class ZipReader {
 public:
  struct Entry {
    std::string path;
    uint64_t index, size;
  };

  /// Throws std::runtime_error with the reason when the file is no sound ZIP file.
  explicit ZipReader(const std::string& file);

  const std::vector<Entry>& Entries() const { return m_entries; }
  /// Throws when the entry is damaged.
  std::string Read(const Entry& entry) const;

 private:
  std::unique_ptr<zip, void (*)(zip*)> m_archive;
  std::vector<Entry> m_entries;
};

/// Whether ZipReader would take an entry.
bool FitsIntoZip(const std::string& path, size_t size);

/// The same files make the same bytes, whenever it is done.
std::string WriteZip(const std::vector<std::pair<std::string, std::string>>& contentByPath);
