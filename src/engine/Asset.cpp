/*
 * Finds files below resource folders by name and turns them into assets on demand. Registrations
 * fill a list of kinds; a Folder scans its disk path once, when it is made, matches the files to
 * kinds and sorts the names they answer to. A request goes through the folders from the newest to
 * the oldest, and the one that has the name loads the file through Make, which turns failures into
 * a log line and null. Files that appear on disk later are not found by a Folder that already
 * exists.
 */
#include "engine/Asset.h"

#include <algorithm>
#include <filesystem>
#include <list>

#include "engine/Describe.h"
#include "engine/Files.h"
#include "engine/Log.h"

REGISTER_TYPE(Asset)
REGISTER_TYPE(TextAsset)

namespace Assets {

namespace {

// --- kinds

struct Kind {
  std::string place;  // an extension or a folder
  Maker make;
  // Called during lookups, not at registration, which runs before main.
  const Type& (*type)();
};

// A list, because each Resource keeps a pointer to its Kind, which must stay valid when more kinds
// are added.
std::list<Kind>& Kinds() {
  static auto& kinds = *new std::list<Kind>;  // filled before main
  return kinds;
}

std::shared_ptr<TextAsset> MakeText(const AssetFile& file) {
  auto asset = std::make_shared<TextAsset>();
  asset->text = file.read();
  return asset;
}

/// Null for a file that is no asset.
const Kind* KindOf(std::string_view path) {
  static const Kind text{"", MakeText, &TypeOf<TextAsset>};

  // The slash in front lets a folder match at the start of the path, yet only by its whole name:
  // "fonts/" fits "fonts/a.json" but not "myfonts/a.json". As the path is lower-cased, places must
  // be registered in lower case.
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

/// Folders whose files also answer to their path from there on, and to their bare name. An earlier one comes
/// first where a name is asked without a type.
constexpr std::string_view NAMING_FOLDERS[] = {"data/templates/", "art/",        "data/audio/",
                                               "data/fonts/",     "data/texts/", "data/animations/"};

struct Resource {
  std::string path;  // below the folder, with extension
  const Kind* kind;
  // Texts are held weakly and go with their last user; other assets stay as long as the Folder
  // does.
  std::shared_ptr<Asset> kept;
  std::weak_ptr<TextAsset> text;
  bool isBeingMade = false;

  bool IsAnimation() const { return path.starts_with("data/animations/"); }
};

class Folder {
 public:
  // The names point into m_resources, so that vector must be complete and sorted before they are
  // added, and must not change afterwards. The stable sort keeps its order among equal names,
  // which decides what Find returns without a type.
  explicit Folder(const std::string& diskPath) : m_diskPath(diskPath) {
    FindFiles();
    for (Resource& resource : m_resources) AddNames(resource);
    std::stable_sort(m_names.begin(), m_names.end(),
                     [](const Name& a, const Name& b) { return a.text < b.text; });
    ReportDoubles();
  }
  Folder(const Folder&) = delete;

  const std::string& DiskPath() const { return m_diskPath; }

  Resource* Find(std::string_view name, const Type* type) {
    auto it = std::lower_bound(m_names.begin(), m_names.end(), name,
                               [](const Name& a, auto b) { return a.text < b; });
    for (; it != m_names.end() && it->text == name; ++it)
      if (!type || it->resource->kind->type().Is(*type)) return it->resource;
    return nullptr;
  }

  std::shared_ptr<Asset> Load(Resource& resource) const {
    if (resource.kept) return resource.kept;
    if (auto text = resource.text.lock()) return text;
    if (resource.isBeingMade) throw JsonError(resource.path + " contains itself");

    // Set while the maker runs, so that an asset that asks for itself, directly or through others,
    // ends in an error and not in endless recursion. Make catches standard exceptions, so the flag
    // is cleared after a failure too.
    resource.isBeingMade = true;
    const std::string diskPath = m_diskPath + '/' + resource.path;
    auto asset = Make({resource.path, std::filesystem::path(resource.path).stem(),
                       [diskPath] {
                         if (auto bytes = Files::Read(diskPath)) return *std::move(bytes);
                         throw std::runtime_error("cannot be read");
                       },
                       diskPath});
    resource.isBeingMade = false;

    resource.text = std::dynamic_pointer_cast<TextAsset>(asset);
    // A failed asset leaves both pointers empty, so the next request tries the file again.
    if (resource.text.expired()) resource.kept = asset;
    return asset;
  }

 private:
  struct Name {
    std::string_view text;  // a part of the resource's path
    Resource* resource;
  };

  void FindFiles() {
    using namespace std::filesystem;
    std::error_code error;  // a folder that isn't there has no files
    for (const auto& top : directory_iterator(m_diskPath, error)) {
      // The top folders may be links; further links are not followed, so that none leads out or round.
      if (!top.is_directory()) continue;
      for (const auto& file :
           recursive_directory_iterator(top.path(), directory_options::skip_permission_denied, error)) {
        // Cuts off the folder and one slash: below "/a/resources", the file
        // "/a/resources/art/x.png" becomes "art/x.png". The disk path must therefore not end in a
        // slash.
        const std::string path = file.path().native().substr(m_diskPath.size() + 1);
        const Kind* kind = file.is_regular_file(error) ? KindOf(path) : nullptr;
        if (kind) m_resources.push_back({path, kind, nullptr, {}});
      }
    }
    std::sort(m_resources.begin(), m_resources.end(), [](const auto& a, const auto& b) {
      return std::pair(NamingFolder(a.path), std::string_view(a.path)) <
             std::pair(NamingFolder(b.path), std::string_view(b.path));
    });
  }

  // A path outside the naming folders gets the index past the last one, 6, and so sorts behind the
  // others.
  static size_t NamingFolder(std::string_view path) {
    return std::find_if(std::begin(NAMING_FOLDERS), std::end(NAMING_FOLDERS),
                        [&](std::string_view folder) { return path.starts_with(folder); }) -
           std::begin(NAMING_FOLDERS);
  }

  // "art/units/knight.png" answers to "art/units/knight", "units/knight" and "knight", but
  // "data/config/waves.json" only to "data/config/waves". A file directly in a naming folder skips
  // the third name, which would repeat the second and be reported as a double.
  void AddNames(Resource& resource) {
    const std::string_view path = std::string_view(resource.path).substr(0, resource.path.rfind('.'));
    m_names.push_back({path, &resource});
    const size_t folder = NamingFolder(path);
    if (folder == std::size(NAMING_FOLDERS)) return;
    const std::string_view below = path.substr(NAMING_FOLDERS[folder].size());
    m_names.push_back({below, &resource});
    if (const size_t slash = below.rfind('/'); slash != below.npos)
      m_names.push_back({below.substr(slash + 1), &resource});
  }

  void ReportDoubles() const {
    for (size_t i = 1; i < m_names.size(); ++i) {
      const Name &first = m_names[i - 1], &second = m_names[i];
      // An animation may share its name with another asset, since a typed request tells them
      // apart.
      if (first.text != second.text || first.resource->IsAnimation() != second.resource->IsAnimation())
        continue;
      Log::Error("Two resources answer to \"" + std::string(first.text) + "\": " + first.resource->path +
                 " and " + second.resource->path);
    }
  }

  std::string m_diskPath;
  std::vector<Resource> m_resources;
  std::vector<Name> m_names;  // sorted
};

/// The program's own folder first. They live as long as the process: what assets hold may be gone before
/// statics are.
std::vector<std::unique_ptr<Folder>>& Folders() {
  static auto& folders = *new std::vector<std::unique_ptr<Folder>>;
  if (folders.empty()) folders.push_back(std::make_unique<Folder>(ResourceFolder()));
  return folders;
}

std::pair<Folder*, Resource*> Find(std::string_view path, const Type* type) {
  auto& folders = Folders();
  for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder)
    if (Resource* resource = (*folder)->Find(path, type)) return {folder->get(), resource};
  return {};
}

}  // namespace

Registration::Registration(std::string_view place, Maker make, const Type& (*type)()) {
  Kinds().push_back({std::string(place), std::move(make), type});
}

std::shared_ptr<Asset> Make(const AssetFile& file) {
  const Kind* kind = KindOf(file.path);
  std::string reason = "is no asset";
  try {
    auto asset = kind ? kind->make(file) : nullptr;
    if (asset) {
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
  const auto [folder, resource] = Find(path, type);
  return folder ? folder->Load(*resource) : nullptr;
}

std::shared_ptr<Asset> Require(std::string_view path, const Type& type) {
  // Looked up first so that a missing asset is logged here, while one that is there but fails is
  // logged by Make alone.
  if (Find(path, &type).first) return Load(path, &type);
  Log::Error("There is no " + type.name + " \"" + std::string(path) + '"');
  return nullptr;
}

bool Has(std::string_view path) {
  return Find(path, nullptr).first;
}

void AddFolder(const std::string& diskPath) {
  Folders().push_back(std::make_unique<Folder>(diskPath));
}

void RemoveFolder(const std::string& diskPath) {
  // The path must be spelt as it was for AddFolder. The resources go too, so none of them may be
  // in the middle of loading.
  std::erase_if(Folders(), [&](const auto& folder) { return folder->DiskPath() == diskPath; });
}

std::string ResourceFolder() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "resources";
}

}  // namespace Assets
