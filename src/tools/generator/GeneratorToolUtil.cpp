/*
 * Helpers shared by the generators: letter signatures that tell whether a word fits a set of
 * letters, paths built from the parameters, and text for reports.
 */
#include "tools/generator/GeneratorToolUtil.h"

#include <fmt/format.h>

#include <array>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/system/App.h"
#include "foundation/text/StringUtil.h"
#include "plate/plate/CatalogueFiles.h"

namespace GeneratorToolUtil {

// --- signatures

std::string HashWord(std::string_view word) {
  // One count per letter, joined in alphabetical order: CAB and ABC both start with 111, followed
  // by 23 zeros. Other characters, lower case included, are logged and left out. A count must stay
  // below 16 to fit one digit, as the comparison goes by position.
  std::array<int, ALPHABET.size()> counts{};
  for (const char letter : word) {
    if (const size_t index = ALPHABET.find(letter); index != ALPHABET.npos)
      ++counts[index];
    else
      Log::Info(fmt::format("-1 index for {} -1", letter));
  }
  return fmt::format("{:X}", fmt::join(counts, ""));
}

bool CompareLetterHashToWordHash(std::string_view letterHash, std::string_view wordHash) {
  // Each letter must be there at least as often as the word needs it: AAB (21...) covers AB
  // (11...), but not BB (02...), since 1 is less than 2.
  for (size_t i = 0; i < letterHash.size() && i < wordHash.size(); ++i)
    if (HexToInt(letterHash[i]) < HexToInt(wordHash[i])) return false;
  return true;
}

int HexToInt(char hexChar) {
  // Takes 0 to 9 and upper-case A to F, which is what HashWord prints; B gives 11.
  return hexChar < 'A' ? hexChar - '0' : hexChar - 'A' + 10;
}

// --- folders and files

static std::string GetFolder(const std::string& parameter, const std::string& inRepository) {
  // An absolute parameter replaces the current directory, a relative one is added to it. The empty
  // last part gives the closing slash that callers rely on when they append names.
  return (std::filesystem::current_path() / App::GetParameter(parameter, inRepository) / "").string();
}

std::string GetToolDataFilePath() {
  return GetFolder("tool-data", "words/tool-data");
}

std::string GetConfigFilePath() {
  return GetFolder("config", "data/config");
}

std::string GetWordsConfigFilePath() {
  return GetConfigFilePath() + "words/";
}

std::string GetPlatesConfigFilePath() {
  return GetConfigFilePath() + "plates/";
}

std::string GetWordsConfigFilename(int counter, bool includeExtension) {
  return WordFile::GetName(counter) + (includeExtension ? ".json" : "");
}

std::string GetPlatesConfigFilename(int plateSize, int counter, bool includeExtension) {
  return PlateFile::GetName(plateSize, counter) + (includeExtension ? ".json" : "");
}

// --- reports

std::map<int, ToolWordEntries> GetDifficultyDictionary(const ToolWordEntries& entries) {
  std::map<int, ToolWordEntries> groups;
  // The cast cuts off the fraction, so 2.7 is listed under 2.
  for (const auto& entry : entries) groups[int(entry->difficulty())].push_back(entry);
  return groups;
}

std::string CalculatePercent(size_t num, size_t den, std::string_view color) {
  // An empty total counts as 0 percent instead of dividing by zero.
  const double percent = den == 0 ? 0 : 100.0 * double(num) / double(den);
  return fmt::format("<color={}>({})</color>", color, Quorvane::StringUtil::FormatPercent(percent));
}

std::string GetDictionaryAsString(const std::map<int, int>& map, bool keysAsString) {
  std::vector<std::string> pairs;
  for (const auto& [key, value] : map)
    pairs.push_back(fmt::format("{0}{1}{0}: {2}", keysAsString ? "\"" : "", key, value));
  return fmt::format("{{{}}}", fmt::join(pairs, ", "));
}

}  // namespace GeneratorToolUtil
