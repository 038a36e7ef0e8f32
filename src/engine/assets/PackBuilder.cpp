/*
 * Zips the sub-folders of a folder into packs and describes them in a manifest. Build writes each
 * pack as it goes and collects its hash and direct dependencies; once all are known, it checks
 * these, extends them to the indirect ones and writes the manifest last. Failures are thrown to
 * the one catch in Build, and packs written before that stay.
 */
#include "engine/assets/PackBuilder.h"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "engine/assets/ContentPack.h"
#include "engine/assets/Zip.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace PackBuilder {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view DEPENDENCIES = "dependencies.txt";

/// The names stand in addresses as they are.
bool IsPackName(const std::string& name) {
  // A dot isn't allowed, so no pack can take the file name of the manifest, and a hidden
  // sub-folder stops the build.
  return std::all_of(name.begin(), name.end(),
                     [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

/// Also when the path ends with a slash or a dot.
std::string FolderName(const fs::path& folder) {
  // The empty part adds a slash: "/w/packs/." becomes "/w/packs/./", then "/w/packs/", whose
  // parent path ends in "packs".
  return (fs::absolute(folder) / "").lexically_normal().parent_path().filename();
}

// Directory iterators promise no order, and another order of the files would give the same pack
// other bytes and another hash.
std::vector<fs::path> Sorted(auto iterator) {
  std::vector<fs::path> paths;
  for (const auto& entry : iterator) paths.push_back(entry.path());
  std::sort(paths.begin(), paths.end());
  return paths;
}

std::string PackFolder(const fs::path& folder) {
  std::vector<std::pair<std::string, std::string>> files;
  // Only the list at the top of the folder is left out; one further down is packed. Paths start
  // with the folder's own name, like "orcs/art/Orc.png".
  for (const fs::path& file : Sorted(fs::recursive_directory_iterator(folder)))
    if (fs::is_regular_file(file) && file != folder / DEPENDENCIES)
      files.emplace_back(file.lexically_relative(folder.parent_path()), Files::Read(file).value());
  for (const auto& [path, content] : files)
    if (!FitsIntoZip(path, content.size()))
      throw std::runtime_error("a pack cannot hold " + path + "; it is too large or oddly named");
  return WriteZip(files);
}

std::vector<std::string> LinesOf(const fs::path& file) {
  std::vector<std::string> lines;
  // A missing file counts as no dependencies.
  std::istringstream text(Files::Read(file).value_or(""));
  for (std::string line; std::getline(text, line);)
    if (!line.empty()) lines.push_back(line);
  return lines;
}

// Has to run before CompleteDependencies, where at() would throw without telling which pack lacks
// what.
void CheckDependencies(const PackManifest& manifest) {
  for (const auto& [name, version] : manifest.packs)
    for (const std::string& needed : version.dependencies)
      if (!manifest.packs.contains(needed))
        throw std::runtime_error(name + " depends on " + needed + ", which is missing");
}

/// Adds what the dependencies depend on themselves.
void CompleteDependencies(PackManifest& manifest) {
  for (auto& [name, version] : manifest.packs) {
    auto& all = version.dependencies;
    // If a needs b, b needs c and c needs a, the list of a starts as [b], gains c at i = 0, and at
    // i = 1 leaves out a itself. Skipping known names is what ends the loop on such circles.
    for (size_t i = 0; i < all.size(); ++i)  // the list grows on the way
      for (const std::string& further : manifest.packs.at(all[i]).dependencies)
        if (further != name && std::find(all.begin(), all.end(), further) == all.end())
          all.push_back(further);
  }
}

void Write(const fs::path& file, const std::string& content) {
  if (!Files::Replace(file, content)) throw std::runtime_error("cannot write " + file.native());
}

}  // namespace

bool Build(const std::string& folder, const std::string& output) {
  try {
    // The output folder may lie among the sub-folders; it has to exist before the loop compares
    // them with it.
    fs::create_directories(output);
    PackManifest manifest;
    for (const fs::path& subfolder : Sorted(fs::directory_iterator(folder))) {
      if (!fs::is_directory(subfolder) || fs::equivalent(subfolder, output)) continue;
      const std::string name = subfolder.filename();
      if (!IsPackName(name)) throw std::runtime_error("a pack cannot be called \"" + name + '"');
      const std::string pack = PackFolder(subfolder);
      Write(fs::path(output) / name, pack);
      manifest.packs[name] = {ContentHash::Of(pack), LinesOf(subfolder / DEPENDENCIES)};
    }
    CheckDependencies(manifest);
    CompleteDependencies(manifest);
    const std::string name = FolderName(output) + std::string(MANIFEST_EXTENSION);
    Write(fs::path(output) / name, WriteZip({{"manifest.json", WriteJson(manifest, true)}}));
    return true;
  } catch (const std::exception& error) {
    Log::Error("Cannot pack " + folder + ": " + error.what());
    return false;
  }
}

}  // namespace PackBuilder
