#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Type.h"

/// What is loaded from files: texts, templates, sprites, sounds, fonts, animations. Assets are shared and never
/// change once loaded; whoever shows one keeps it alive, also after its pack was unloaded.
class Asset {
 public:
  virtual ~Asset() = default;
  std::string name;  ///< the file's name without folders and extension

  BOOST_DESCRIBE_CLASS(Asset, (), (), (), ())
};

/// A JSON document, a table, any text.
class TextAsset : public Asset {
 public:
  std::string text;

  BOOST_DESCRIBE_CLASS(TextAsset, (Asset), (), (), ())
};

/// Where the bytes of an asset come from: a folder of built-in resources, or a pack.
struct AssetFile {
  std::string path;       ///< for messages, and for the extension, which tells the kind
  std::string name;
  std::function<std::string()> read;
  std::string diskPath;   ///< when it is a file of its own, for what is streamed; else empty
};

namespace Assets {

/// Makes an asset of a file; none, with one line in the log, when it is malformed. The kind goes by the extension,
/// or by what the file itself says: a JSON document with "components" or "children" is a template, and so on.
std::shared_ptr<Asset> Make(const AssetFile& file);

/// Each kind adds how it is made, in its own source file: by extension, or by the folder it stands in.
using Maker = std::shared_ptr<Asset> (*)(const AssetFile& file);
struct Registration {
  Registration(std::string_view extension, Maker maker);
};

/// The built-in resources: everything below the program's "resources" folder, found by its path without extension.
/// Texts and configuration stand below "data/"; templates, sprites, animations, sounds and fonts also answer to
/// their bare name, whatever folder sorts them. Case counts. Paths with ".." find nothing.
/// A type finds only assets of that class.
std::shared_ptr<Asset> Load(std::string_view path, const Type* type = nullptr);
template <class T>
std::shared_ptr<T> Load(std::string_view path) {
  return std::dynamic_pointer_cast<T>(Load(path, &TypeOf<T>()));
}
/// The same, with an error in the log when there is none.
std::shared_ptr<Asset> Require(std::string_view path, const Type& type);
template <class T>
std::shared_ptr<T> Require(std::string_view path) {
  return std::dynamic_pointer_cast<T>(Require(path, TypeOf<T>()));
}
bool Has(std::string_view path);

/// Further folders of resources: tests and tools have their own. The last one added is searched first.
void AddFolder(const std::string& diskPath);
void RemoveFolder(const std::string& diskPath);
std::string ResourceFolder();  ///< beside the program

}  // namespace Assets
