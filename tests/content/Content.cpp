/*
 * Helpers that give tests their content: tables from text, the bytes of built-in pictures, and
 * content packs that are zipped, stored and registered on the spot.
 */
#include "content/Content.h"

#include "content/packs/ContentPackManager.h"
#include "engine/assets/Zip.h"
#include "engine/system/Files.h"

TextAsset Table(std::string text) {
  TextAsset table;
  table.text = std::move(text);
  return table;
}

std::string Picture(const std::string& pathBelowArt) {
  return Files::Read(Assets::ResourceFolder() + "/art/" + pathBelowArt + ".png").value();
}

void LoadPack(const std::string& name, const PackFiles& files) {
  const std::string bytes = WriteZip(files);
  const ContentHash hash = ContentHash::Of(bytes);
  // The file is named after the hash of its bytes, so packs with different contents don't
  // overwrite each other.
  const std::string file = Files::DataFolder() + '/' + hash.ToString();
  Files::Replace(file, bytes);

  auto& packs = ContentPackManager::instance();
  packs.contentPacksEnabled = true;
  // A pack of the same name is replaced, so a test can load a newer one over it.
  std::erase_if(packs.loadedContentPackEntries, [&](const auto& entry) { return entry.name == name; });
  packs.loadedContentPackEntries.push_back({name, file, hash, ContentPack::Open(file)});
}
