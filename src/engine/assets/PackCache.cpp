#include "engine/assets/PackCache.h"

#include <fmt/core.h>

#include <algorithm>
#include <filesystem>

#include "engine/core/Background.h"
#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"

struct PackRequest::Work {
  std::string url;
  ContentHash version;
  std::string file;     // where the cache keeps the pack
  std::string newFile;  // where it is until it has proved sound
  std::shared_ptr<HttpReply> download;
  Job<bool> check;  // whether the cached file, and then the downloaded one, is that version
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
  std::vector<std::pair<fs::file_time_type, fs::path>> files;
  std::error_code error;
  for (const auto& file : fs::directory_iterator(folder, error))
    files.emplace_back(file.last_write_time(error), file.path());
  std::sort(files.rbegin(), files.rend());

  size_t size = 0;
  for (const auto& [time, file] : files) {
    size += fs::file_size(file, error);
    if (file.extension() != EXTENSION || size > LARGEST_CACHE) fs::remove(file, error);
  }
}

const fs::path& Folder() {
  static fs::path folder;
  fs::path current = Files::DataFolder() + "/packs";
  if (folder == current) return folder;

  folder = std::move(current);
  std::error_code ignored;
  fs::create_directories(folder, ignored);
  TidyUp(folder);
  return folder;
}

std::string FileOf(const std::string& url, ContentHash version) {
  return Folder() / (ContentHash::Of(url + '\n' + version.ToString()).ToString() + std::string(EXTENSION));
}

/// For a large file it takes a second.
Job<bool> CheckVersion(const std::string& file, ContentHash version) {
  return Background::Run([=] { return version.IsNumber() || ContentHash::OfFile(file) == version; },
                         Background::Turn::Last);
}

/// A file that was damaged on the disk is removed: it would otherwise fail at every start, for good.
void OpenCached(PackRequest& request) {
  const std::string& file = request.work->file;
  std::error_code ignored;
  if (request.work->check.Take()) request.pack = ContentPack::Open(file);
  if (request.pack)
    fs::last_write_time(file, fs::file_time_type::clock::now(), ignored);
  else
    fs::remove(file, ignored);
}

/// Takes a finished download into the cache when it is what was asked for.
void OpenDownloaded(PackRequest& request) {
  PackRequest::Work& work = *request.work;
  if (!work.check.Take())
    request.error = "the file is another version of the pack";
  else if (!(request.pack = ContentPack::Open(work.newFile)))
    request.error = "the file is no sound pack";

  std::error_code error;
  if (request.pack)
    fs::rename(work.newFile, work.file, error);
  else
    fs::remove(work.newFile, error);
}

/// Takes the request one step further; true at its end.
bool Advance(PackRequest& request) {
  PackRequest::Work& work = *request.work;
  if (work.check) {
    if (!work.check.IsReady()) return false;
    work.download ? OpenDownloaded(request) : OpenCached(request);
    if (work.download || request.pack) return true;
  }
  if (!work.download) {
    work.download = Http::Get(work.url, {LONGEST_DOWNLOAD, LARGEST_PACK, work.newFile, {}});
    return false;
  }
  request.progress = work.download->progress;
  if (!work.download->done) return false;
  request.error = work.download->error;
  if (!request.error.empty()) return true;
  work.check = CheckVersion(work.newFile, work.version);
  return false;
}

void AdvanceAll() {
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
  if (count++ == 0) World::AddAfterInput(AdvanceAll);

  auto request = std::make_shared<PackRequest>();
  const std::string file = FileOf(url, version);
  request->work = std::make_shared<PackRequest::Work>(
      PackRequest::Work{url, version, file, fmt::format("{}.new{}", file, count), {}, {}});
  if (Files::Exists(file)) request->work->check = CheckVersion(file, version);
  g_active.push_back(request);
  return request;
}

bool Has(const std::string& url, ContentHash version) {
  // It got its name only after it had proved sound; a request will check all of its content again.
  const std::string file = FileOf(url, version);
  return Files::Exists(file) && ContentPack::Open(file);
}

void Remove(const std::string& url, ContentHash version) {
  std::error_code ignored;
  fs::remove(FileOf(url, version), ignored);
}

void Clear() {
  std::error_code ignored;
  for (const auto& file : fs::directory_iterator(Folder(), ignored)) fs::remove(file, ignored);
}

}  // namespace PackCache

void PackRequest::Cancel() {
  if (work && work->download) work->download->Cancel();
  work = nullptr;
  std::erase_if(PackCache::g_active, [this](const auto& active) { return active.get() == this; });
}
