#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/ContentHash.h"
#include "engine/core/OrderedMap.h"

/// A ZIP file of assets, each found by its lower-case file name without folders and extension. What its
/// assets refer to is looked for in the same pack, then in the other open packs, then among the built-in
/// resources.
class ContentPack {
 public:
  /// None, with one line in the log, when the file is no sound pack.
  static std::shared_ptr<ContentPack> Open(const std::string& file);
  ~ContentPack();

  std::vector<std::string> AssetPaths() const;
  std::shared_ptr<Asset> Load(std::string_view name, const Type* type = nullptr);
  template <class T>
  std::shared_ptr<T> Load(std::string_view name) {
    return std::dynamic_pointer_cast<T>(Load(name, &TypeOf<T>()));
  }
  void Unload();  ///< with all its assets; what is shown keeps its own

 private:
  class Contents;
  explicit ContentPack(std::shared_ptr<Contents> contents);
  std::shared_ptr<Contents> m_contents;  ///< none once it is unloaded
};

/// Which packs belong together, with the hash of each and all that it depends on, indirect ones too. It
/// travels as a pack with one document, "manifest".
class PackManifest {
 public:
  static std::shared_ptr<PackManifest> From(ContentPack& pack);  ///< none when it is missing or malformed
  std::vector<std::string> PackNames() const;
  ContentHash HashOf(const std::string& pack) const;  ///< invalid for an unknown one
  std::vector<std::string> DependenciesOf(const std::string& pack) const;

  struct PackVersion {
    ContentHash hash;
    std::vector<std::string> dependencies;
    BOOST_DESCRIBE_CLASS(PackVersion, (), (hash, dependencies), (), ())
  };
  OrderedMap<std::string, PackVersion> packs;

  BOOST_DESCRIBE_CLASS(PackManifest, (), (packs), (), ())
};
