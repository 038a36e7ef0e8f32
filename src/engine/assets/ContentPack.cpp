/*
 * Serves the files of a ZIP archive as assets under lower-case names. Opening one only indexes its
 * entries and adds the collection to a process-wide list, through which an asset being made in one
 * pack reaches those of the others. Calls on a ContentPack itself search just that pack, through
 * LoadOwn. The manifest is a document in such a pack, parsed into a table of hashes and
 * dependencies.
 */
#include "engine/assets/ContentPack.h"

#include <algorithm>
#include <filesystem>

#include "engine/assets/AssetCollection.h"
#include "engine/assets/Zip.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

template <>
struct CodecFor<ContentHash> : TextCodec<ContentHash> {};

REGISTER_TYPE(PackManifest)
REGISTER_TYPE(PackManifest::PackVersion)

class ContentPack::Contents : public AssetCollection {
 public:
  explicit Contents(const std::string& file) : AssetCollection(true), m_zip(file) {
    for (const ZipReader::Entry& entry : m_zip.Entries()) {
      Entry* asset = Add(entry.path);
      if (!asset) continue;
      // Points to an entry of m_zip, so the archive has to stay as long as this map.
      m_files.emplace(entry.path, &entry);
      AddName(NameOf(std::filesystem::path(entry.path).stem().native()), *asset);
    }
    // Comes last: if anything above throws, the destructor that would take this object off the
    // list again doesn't run.
    Open().push_back(this);
  }
  ~Contents() { std::erase(Open(), this); }

  /// For what the assets of this pack refer to, which other packs may hold.
  std::shared_ptr<Asset> Load(std::string_view name, const Type* type) override {
    if (auto own = LoadOwn(name, type)) return own;
    // Asks the others through LoadOwn, since their Load would search all open packs in turn and a
    // missing name would go round without end.
    for (Contents* other : Open())
      if (auto found = other == this ? nullptr : other->LoadOwn(name, type)) return found;
    return nullptr;
  }
  bool Has(std::string_view name, const Type* type) const override {
    return std::any_of(Open().begin(), Open().end(),
                       [&](const Contents* pack) { return pack->AssetCollection::Has(NameOf(name), type); });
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
    static auto& open = *new std::vector<Contents*>;  // other statics may hold a pack to the very end
    return open;
  }

  // "Units/Orc" becomes "orc". Without a slash, npos plus one is zero and the whole name is kept.
  // An extension isn't removed, so names are asked for without one.
  static std::string NameOf(std::string_view path) {
    std::string name(path.substr(path.rfind('/') + 1));
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    return name;
  }

  std::string Read(const std::string& path) const override { return m_zip.Read(*m_files.at(path)); }

  const ZipReader m_zip;
  std::map<std::string, const ZipReader::Entry*> m_files;
};

std::shared_ptr<ContentPack> ContentPack::Open(const std::string& file) {
  try {
    // The contents need a shared_ptr as their owner, because CurrentPack calls shared_from_this on
    // them.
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
void ContentPack::Unload() {
  // Whoever still holds the result of CurrentPack keeps the contents alive until it lets go, so a
  // load under way can finish.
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
  // An empty list stands for an unknown pack as well as for one without dependencies.
  return found == packs.end() ? std::vector<std::string>() : found->second.dependencies;
}
