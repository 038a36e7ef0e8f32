/*
 * Reads the generators' word lists and writes their results. Parsers build on ReadLines, which
 * stops at the first empty line, and writers end in Write. Whatever goes wrong passes through
 * Fail, so listeners of failedEvent hear the reason before the exception unwinds the routine.
 */
#include "tools/generator/ToolFiles.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/core/Utf8.h"
#include "engine/system/Files.h"
#include "foundation/text/StringUtil.h"
#include "plate/plate/AlphaWordManager.h"
#include "tools/generator/GeneratorToolUtil.h"

namespace ToolFiles {

Event<const std::string&> failedEvent;

void Fail(const std::string& reason) {
  // The event must come first, since nothing after the throw runs.
  failedEvent(reason);
  throw std::runtime_error(reason);
}

namespace {

std::vector<std::string> SplitIntoPieces(std::string line) {
  // With commas made blanks, "cat,12" and "cat, 12" both give two pieces, and doubled separators
  // give no empty ones.
  std::ranges::replace(line, ',', ' ');
  std::istringstream stream(line);
  return {std::istream_iterator<std::string>(stream), {}};
}

template <class Number>
Number ParseNumber(const std::string& text, const std::string& fileName, size_t lineIndex) {
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Parsing stops at the first character that doesn't fit, so "12x" yields 12 and is refused only
  // by the check of the end. The last test refuses "inf" and "nan", which from_chars accepts for
  // floats.
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(double(number)))
    Fail(fmt::format("{}, line {}: \"{}\" is no number.", fileName, lineIndex + 1, text));
  return number;
}

}  // namespace

// --- reading

std::vector<std::string> ReadLines(const std::string& fileName) {
  const std::string path = GeneratorToolUtil::GetToolDataFilePath() + fileName;
  const auto text = Files::Read(path);
  if (!text) Fail("Cannot read " + path + ".");

  std::vector<std::string> lines;
  std::istringstream stream(*text);
  for (std::string line; std::getline(stream, line);) {
    // Must come before the test for emptiness, or a blank line with a Windows line end would not
    // end the list.
    if (line.ends_with('\r')) line.pop_back();
    if (line.empty()) break;
    lines.push_back(line);
  }
  return lines;
}

std::vector<std::string> ReadWords(const std::string& fileName) {
  std::vector<std::string> words;
  for (const std::string& line : ReadLines(fileName)) {
    const std::string_view word = Quorvane::StringUtil::Trim(line);
    if (word.empty()) break;
    // A word such as "don't" is skipped without ending the list.
    if (HasOnlyLetters(word)) words.push_back(Utf8::ToUpper(word));
  }
  return words;
}

OrderedMap<std::string, float> LoadWordDifficultyIntoDictionary(const std::string& fileName) {
  OrderedMap<std::string, float> difficulties;
  const auto lines = ReadLines(fileName);
  // The number is parsed before try_emplace looks up the word, so a malformed one fails even on a
  // repeated word.
  for (size_t i = 0; i < lines.size(); ++i)
    if (const auto pieces = SplitIntoPieces(lines[i]); pieces.size() == 2)
      difficulties.try_emplace(pieces[0], ParseNumber<float>(pieces[1], fileName, i));
  return difficulties;
}

Frequencies ReadFrequencies(const std::string& fileName) {
  Frequencies frequencies;
  const auto lines = ReadLines(fileName);
  for (size_t i = 0; i < lines.size(); ++i) {
    const auto pieces = SplitIntoPieces(lines[i]);
    if (pieces.size() < 2) Fail(fmt::format("{}, line {}: expected a word and its count.", fileName, i + 1));
    if (frequencies.byWord.contains(pieces[0])) ++frequencies.duplicates;
    // A word listed with 2 and then 3 ends at 5, with one duplicate noted. Counts are read as
    // unsigned integers, so a minus sign or a fraction fails; pieces after the second are ignored.
    frequencies.byWord[pieces[0]] += double(ParseNumber<uint64_t>(pieces[1], fileName, i));
  }
  return frequencies;
}

bool HasOnlyLetters(std::string_view text) {
  // Plain ASCII ranges, so the bytes of accented letters in UTF-8 don't pass.
  return std::ranges::all_of(text, [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); });
}

bool HasWordLength(std::string_view text) {
  return text.size() >= AlphaWordManager::WORD_LENGTH_MIN && text.size() <= AlphaWordManager::WORD_LENGTH_MAX;
}

// --- writing

void Write(const std::string& path, const std::string& text) {
  std::error_code ignored;  // the write says it
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
  if (!Files::Replace(path, text)) Fail("Cannot write " + path + ".");
}

void WriteList(const std::string& fileName, const std::string& text) {
  Write(GeneratorToolUtil::GetToolDataFilePath() + fileName, text);
}

Series::Series(std::string folder, std::function<std::string(int)> getFileName)
    : m_folder(std::move(folder)), m_getFileName(std::move(getFileName)) {}

void Series::WriteNext(const std::string& text) {
  // The count goes up first, so the first file gets number 1 and m_count is that of the last one
  // tried.
  const std::string fileName = m_getFileName(++m_count);
  Write(m_folder + fileName, text);
  Log::Info("Wrote to " + fileName);
}

void Series::Finish() const {
  // After three files this removes number 4, then 5, and so on until one doesn't exist. It belongs
  // after the last WriteNext, as it starts from the count reached.
  int stale = m_count + 1;
  while (std::filesystem::remove(m_folder + m_getFileName(stale))) ++stale;
}

}  // namespace ToolFiles
