#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"

/// The lists that the generators read from the tool data folder, and the files that they write. Whatever
/// can't be read or written fails with a message that names the file and, where there is one, the line.
namespace ToolFiles {

/// Throws a std::runtime_error. Who waits for the routine that it ends never gets that, but hears the reason.
[[noreturn]] void Fail(const std::string& reason);
extern Event<const std::string&> failedEvent;

// --- reading: an empty line ends a list
std::vector<std::string> ReadLines(const std::string& fileName);
/// Trimmed and in upper case, without those that hold anything but letters. A line of blanks ends it too.
std::vector<std::string> ReadWords(const std::string& fileName);
/// Lines of a word and a number, parted by commas or blanks; all others are skipped. The first listing holds.
OrderedMap<std::string, float> LoadWordDifficultyIntoDictionary(const std::string& fileName);

struct Frequencies {
  OrderedMap<std::string, double> byWord;  ///< as it is written; the counts of a repeated one are added up
  int duplicates = 0;
};
Frequencies ReadFrequencies(const std::string& fileName);

bool HasOnlyLetters(std::string_view text);
bool HasWordLength(std::string_view text);

// --- writing
void Write(const std::string& path, const std::string& text);  ///< whole, and its folder if need be
void WriteList(const std::string& fileName, const std::string& text);

/// Numbered files in a folder, which replace those of an earlier run.
class Series {
 public:
  static constexpr size_t SIZE_LIMIT_PER_FILE = 80000;  ///< characters, after which a file is closed

  Series(std::string folder, std::function<std::string(int number)> getFileName);
  void WriteNext(const std::string& text);
  /// Takes away what an earlier, longer run has left: the game would read on into it.
  void Finish() const;

 private:
  std::string m_folder;
  std::function<std::string(int)> m_getFileName;
  int m_count = 0;
};

}  // namespace ToolFiles
