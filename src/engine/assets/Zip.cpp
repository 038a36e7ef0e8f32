/*
 * Turns a ZIP file into a list of checked entries, and named contents into the bytes of a ZIP
 * file, both through libzip. The reader examines the whole directory on opening, so the size that
 * Read later reserves is already bounded. Its complaints are runtime_errors worded as the rest of
 * a sentence about the file, such as "is encrypted". WriteZip does not apply the reader's limits
 * itself; FitsIntoZip tells beforehand whether an entry meets them.
 */
#include "engine/assets/Zip.h"

#include <zip.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr uint64_t LARGEST_ENTRY = 64 << 20;  // bytes; more is a trap for the memory
constexpr size_t LONGEST_PATH = 250;

/// No assets are written to the disk under these paths, but an honest pack has no others.
bool IsPlainPath(const std::string& path) {
  // Unsigned, so that the bytes of UTF-8 letters count as above 127 and pass, not as negative and
  // below the space.
  const auto isOdd = [](unsigned char c) { return c < ' ' || c == '\\' || c == 127; };
  // The added slashes let one search find ".." at the start, middle or end: "a/.." becomes
  // "/a/../", while "a..b" passes.
  return !path.empty() && path.size() <= LONGEST_PATH && path[0] != '/' &&
         std::none_of(path.begin(), path.end(), isOdd) &&
         ('/' + path + '/').find("/../") == std::string::npos;
}

const char* WhyItDoesNotOpen(int error) {
  if (error == ZIP_ER_NOENT || error == ZIP_ER_OPEN || error == ZIP_ER_READ) return "cannot be read";
  return "is no ZIP file, or cut off or damaged";
}

void Require(bool condition, const std::string& complaint) {
  if (!condition) throw std::runtime_error(complaint);
}

}  // namespace

// --- reading

ZipReader::ZipReader(const std::string& file) : m_archive(nullptr, zip_discard) {
  int error = 0;
  m_archive.reset(zip_open(file.c_str(), ZIP_RDONLY, &error));
  Require(m_archive != nullptr, WhyItDoesNotOpen(error));

  const uint64_t count = zip_get_num_entries(m_archive.get(), 0);
  for (uint64_t index = 0; index < count; ++index) {
    zip_stat_t facts;
    Require(zip_stat_index(m_archive.get(), index, ZIP_FL_ENC_RAW, &facts) == 0, "has a damaged directory");
    const std::string path = facts.name;
    Require(IsPlainPath(path), "has an entry with a forbidden path");
    if (path.ends_with('/')) continue;  // a folder
    Require(facts.encryption_method == ZIP_EM_NONE, "is encrypted");
    Require(facts.comp_method == ZIP_CM_STORE || facts.comp_method == ZIP_CM_DEFLATE,
            "is compressed in an unknown way");
    Require(facts.size <= LARGEST_ENTRY, "has an entry that is too large: " + path);
    // The archive's own index is kept, since skipped folders make it differ from the position in
    // this list.
    m_entries.push_back({path, index, facts.size});
  }
}

std::string ZipReader::Read(const Entry& entry) const {
  const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(
      zip_fopen_index(m_archive.get(), entry.index, 0), zip_fclose);
  std::string content(entry.size, '\0');
  char beyond;  // the checksum is looked at when a read meets the end
  // Exactly the declared size must come out: an entry that holds more gives 1 for the extra byte,
  // a wrong checksum gives -1.
  Require(file && zip_fread(file.get(), content.data(), entry.size) == int64_t(entry.size) &&
              zip_fread(file.get(), &beyond, 1) == 0,
          "is damaged");
  return content;
}

// --- writing

bool FitsIntoZip(const std::string& path, size_t size) {
  return IsPlainPath(path) && size <= LARGEST_ENTRY;
}

std::string WriteZip(const std::vector<std::pair<std::string, std::string>>& contentByPath) {
  // A DOS date has the day in the low five bits and the month above them: 32 + 1, with 0 years
  // after 1980. A fixed date keeps the bytes independent of the clock.
  constexpr uint16_t FIRST_OF_JANUARY_1980 = 1 << 5 | 1;
  const std::unique_ptr<zip_source_t, decltype(&zip_source_free)> memory(
      zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
  std::unique_ptr<zip_t, decltype(&zip_discard)> archive(
      zip_open_from_source(memory.get(), ZIP_TRUNCATE, nullptr), zip_discard);
  Require(archive != nullptr, "cannot begin a pack");
  zip_source_keep(memory.get());  // the archive frees it too

  for (const auto& [path, content] : contentByPath) {
    // The content is not copied, so it has to live until zip_close, which reads it.
    zip_source_t* source = zip_source_buffer(archive.get(), content.data(), content.size(), 0);
    const int64_t index = zip_file_add(archive.get(), path.c_str(), source, ZIP_FL_ENC_UTF_8);
    // Only a successful add takes over the source. A path that occurs twice fails here and throws.
    if (index < 0) zip_source_free(source);
    Require(index >= 0, "cannot pack " + path + ": " + zip_strerror(archive.get()));
    zip_file_set_dostime(archive.get(), index, 0, FIRST_OF_JANUARY_1980, 0);
  }
  Require(zip_close(archive.get()) == 0, "cannot finish the pack");
  // A successful close has freed the archive already; after a failed one it is still there to be
  // discarded.
  static_cast<void>(archive.release());

  zip_stat_t facts;
  if (zip_source_stat(memory.get(), &facts) != 0 || zip_source_open(memory.get()) != 0) return "";
  std::string bytes(facts.size, '\0');
  zip_source_read(memory.get(), bytes.data(), bytes.size());
  zip_source_close(memory.get());
  return bytes;
}
