/*
 * Opens zipped asset packs, fetches them over HTTP into a cache on disk, and builds them from
 * folders. A request is queued by PackCache::Request and moved on by AdvanceAll before the world's
 * routines: it opens the cached file, or else downloads to a temporary file, checks it and renames
 * it into the cache. Open packs share one list, through which the assets of one pack find what
 * they refer to in another. Build writes the packs and a manifest with their hashes and
 * dependencies, which PackManifest::From reads back.
 */
#include "engine/ContentPack.h"

#include <fmt/core.h>
#include <openssl/sha.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <functional>
#include <sstream>

#include "engine/AssetCollection.h"
#include "engine/Describe.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "engine/Zip.h"

// Must stand before the registrations below, which could otherwise instantiate the general codec
// first.
template <>
struct CodecFor<ContentHash> : TextCodec<ContentHash> {};

REGISTER_TYPE(PackManifest)
REGISTER_TYPE(PackManifest::PackVersion)

// --- hashes

ContentHash ContentHash::Of(const std::string& bytes) {
  unsigned char digest[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
  ContentHash hash;
  // Keeps the first 16 of the 32 digest bytes, highest first, so ToString gives the first 32
  // digits of the usual SHA-256 text.
  for (int i = 0; i < 8; ++i) {
    hash.high = hash.high << 8 | digest[i];
    hash.low = hash.low << 8 | digest[i + 8];
  }
  return hash;
}

// Takes the whole text or nothing: "42" gives high 0 and low 42, while "42x", an empty text or a
// number too large for int64_t gives the default hash.
ContentHash ContentHash::FromNumber(const std::string& decimal) {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(decimal.data(), decimal.data() + decimal.size(), number);
  const bool isNumber = error == std::errc() && end == decimal.data() + decimal.size();
  return isNumber ? ContentHash{0, uint64_t(number)} : ContentHash();
}

std::optional<ContentHash> ContentHash::Parse(std::string_view hex) {
  ContentHash hash;
  const auto parse = [](std::string_view digits, uint64_t& number) {
    return std::from_chars(digits.data(), digits.data() + digits.size(), number, 16).ptr ==
           digits.data() + digits.size();
  };
  // Sixteen hex digits fill 64 bits exactly, so neither half can overflow; a character that is no
  // hex digit stops the parser before the end and fails the comparison.
  if (hex.size() != 32 || !parse(hex.substr(0, 16), hash.high) || !parse(hex.substr(16), hash.low))
    return std::nullopt;
  return hash;
}

std::string ContentHash::ToString() const {
  return fmt::format("{:016x}{:016x}", high, low);
}

// --- packs

class ContentPack::Contents : public AssetCollection {
 public:
  explicit Contents(const std::string& file) : AssetCollection(true), m_zip(file) {
    for (const ZipReader::Entry& entry : m_zip.Entries()) {
      Entry* asset = Add(entry.path);
      if (!asset) continue;
      m_files.emplace(entry.path, &entry);
      AddName(NameOf(std::filesystem::path(entry.path).stem().native()), *asset);
    }
    // Comes last: if reading the zip throws, the destructor does not run, and a pointer entered
    // earlier would be left dangling.
    Open().push_back(this);
  }
  ~Contents() { std::erase(Open(), this); }

  /// For what the assets of this pack refer to, which other packs may hold.
  std::shared_ptr<Asset> Load(std::string_view name, const Type* type) override {
    if (auto own = LoadOwn(name, type)) return own;
    // Asks the others through LoadOwn and not Load, or two packs that both lack the name would ask
    // each other without end. Of several that have it, the one opened first wins.
    for (Contents* other : Open())
      if (auto found = other == this ? nullptr : other->LoadOwn(name, type)) return found;
    return nullptr;
  }
  std::shared_ptr<Asset> LoadOwn(std::string_view name, const Type* type) {
    return AssetCollection::Load(NameOf(name), type);
  }

  std::vector<std::string> Paths() const {
    std::vector<std::string> paths;
    for (const ZipReader::Entry& entry : m_zip.Entries())
      if (m_files.contains(entry.path)) paths.push_back(entry.path);
    return paths;
  }

 private:
  static std::vector<Contents*>& Open() {
    static std::vector<Contents*> open;
    return open;
  }

  // Stored and requested names both pass through here, so folders and case do not count:
  // "Units/Knight" finds "art/knight.png".
  static std::string NameOf(std::string_view path) {
    std::string name(path.substr(path.rfind('/') + 1));
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
  }

  std::string Read(const std::string& path) const override { return m_zip.Read(*m_files.at(path)); }

  const ZipReader m_zip;
  // The pointers lead into m_zip's entries. Only files that Add accepted are listed.
  std::map<std::string, const ZipReader::Entry*> m_files;
};

std::shared_ptr<ContentPack> ContentPack::Open(const std::string& file) {
  try {
    return std::shared_ptr<ContentPack>(new ContentPack(std::make_shared<Contents>(file)));
  } catch (const std::exception& error) {
    Log::Error(file + ": " + error.what());
    return nullptr;
  }
}

ContentPack::ContentPack(std::shared_ptr<Contents> contents) : m_contents(std::move(contents)) {}
ContentPack::~ContentPack() = default;

std::vector<std::string> ContentPack::AssetPaths() const {
  return m_contents ? m_contents->Paths() : std::vector<std::string>();
}
std::shared_ptr<Asset> ContentPack::Load(std::string_view name, const Type* type) {
  return m_contents ? m_contents->LoadOwn(name, type) : nullptr;
}
// From here on the pack lists no paths and loads nothing. Its contents leave the list of open
// packs once their last owner lets go.
void ContentPack::Unload() {
  m_contents = nullptr;
}

// --- the manifest

std::shared_ptr<PackManifest> PackManifest::From(ContentPack& pack) {
  const auto document = pack.Load<TextAsset>("manifest");
  if (!document) return nullptr;
  try {
    return ReadJson<PackManifest>(document->text);
  } catch (const JsonError& error) {
    Log::Error(std::string("The manifest of the packs: ") + error.what());
    return nullptr;
  }
}

std::vector<std::string> PackManifest::PackNames() const {
  std::vector<std::string> names;
  for (const auto& [name, version] : packs) names.push_back(name);
  return names;
}
ContentHash PackManifest::HashOf(const std::string& pack) const {
  const auto found = packs.find(pack);
  return found == packs.end() ? ContentHash() : found->second.hash;
}
std::vector<std::string> PackManifest::DependenciesOf(const std::string& pack) const {
  const auto found = packs.find(pack);
  return found == packs.end() ? std::vector<std::string>() : found->second.dependencies;
}

// --- the cache

struct PackRequest::Work {
  std::string url;
  ContentHash version;
  std::string file;     // where the cache keeps the pack
  std::string newFile;  // where it is until it has proved sound
  std::shared_ptr<HttpReply> download;
};

namespace PackCache {

namespace {

namespace fs = std::filesystem;

constexpr float LONGEST_DOWNLOAD = 30 * 60;  // seconds
constexpr size_t LARGEST_PACK = 256 << 20;   // bytes
constexpr size_t LARGEST_CACHE = 1024 << 20;
constexpr std::string_view EXTENSION = ".pack";

std::vector<std::shared_ptr<PackRequest>> g_active;

/// Leaves the packs that were used last, and nothing of downloads that never ended.
void TidyUp(const fs::path& folder) {
  std::vector<fs::directory_entry> files;
  std::error_code error;
  for (const auto& file : fs::directory_iterator(folder, error)) files.push_back(file);
  std::sort(files.begin(), files.end(),
            [](const auto& a, const auto& b) { return a.last_write_time() > b.last_write_time(); });

  // Goes from the newest to the oldest with a running sum: packs of 600, 300 and 200 MiB add up to
  // 600, 900 and 1100, so the third is removed. A leftover such as "x.pack.new1" has the extension
  // ".new1" and goes whatever its size.
  size_t size = 0;
  for (const auto& file : files) {
    size += file.file_size(error);
    if (file.path().extension() != EXTENSION || size > LARGEST_CACHE) fs::remove(file, error);
  }
}

std::string FileOf(const std::string& url, ContentHash version) {
  const fs::path folder = Files::DataFolder() + "/packs";
  // Tidying happens once per data folder and before the first download into it, because a later
  // run would delete the temporary files of downloads still under way.
  static fs::path tidy;
  if (tidy != folder) {
    std::error_code error;
    fs::create_directories(folder, error);
    TidyUp(folder);
    tidy = folder;
  }
  // Hashing address and version together gives a valid file name and keeps two versions from the
  // same address apart.
  return folder / (ContentHash::Of(url + '\n' + version.ToString()).ToString() + std::string(EXTENSION));
}

void OpenCached(PackRequest& request) {
  const std::string& file = request.work->file;
  if (!Files::Exists(file)) return;
  request.pack = ContentPack::Open(file);
  std::error_code ignored;
  // The write time serves as the time of last use, by which TidyUp sorts.
  fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
}

/// Takes a finished download into the cache when it is what was asked for.
void OpenDownloaded(PackRequest& request) {
  const PackRequest::Work& work = *request.work;
  request.error = work.download->error;
  if (!request.error.empty()) return;

  if (!work.version.IsNumber() && ContentHash::Of(Files::Read(work.newFile).value_or("")) != work.version)
    request.error = "the file is another version of the pack";
  else if (!(request.pack = ContentPack::Open(work.newFile)))
    request.error = "the file is no sound pack";

  // The file gets its cached name only after it has opened as a pack, so OpenCached does not meet
  // half a download. If the renaming fails, the request still has its pack, but the cache does
  // not.
  std::error_code error;
  if (request.pack)
    fs::rename(work.newFile, work.file, error);
  else
    fs::remove(work.newFile, error);
}

/// Takes the request one step further; true at its end.
bool Advance(PackRequest& request) {
  PackRequest::Work& work = *request.work;
  // The first step tries the cache and starts a download only if that gives no pack, which also
  // replaces a cached file that no longer opens. Later steps just watch the download.
  if (!work.download) {
    OpenCached(request);
    if (request.pack) return true;
    work.download = Http::Get(work.url, {LONGEST_DOWNLOAD, LARGEST_PACK, work.newFile, {}});
    return false;
  }
  request.progress = work.download->progress;
  if (!work.download->done) return false;
  OpenDownloaded(request);
  return true;
}

void AdvanceAll() {
  // Goes over a copy, since Cancel erases from g_active. The copy also still holds requests
  // cancelled during this pass, which are known by their missing work.
  for (const auto& request : std::vector(g_active)) {
    if (!request->work || !Advance(*request)) continue;
    if (request->pack) request->progress = 1;
    request->done = true;
    request->Cancel();
  }
}

}  // namespace

std::shared_ptr<PackRequest> Request(const std::string& url, ContentHash version) {
  static int count = 0;
  // Hooks AdvanceAll in with the first request only. The count also numbers the temporary files,
  // so two requests for the same pack do not write into one file.
  if (count++ == 0) World::AddBeforeRoutines(AdvanceAll);

  auto request = std::make_shared<PackRequest>();
  const std::string file = FileOf(url, version);
  request->work = std::make_shared<PackRequest::Work>(
      PackRequest::Work{url, version, file, fmt::format("{}.new{}", file, count), nullptr});
  g_active.push_back(request);
  return request;
}

bool Has(const std::string& url, ContentHash version) {
  return Files::Exists(FileOf(url, version));
}

void Remove(const std::string& url, ContentHash version) {
  std::error_code ignored;
  fs::remove(FileOf(url, version), ignored);
}

void Clear() {
  std::error_code ignored;
  fs::remove_all(fs::path(FileOf("", {})).parent_path(), ignored);
}

}  // namespace PackCache

// Also ends requests that are done. It leaves the done flag alone, so a request cancelled early
// never reports that it finished.
void PackRequest::Cancel() {
  if (work && work->download) work->download->Cancel();
  work = nullptr;
  std::erase_if(PackCache::g_active, [this](const auto& active) { return active.get() == this; });
}

// --- building packs

namespace PackCache {

namespace {

constexpr std::string_view DEPENDENCIES = "dependencies.txt";

/// The names stand in addresses as they are.
bool IsPackName(const std::string& name) {
  return std::all_of(name.begin(), name.end(),
                     [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

// Directories are listed in no fixed order; sorting keeps the order of files in a pack, and with
// it the hash, from changing between builds.
std::vector<fs::path> Sorted(auto iterator) {
  std::vector<fs::path> paths;
  for (const auto& entry : iterator) paths.push_back(entry.path());
  std::sort(paths.begin(), paths.end());
  return paths;
}

std::string PackFolder(const fs::path& folder) {
  std::vector<std::pair<std::string, std::string>> files;
  // Paths start with the pack's own folder, as in "knights/art/a.png". Only the dependency list at
  // the top is left out, and a file that cannot be read throws, which fails the build.
  for (const fs::path& file : Sorted(fs::recursive_directory_iterator(folder)))
    if (fs::is_regular_file(file) && file != folder / DEPENDENCIES)
      files.emplace_back(file.lexically_relative(folder.parent_path()), Files::Read(file).value());
  return WriteZip(files);
}

std::vector<std::string> LinesOf(const fs::path& file) {
  std::vector<std::string> lines;
  std::istringstream text(Files::Read(file).value_or(""));
  for (std::string line; std::getline(text, line);)
    if (!line.empty()) lines.push_back(line);
  return lines;
}

/// Adds what the dependencies depend on themselves.
void CompleteDependencies(PackManifest& manifest) {
  for (auto& [name, version] : manifest.packs) {
    auto& all = version.dependencies;
    // If a needs b and b needs c, a's list grows from b to b, c, and c is then visited in turn.
    // The index stays valid when push_back moves the list, and as no name is added twice, circles
    // end too.
    for (size_t i = 0; i < all.size(); ++i) {  // the list grows on the way
      if (!manifest.packs.contains(all[i]))
        throw std::runtime_error(name + " depends on " + all[i] + ", which is missing");
      for (const std::string& further : manifest.packs.at(all[i]).dependencies)
        if (further != name && std::find(all.begin(), all.end(), further) == all.end())
          all.push_back(further);
    }
  }
}

void Write(const fs::path& file, const std::string& content) {
  if (!Files::Replace(file, content)) throw std::runtime_error("cannot write " + file.native());
}

}  // namespace

bool Build(const std::string& folder, const std::string& output) {
  try {
    fs::create_directories(output);
    PackManifest manifest;
    for (const fs::path& subfolder : Sorted(fs::directory_iterator(folder))) {
      if (!fs::is_directory(subfolder)) continue;
      const std::string name = subfolder.filename();
      if (!IsPackName(name)) throw std::runtime_error("a pack cannot be called \"" + name + '"');
      const std::string pack = PackFolder(subfolder);
      Write(fs::path(output) / name, pack);
      // Hashes the very bytes that were written, which is what OpenDownloaded compares a download
      // with.
      manifest.packs[name] = {ContentHash::Of(pack), LinesOf(subfolder / DEPENDENCIES)};
    }
    CompleteDependencies(manifest);
    const std::string name = fs::path(output).filename().native() + std::string(MANIFEST_EXTENSION);
    // Written last, so a build that fails on a pack leaves no new manifest naming it. The entry is
    // called manifest.json because From asks for "manifest".
    Write(fs::path(output) / name, WriteZip({{"manifest.json", WriteJson(manifest, true)}}));
    return true;
  } catch (const std::exception& error) {
    Log::Error("Cannot pack " + folder + ": " + error.what());
    return false;
  }
}

}  // namespace PackCache
