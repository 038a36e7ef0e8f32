// Reads the sources, to keep their folders in the order that src/README.md gives.

#include <filesystem>
#include <map>
#include <regex>
#include <sstream>

#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "engine/system/Files.h"
#include "stage/Expect.h"

namespace {

namespace fs = std::filesystem;

using testing::AnyOf, testing::StartsWith;

fs::path SourceFolder() {
  return fs::canonical(Assets::ResourceFolder() + "/data").parent_path() / "src";
}

/// The game's own headers that each file includes; all by their paths below src/.
using Includes = std::map<std::string, std::vector<std::string>>;

Includes ReadIncludes() {
  constexpr std::string_view DIRECTIVE = "#include \"";
  const fs::path sources = SourceFolder();
  Includes includes;
  for (const auto& file : fs::recursive_directory_iterator(sources)) {
    if (file.path().extension() != ".h" && file.path().extension() != ".cpp") continue;
    auto& headers = includes[file.path().lexically_relative(sources)];
    std::istringstream text(*Files::Read(file.path()));
    for (std::string line; std::getline(text, line);)
      if (line.starts_with(DIRECTIVE))
        headers.push_back(line.substr(DIRECTIVE.size(), line.rfind('"') - DIRECTIVE.size()));
  }
  return includes;
}

/// The class that a file belongs to: PlateTilePanelSwipe.cpp is a part of PlateTilePanel.
std::string ClassOf(const fs::path& file, const Includes& includes) {
  std::string name = file.stem();
  while (!name.empty() && !includes.contains(file.parent_path() / (name + ".h"))) name.pop_back();
  return name.empty() ? file.stem().string() : name;
}

/// Every component but the managers; and, by their names, class templates and files of functions that
/// present.
bool IsView(const fs::path& file, const Includes& includes) {
  static const std::regex VIEW_NAME(
      "(?!I[A-Z]).*Screen|Base.*Cell|.*(Dialog|Panel|Page|Buttons|Views|Flights|Display)");
  const std::string name = ClassOf(file, includes);
  if (std::regex_match(name, VIEW_NAME) || std::regex_match(file.stem().string(), VIEW_NAME)) return true;
  const Type* type = Type::Find(name);
  return type && type->Is(TypeOf<Component>()) && !type->instance && name != "Component";
}

/// The first view that a file includes, itself or through other headers; empty when there is none.
std::string FindIncludedView(const std::string& file, const Includes& includes,
                             std::map<std::string, std::string>& known) {
  if (const auto [entry, isNew] = known.try_emplace(file); !isNew) return entry->second;
  for (const std::string& header : includes.at(file)) {
    const std::string view = IsView(header, includes) ? header : FindIncludedView(header, includes, known);
    if (!view.empty()) return known[file] = view;
  }
  return "";
}

TEST(Layers, TheEngineAndThePlatformKnowNothingOfTheGame) {
  for (const auto& [file, headers] : ReadIncludes()) {
    if (file.starts_with("engine/")) EXPECT_THAT(headers, testing::Each(StartsWith("engine/"))) << file;
    if (file.starts_with("platform/"))
      EXPECT_THAT(headers, testing::Each(AnyOf(StartsWith("engine/"), StartsWith("platform/")))) << file;
  }
}

/// The folders in the table below a heading of src/README.md.
std::vector<std::string> ReadOrder(std::string_view heading) {
  static const std::regex ROW("\\| `(\\w+)/` \\|.*");
  std::istringstream text(*Files::Read(SourceFolder() / "README.md"));
  std::vector<std::string> folders;
  std::string line;
  while (std::getline(text, line) && line != heading) {
  }
  while (std::getline(text, line) && !line.starts_with('#'))
    if (std::smatch row; std::regex_match(line, row, ROW)) folders.push_back(row[1]);
  return folders;
}

/// The includes, as "header > included", by which a header in one of these folders needs a later one.
std::vector<std::string> FindHeadersOutOfOrder(const std::vector<std::string>& order,
                                               const std::string& parent) {
  const auto rank = [&](const std::string& file) {
    const size_t start = parent.size();
    return std::ranges::find(order, file.substr(start, file.find('/', start) - start)) - order.begin();
  };
  std::vector<std::string> found;
  for (const auto& [file, headers] : ReadIncludes())
    for (const std::string& header : headers)
      if (file.ends_with(".h") && file.starts_with(parent) && rank(header) > rank(file))
        found.push_back(file + " > " + header);
  return found;
}

TEST(Layers, AHeaderIncludesNoLaterFolder) {
  const std::vector<std::string> order = ReadOrder("# The sources");
  ASSERT_THAT(order, testing::SizeIs(testing::Gt(10)));
  EXPECT_THAT(FindHeadersOutOfOrder(order, ""), testing::IsEmpty());
}

TEST(Layers, TheEnginesModulesAreBuiltOnEachOther) {
  const std::vector<std::string> order = ReadOrder("## The engine");
  ASSERT_THAT(order, testing::Contains("core"));
  EXPECT_THAT(FindHeadersOutOfOrder(order, "engine/"), testing::IsEmpty());
  for (const auto& [file, headers] : ReadIncludes())
    if (file.starts_with("engine/core/"))
      EXPECT_THAT(headers, testing::Each(StartsWith("engine/core/"))) << file;
}

TEST(Layers, RulesOfPlayIncludeNoView) {
  const std::regex folderOfRules("(plate|crossword|economy|modes|rewards|shop)/.*");
  const Includes includes = ReadIncludes();
  std::map<std::string, std::string> known;
  for (const auto& [file, headers] : includes)
    if (std::regex_match(file, folderOfRules) && !IsView(file, includes))
      EXPECT_EQ(FindIncludedView(file, includes, known), "") << file;
}

}  // namespace
