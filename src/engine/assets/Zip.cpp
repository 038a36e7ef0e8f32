#include "engine/assets/Zip.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr uint64_t LARGEST_ENTRY = 64 << 20;  // bytes; more is a trap for the memory
constexpr size_t LONGEST_PATH = 250;

// Sizes and signatures of the format's records.
constexpr size_t LOCAL_HEADER = 30, DIRECTORY_HEADER = 46, DIRECTORY_END = 22;
constexpr uint32_t LOCAL_MARK = 0x04034b50, DIRECTORY_MARK = 0x02014b50, END_MARK = 0x06054b50;
constexpr uint16_t ENCRYPTED = 1, UTF8 = 1 << 11;
constexpr uint16_t STORED = 0, DEFLATED = 8;

/// A little-endian number within a record.
template <class Number>
Number NumberAt(const std::string& record, size_t offset) {
  Number number = 0;
  for (size_t i = sizeof number; i-- > 0;)
    number = Number(uint64_t(number) << 8 | uint8_t(record.at(offset + i)));
  return number;
}
uint16_t Short(const std::string& record, size_t offset) {
  return NumberAt<uint16_t>(record, offset);
}
uint32_t Long(const std::string& record, size_t offset) {
  return NumberAt<uint32_t>(record, offset);
}

/// No assets are written to the disk under these paths, but an honest pack has no others.
bool IsPlainPath(const std::string& path) {
  const auto isOdd = [](unsigned char c) { return c < ' ' || c == '\\' || c == 127; };
  return !path.empty() && path.size() <= LONGEST_PATH && path[0] != '/' &&
         std::none_of(path.begin(), path.end(), isOdd) &&
         ('/' + path + '/').find("/../") == std::string::npos;
}

uint32_t Checksum(const std::string& bytes) {
  return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

/// Points zlib to what it reads and writes.
void Connect(z_stream& stream, const std::string& from, std::string& to) {
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(from.data()));
  stream.avail_in = uInt(from.size());
  stream.next_out = reinterpret_cast<Bytef*>(to.data());
  stream.avail_out = uInt(to.size());
}

constexpr int WITHOUT_HEADER = -MAX_WBITS;

std::string Inflate(const std::string& packed, size_t size) {
  std::string content(size, '\0');
  z_stream stream{};
  if (inflateInit2(&stream, WITHOUT_HEADER) != Z_OK) throw std::bad_alloc();
  Connect(stream, packed, content);
  const int result = inflate(&stream, Z_FINISH);
  const bool isWhole = result == Z_STREAM_END && stream.avail_out == 0;
  inflateEnd(&stream);
  if (!isWhole) throw std::runtime_error("is damaged");
  return content;
}

std::string Deflate(const std::string& content) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, WITHOUT_HEADER, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  std::string packed(deflateBound(&stream, content.size()), '\0');
  Connect(stream, content, packed);
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

}  // namespace

// --- reading

ZipReader::ZipReader(const std::string& file) : m_file(file, std::ios::binary | std::ios::ate) {
  if (!m_file) throw std::runtime_error("cannot be read");
  m_size = m_file.tellg();
  ReadDirectory();
}

std::string ZipReader::Bytes(uint64_t offset, uint64_t count) const {
  if (offset > m_size || count > m_size - offset) throw std::runtime_error("is cut off");
  std::string bytes(count, '\0');
  m_file.clear();
  m_file.seekg(offset);
  if (!m_file.read(bytes.data(), count)) throw std::runtime_error("cannot be read");
  return bytes;
}

/// The record at the file's end, which leads to the directory; only a comment may follow it.
std::string ZipReader::FindEnd() const {
  const uint64_t tailSize = std::min<uint64_t>(m_size, DIRECTORY_END + UINT16_MAX);
  const std::string tail = Bytes(m_size - tailSize, tailSize);
  for (size_t after = tail.size(); after >= DIRECTORY_END; --after) {
    const std::string record = tail.substr(after - DIRECTORY_END, DIRECTORY_END);
    if (Long(record, 0) == END_MARK && Short(record, 20) == tail.size() - after) return record;
  }
  throw std::runtime_error("is no ZIP file, or cut off");
}

void ZipReader::ReadDirectory() {
  const std::string end = FindEnd();
  const std::string directory = Bytes(Long(end, 16), Long(end, 12));
  size_t position = 0;
  for (size_t count = Short(end, 10); count > 0; --count) {
    const std::string header = directory.substr(std::min(position, directory.size()), DIRECTORY_HEADER);
    if (header.size() < DIRECTORY_HEADER || Long(header, 0) != DIRECTORY_MARK)
      throw std::runtime_error("has a damaged directory");
    const uint16_t method = Short(header, 10), pathSize = Short(header, 28);
    Entry entry{directory.substr(position + DIRECTORY_HEADER, pathSize),
                Long(header, 42),
                Long(header, 20),
                Long(header, 24),
                Long(header, 16),
                method == DEFLATED};
    position += DIRECTORY_HEADER + pathSize + Short(header, 30) + Short(header, 32);

    if (!IsPlainPath(entry.path)) throw std::runtime_error("has an entry with a forbidden path");
    if (entry.path.ends_with('/')) continue;  // a folder
    if (Short(header, 8) & ENCRYPTED) throw std::runtime_error("is encrypted");
    if (method != STORED && method != DEFLATED) throw std::runtime_error("is compressed in an unknown way");
    if (entry.size > LARGEST_ENTRY) throw std::runtime_error("has an entry that is too large: " + entry.path);
    m_entries.push_back(std::move(entry));
  }
}

std::string ZipReader::Read(const Entry& entry) const {
  const std::string header = Bytes(entry.offset, LOCAL_HEADER);
  if (Long(header, 0) != LOCAL_MARK) throw std::runtime_error("is damaged");
  const uint64_t start = entry.offset + LOCAL_HEADER + Short(header, 26) + Short(header, 28);
  const std::string packed = Bytes(start, entry.packedSize);
  std::string content = entry.isCompressed ? Inflate(packed, entry.size) : packed;
  if (content.size() != entry.size || Checksum(content) != entry.checksum)
    throw std::runtime_error("is damaged");
  return content;
}

// --- writing

namespace {

class Record {
 public:
  Record& Short(size_t number) { return Add(number, 2); }
  Record& Long(size_t number) { return Add(number, 4); }
  std::string bytes;

 private:
  Record& Add(size_t number, int size) {
    for (int i = 0; i < size; ++i) bytes += char(number >> 8 * i);
    return *this;
  }
};

}  // namespace

bool FitsIntoZip(const std::string& path, size_t size) {
  return IsPlainPath(path) && size <= LARGEST_ENTRY;
}

std::string WriteZip(const std::vector<std::pair<std::string, std::string>>& contentByPath) {
  constexpr uint16_t VERSION = 20, FIRST_OF_JANUARY_1980 = 1 << 5 | 1;
  if (contentByPath.size() > UINT16_MAX) throw std::runtime_error("too many files for one pack");
  std::string file, directory;
  for (const auto& [path, content] : contentByPath) {
    std::string packed = Deflate(content);
    const bool isSmaller = packed.size() < content.size();
    if (!isSmaller) packed = content;

    Record common;  // what both headers say
    common.Short(VERSION)
        .Short(UTF8)
        .Short(isSmaller ? DEFLATED : STORED)
        .Short(0)
        .Short(FIRST_OF_JANUARY_1980);
    common.Long(Checksum(content)).Long(packed.size()).Long(content.size()).Short(path.size()).Short(0);

    Record entry;
    entry.Long(DIRECTORY_MARK).Short(VERSION).bytes += common.bytes;
    entry.Short(0).Short(0).Short(0).Long(0).Long(file.size());
    directory += entry.bytes + path;
    file += Record().Long(LOCAL_MARK).bytes + common.bytes + path + packed;
  }
  Record end;
  end.Long(END_MARK).Short(0).Short(0).Short(contentByPath.size()).Short(contentByPath.size());
  end.Long(directory.size()).Long(file.size()).Short(0);
  return file + directory + end.bytes;
}
