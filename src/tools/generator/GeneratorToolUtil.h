#pragma once

#include <fmt/core.h>

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/generator/ToolWordEntry.h"

/// What the generators have in common.
namespace GeneratorToolUtil {

inline constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

// --- signatures: how often each letter from A to Z occurs, as a hexadecimal digit. Anagrams share one.
std::string HashWord(std::string_view word);
/// Whether the word can be spelled from the letters.
bool CompareLetterHashToWordHash(std::string_view letterHash, std::string_view wordHash);
int HexToInt(char hexChar);

// --- folders, each with its closing slash: those of the repository, unless the command line names others
std::string GetToolDataFilePath();  ///< the generators' inputs and by-products: --set tool-data=FOLDER
std::string GetConfigFilePath();    ///< what the game loads: --set config=FOLDER
std::string GetWordsConfigFilePath();
std::string GetPlatesConfigFilePath();

// --- the numbered files, by the names by which the game finds them
std::string GetWordsConfigFilename(int counter, bool includeExtension);
std::string GetPlatesConfigFilename(int plateSize, int counter, bool includeExtension);

// --- reports
/// By the whole part of their difficulties.
std::map<int, ToolWordEntries> GetDifficultyDictionary(const ToolWordEntries& entries);
/// "<color=green>(12.5%)</color>"
std::string CalculatePercent(size_t num, size_t den, std::string_view color);
/// "{2: 96, 3: 972}"
std::string GetDictionaryAsString(const std::map<int, int>& map, bool keysAsString);
/// "[2, 3]"
template <class T>
std::string GetListAsFormattedString(const std::vector<T>& list, bool elementsAsStrings) {
  const std::string_view quote = elementsAsStrings ? "\"" : "";
  std::string text;
  for (const T& element : list)
    text += fmt::format("{}{}{}{}", text.empty() ? "" : ", ", quote, element, quote);
  return '[' + text + ']';
}

}  // namespace GeneratorToolUtil
