#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Type.h"

/// What is loaded from files: texts, templates, sprites, sounds, fonts, animations. Assets are shared and
/// never change once loaded; whoever shows one keeps it alive, also after its pack was unloaded.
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

  /// For templates that name one. None, with an error in the log, when there is none.
  static std::shared_ptr<TextAsset> Load(std::string_view name);

  BOOST_DESCRIBE_CLASS(TextAsset, (Asset), (), (), ())
};

/// Where the bytes of an asset come from: a folder of built-in resources, or a pack.
struct AssetFile {
  std::string path;  ///< for messages, and for the kind, which goes by folder and extension
  std::string name;
  std::function<std::string()> read;  ///< throws when the bytes can't be had
  std::string diskPath;               ///< where it can be read again at any time; empty for a pack's
};

namespace Assets {

/// Makes an asset of a file; none, with one line in the log, when it is malformed.
std::shared_ptr<Asset> Make(const AssetFile& file);
/// The class of the asset that a file makes; null when it is no asset.
const Type* KindOf(std::string_view path);

/// Each kind adds how it is made, in its own source file: by extension (".png"), or by the folder in which
/// its JSON documents stand ("templates/"). Other JSON documents, tables and .txt files are texts; files of
/// no kind are no assets. A maker throws when the file is malformed, with the place in it and the reason.
///
///   std::shared_ptr<Sprite> Make(const AssetFile& file);
///   const Assets::Registration g_registration(".png", Make);
using Maker = std::function<std::shared_ptr<Asset>(const AssetFile& file)>;
struct Registration {
  template <class T>
  Registration(std::string_view place, std::shared_ptr<T> (*make)(const AssetFile&))
      : Registration(place, make, &TypeOf<T>) {
    static_assert(!std::same_as<T, Asset>, "the maker's result tells the class of what it makes");
  }

 private:
  Registration(std::string_view place, Maker make, const Type& (*type)());
};

/// The built-in resources: everything below the program's "resources" folder, found by its path without
/// extension, like "data/config/TimeConfig". What stands below art/ and data/templates/, audio/, fonts/,
/// texts/ and animations/ also answers to its path from there on, and to its bare name, whatever folder sorts
/// it. Case counts. Paths with ".." find nothing. A type finds only assets of that class.
///
/// No two resources answer to the same name. Only an animation may be called like the template that it moves:
/// its type finds it.
///
/// A folder that is called like a table ("Sprites.csv") is one: each feature keeps its rows in a file there.
/// The files may all begin with the same heading.
///
/// What the assets of a pack refer to is looked for in that pack first (see ContentPack).
///
/// Texts are kept as long as somebody holds them, all other assets for good.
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
bool Has(std::string_view path, const Type* type = nullptr);  ///< without reading it: it may be malformed

/// While one lives, Require names its place as the one that asked for what is missing.
class Asker {
 public:
  explicit Asker(std::string place);
  Asker(const Asker&) = delete;
  ~Asker();

 private:
  std::string m_outer;
};

/// Further folders of resources, laid out like the program's own: tests and tools have theirs. The last one
/// added is searched first.
void AddFolder(const std::string& diskPath);
void RemoveFolder(const std::string& diskPath);
std::string ResourceFolder();  ///< beside the program

}  // namespace Assets
