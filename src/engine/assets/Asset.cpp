/*
 * Finds resources by name and turns their files into assets. A Folder scans its directory once,
 * when it is constructed, and records which names the files of known kinds answer to; their
 * content is read on demand. Load tries the pack whose asset is being made, then the folders, and
 * the collection that has the name comes back to Make, which picks the maker by path. Kinds have
 * to be registered before the first folder is scanned, since files of no kind are dropped there.
 * Nothing here locks, so loading has to stay on one thread.
 */
#include "engine/assets/Asset.h"

#include <algorithm>
#include <filesystem>
#include <list>
#include <set>

#include "engine/assets/AssetCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

REGISTER_TYPE(Asset)
REGISTER_TYPE(TextAsset)

std::shared_ptr<TextAsset> TextAsset::Load(std::string_view name) {
  return Assets::Require<TextAsset>(name);
}

namespace Assets {

namespace {

std::string g_asker;  // begins the message about a missing asset

// --- kinds

struct Kind {
  // Has to be lower case, as FindKind compares it with a lowered path; a slash at the end marks a
  // folder.
  std::string place;  // an extension or a folder
  Maker make;
  const Type& (*type)();
};

std::list<Kind>& Kinds() {
  static auto& kinds = *new std::list<Kind>;  // filled before main
  return kinds;
}

std::shared_ptr<TextAsset> MakeText(const AssetFile& file) {
  auto asset = std::make_shared<TextAsset>();
  asset->text = file.read();
  return asset;
}

const Kind* FindKind(std::string_view path) {
  static const Kind text{"", MakeText, &TypeOf<TextAsset>};

  // The slash in front lets a folder match at the start of the path too, but not in mid-word:
  // "templates/" is found in "/templates/orc.json" and not in "/mytemplates/orc.json".
  std::string lower = '/' + std::string(path);
  std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return std::tolower(c); });
  const bool isDocument = lower.ends_with(".json");
  for (const Kind& kind : Kinds()) {
    const bool isFolder = kind.place.ends_with('/');
    if (isFolder ? isDocument && lower.find('/' + kind.place) != lower.npos : lower.ends_with(kind.place))
      return &kind;
  }
  return isDocument || lower.ends_with(".csv") || lower.ends_with(".txt") ? &text : nullptr;
}

// --- folders of resources

/// Folders whose files also answer to their path from there on, and to their bare name. Where a name is asked
/// without a type, an earlier one comes first.
constexpr std::string_view NAMING_FOLDERS[] = {"data/templates/", "art/",        "data/audio/",
                                               "data/fonts/",     "data/texts/", "data/animations/"};

std::string ReadWhole(const std::string& file) {
  if (auto content = Files::Read(file)) return *std::move(content);
  throw std::runtime_error("cannot be read");
}

bool IsTable(const std::filesystem::path& path) {
  return path.native().ends_with(".csv");
}

/// The files of a folder, in the order of their names, as one table.
std::string JoinPieces(const std::string& folder) {
  const std::set<std::filesystem::path> pieces(std::filesystem::directory_iterator(folder), {});
  std::string table;
  for (const auto& file : pieces) {
    const std::string piece = ReadWhole(file);
    // While the table is empty, find gives npos and adding one wraps to zero, so the first piece
    // goes in whole. Once the table is "id,hp\n1,5\n", the heading is the six characters
    // "id,hp\n", and the piece "id,hp\n2,7" adds just "2,7".
    const std::string_view heading(table.data(), table.find('\n') + 1);
    table.append(piece, piece.starts_with(heading) ? heading.size() : 0);
    if (!table.empty() && !table.ends_with('\n')) table += '\n';
  }
  return table;
}

class Folder : public AssetCollection {
 public:
  explicit Folder(const std::string& diskPath) : AssetCollection(false), m_diskPath(diskPath) {
    for (std::string& path : FindFiles())
      if (Entry* entry = Add(std::move(path))) AddNames(*entry);
    ReportDoubles();
  }

  const std::string& DiskPath() const { return m_diskPath; }

 protected:
  std::string Read(const std::string& path) const override {
    const std::string file = DiskPathOf(path);
    return IsTable(file) && std::filesystem::is_directory(file) ? JoinPieces(file) : ReadWhole(file);
  }
  std::string DiskPathOf(const std::string& path) const override { return m_diskPath + '/' + path; }

 private:
  std::vector<std::string> FindFiles() const {
    using namespace std::filesystem;
    std::vector<std::pair<size_t, std::string>> found;
    std::error_code error;  // a folder that isn't there has no files
    for (const auto& top : directory_iterator(m_diskPath, error)) {
      // The top folders may be links; further links are not followed, so that none leads out or round.
      if (!top.is_directory()) continue;
      for (const auto& file :
           recursive_directory_iterator(top, directory_options::skip_permission_denied, error)) {
        // A directory passes only when it is called like a table. It becomes one entry, and the
        // next check leaves out the pieces directly inside it.
        if (!file.is_regular_file(error) && !IsTable(file.path())) continue;
        if (IsTable(file.path().parent_path())) continue;
        // Cuts off the disk path and one slash, so m_diskPath must not end with a slash itself:
        // each path would lose its first letter.
        std::string path = file.path().native().substr(m_diskPath.size() + 1);
        found.emplace_back(NamingFolder(path), std::move(path));
      }
    }
    std::sort(found.begin(), found.end());

    std::vector<std::string> paths;
    for (auto& [folder, path] : found) paths.push_back(std::move(path));
    return paths;
  }

  // The position in NAMING_FOLDERS, or its size for none: "art/Orc.png" gives 1,
  // "data/config/TimeConfig.json" gives 6. FindFiles sorts by this first, and that order decides
  // which entry comes first under a shared name.
  static size_t NamingFolder(std::string_view path) {
    return std::find_if(std::begin(NAMING_FOLDERS), std::end(NAMING_FOLDERS),
                        [&](std::string_view folder) { return path.starts_with(folder); }) -
           std::begin(NAMING_FOLDERS);
  }

  // "data/templates/units/Orc.json" gets "data/templates/units/Orc", "units/Orc" and "Orc"; a file
  // outside the naming folders gets just the first sort.
  void AddNames(Entry& entry) {
    const std::string_view path = std::string_view(entry.path).substr(0, entry.path.rfind('.'));
    AddName(path, entry);
    const size_t folder = NamingFolder(path);
    if (folder == std::size(NAMING_FOLDERS)) return;
    const std::string_view below = path.substr(NAMING_FOLDERS[folder].size());
    AddName(below, entry);
    if (const size_t slash = below.rfind('/'); slash != below.npos) AddName(below.substr(slash + 1), entry);
  }

  void ReportDoubles() const {
    const auto isAnimation = [](const Entry& entry) { return entry.path.starts_with("data/animations/"); };
    auto first = Names().begin();
    // Equal names stand side by side in the multimap, so neighbours are compared. In the first
    // round both iterators are on the same element, which is skipped; from then on second runs one
    // ahead.
    for (auto second = first; second != Names().end(); first = second++) {
      if (first == second || first->first != second->first) continue;
      if (isAnimation(*first->second) != isAnimation(*second->second)) continue;
      Log::Error("Two resources answer to \"" + first->first + "\": " + first->second->path + " and " +
                 second->second->path);
    }
  }

  std::string m_diskPath;
};

/// The program's own folder first. They live as long as the process: what assets hold may be gone before
/// statics are.
std::vector<std::shared_ptr<Folder>>& Folders() {
  static auto& folders = *new std::vector<std::shared_ptr<Folder>>;
  // Also runs when AddFolder is the first caller, so the program's folder still comes before the
  // added one.
  if (folders.empty()) folders.push_back(std::make_shared<Folder>(ResourceFolder()));
  return folders;
}

/// Null when there is none.
Folder* FolderWith(std::string_view path, const Type* type) {
  auto& folders = Folders();
  // Goes backwards, so a folder added later hides the same name in earlier ones, even when its own
  // file turns out to be malformed.
  const auto it =
      std::find_if(folders.rbegin(), folders.rend(), [&](auto& folder) { return folder->Has(path, type); });
  return it == folders.rend() ? nullptr : it->get();
}

}  // namespace

Registration::Registration(std::string_view place, Maker make, const Type& (*type)()) {
  Kinds().push_back({std::string(place), std::move(make), type});
}

const Type* KindOf(std::string_view path) {
  const Kind* kind = FindKind(path);
  return kind ? &kind->type() : nullptr;
}

std::shared_ptr<Asset> Make(const AssetFile& file) {
  const Kind* kind = FindKind(file.path);
  const Asker asker(file.path);
  // Stands when no kind matches. A maker that returns null changes it to "is malformed", one that
  // throws supplies its own message.
  std::string reason = "is no asset";
  try {
    if (auto asset = kind ? kind->make(file) : nullptr) {
      asset->name = file.name;
      return asset;
    }
    if (kind) reason = "is malformed";
  } catch (const std::exception& exception) {
    reason = exception.what();
  }
  Log::Error(file.path + ": " + reason);
  return nullptr;
}

std::shared_ptr<Asset> Load(std::string_view path, const Type* type) {
  // A null from the pack, for a missing asset or a malformed one, falls through to the built-in
  // resources.
  if (const auto pack = AssetCollection::CurrentPack())
    if (auto asset = pack->Load(path, type)) return asset;
  Folder* folder = FolderWith(path, type);
  return folder ? folder->Load(path, type) : nullptr;
}

std::shared_ptr<Asset> Require(std::string_view path, const Type& type) {
  auto asset = Load(path, &type);
  const bool isMalformed = !asset && Has(path, &type);  // which the log knows already
  if (!asset && !isMalformed)
    Log::Error(g_asker + "There is no " + type.name + " \"" + std::string(path) + '"');
  return asset;
}

bool Has(std::string_view path, const Type* type) {
  const auto pack = AssetCollection::CurrentPack();
  return (pack && pack->Has(path, type)) || FolderWith(path, type);
}

// Askers nest as loads do: each keeps the text of the one around it and puts it back at its end,
// so they have to end in reverse order, as local variables do.
Asker::Asker(std::string place) : m_outer(std::exchange(g_asker, std::move(place) + ": ")) {}

Asker::~Asker() {
  g_asker = std::move(m_outer);
}

void AddFolder(const std::string& diskPath) {
  Folders().push_back(std::make_shared<Folder>(diskPath));
}

void RemoveFolder(const std::string& diskPath) {
  // Compares the text as it was given to AddFolder; another spelling of the same folder removes
  // nothing.
  std::erase_if(Folders(), [&](const auto& folder) { return folder->DiskPath() == diskPath; });
}

std::string ResourceFolder() {
  // The link leads to the running binary, so the working directory doesn't matter.
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "resources";
}

}  // namespace Assets
