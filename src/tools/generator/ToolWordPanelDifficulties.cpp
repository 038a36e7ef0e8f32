// The steps that make difficulty lists: from frequencies, from graded lists, and from one another.

#include <fmt/core.h>

#include <algorithm>
#include <map>

#include "engine/core/Utf8.h"
#include "engine/system/Files.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/PlateGeneratorTool.h"
#include "tools/generator/ToolFiles.h"
#include "tools/generator/ToolWordPanel.h"

namespace {

using Entry = ToolWordDifficultyEntry;
using Difficulties = OrderedMap<std::string, float>;

/// A word keeps its first listing, so an earlier source wins over a lower level.
constexpr const char* SCOWL_SOURCES[] = {"american-words", "american-abbreviations", "english-words",
                                         "english-abbreviations"};
// Levels run 0, 5, 10 and so on up to 100. Divided by 10 they fill the difficulty scale in half
// steps: level 35 becomes 3.5.
constexpr int SCOWL_LEVEL_MAX = 100, SCOWL_LEVEL_STEP = 5;
constexpr float SCOWL_LEVELS_PER_DIFFICULTY = 10;
constexpr int SCOWL_SLICES_PER_SECOND = 10;

// The words that could be graded, and how many were turned away for each reason.
struct Grading {
  std::vector<Entry> entries;
  int outOfRange = 0, invalid = 0;
};

Grading Grade(const ToolFiles::Frequencies& frequencies, Entry::Curve curve) {
  Grading grading;
  for (const auto& [word, frequency] : frequencies.byWord) {
    // Length is tested first, so a word that fails both tests is counted once, as out of range.
    if (!ToolFiles::HasWordLength(word))
      ++grading.outOfRange;
    else if (!ToolFiles::HasOnlyLetters(word))
      ++grading.invalid;
    else
      grading.entries.emplace_back(word, frequency, curve);
  }
  return grading;
}

std::string Describe(const Grading& grading, int duplicates, Entry::Curve curve) {
  std::string text;
  // Starts at 1 because a segment needs two nodes. The line for [1-2] counts entries whose
  // nodeDifficulty is 2. Words beyond the ends of the curve keep 0 and appear in no segment,
  // though they are part of the total of loaded words.
  for (size_t i = 1; i < curve.size(); ++i)
    text +=
        fmt::format("Difficulty [{}-{}] = {}\n", curve[i - 1].difficulty, curve[i].difficulty,
                    std::ranges::count(grading.entries, int(curve[i].difficulty), &Entry::nodeDifficulty));
  return text + fmt::format(
                    "\n{} words were out of range, ignored.\n{} words were duplicates, ignored."
                    "\n{} words were invalid, ignored.\n{} words loaded.",
                    grading.outOfRange, duplicates, grading.invalid, grading.entries.size());
}

/// Says what it has done.
std::string Merge(Difficulties& combined, const Difficulties& list) {
  int added = 0, replaced = 0, ignored = 0;
  for (const auto& [word, difficulty] : list) {
    // An existing word keeps its value here, so known->second is still the old difficulty when the
    // next line compares it.
    const auto [known, isNew] = combined.try_emplace(word, difficulty);
    // Must precede the minimum below, which would hide the difference. If 4 is known, 2.5 counts
    // as replaced and a following 6 as ignored; an equal value is ignored too.
    ++(isNew ? added : difficulty < known->second ? replaced : ignored);
    known->second = std::min(known->second, difficulty);
  }
  return fmt::format(
      "Added {} word difficulties.\nReplaced {} word difficulties.\nIgnored {} word difficulties.\n", added,
      replaced, ignored);
}

}  // namespace

// --- from frequencies

void ToolWordPanel::OnGenerateGoogleWordDifficultyClicked() {
  GetTool().Perform(GenerateWordDifficulty(GOOGLE_FREQUENCY_LIST, GOOGLE_DIFFICULTY_LIST,
                                           Entry::googleFrequencyToDifficultyCurve));
}

void ToolWordPanel::OnGenerateCocaWordDifficultyClicked() {
  GetTool().Perform(GenerateWordDifficulty(COCA_FREQUENCY_LIST, COCA_DIFFICULTY_LIST,
                                           Entry::cocaFrequencyToDifficultyCurve));
}

// The names are copied into the routine, but the curve is only a view. Its nodes must outlive
// every wait, as the static curves do.
Routine ToolWordPanel::GenerateWordDifficulty(std::string inputFrequencyFile,
                                              std::string outputDifficultyFile, Entry::Curve curve) {
  GetTool().DisplayStatusText("Loading word frequency list " + inputFrequencyFile + "...\n");
  co_await NextFrame();
  const auto frequencies = ToolFiles::ReadFrequencies(inputFrequencyFile);
  co_await NextFrame();
  Grading grading = Grade(frequencies, curve);
  co_await NextFrame();
  // The description reads the entries, so it has to be made before they are moved into
  // SaveDifficulties.
  GetTool().AppendStatusText(Describe(grading, frequencies.duplicates, curve) + "\n\n");
  co_await SaveDifficulties(std::move(grading.entries), outputDifficultyFile);
}

Routine ToolWordPanel::SaveDifficulties(std::vector<Entry> entries, std::string fileName) {
  GetTool().AppendStatusText("Sorting word difficulties...");
  co_await NextFrame();

  // Easiest first. The stable sort leaves words of equal difficulty in the order in which they
  // came.
  std::ranges::stable_sort(entries, {}, &Entry::difficulty);
  GetTool().AppendStatusText("\nSaving word difficulties to " + fileName + "...");
  co_await NextFrame();

  std::string text;
  for (const Entry& entry : entries) text += entry.Serialize();
  ToolFiles::WriteList(fileName, text);
  GetTool().AppendStatusText("\nSave Complete!");
}

// --- from graded lists

void ToolWordPanel::OnGenerateScowlWordDifficultyClicked() {
  GetTool().Perform(GenerateScowlWordDifficulty());
}

Routine ToolWordPanel::GenerateScowlWordDifficulty() {
  // Reading these lists takes many small steps. The yielder decides when to give up the frame, so
  // there is no wait after each line.
  TargetFrameRateYielder yielder(SCOWL_SLICES_PER_SECOND);
  std::map<std::string, float> difficulties;
  // Sources form the outer loop, so all levels of one are read before the next. A word at level 50
  // in american-words and level 10 in english-words stays at 5. Within one source the lowest level
  // wins.
  for (const char* source : SCOWL_SOURCES) {
    for (int level = 0; level <= SCOWL_LEVEL_MAX; level += SCOWL_LEVEL_STEP) {
      const std::string fileName = fmt::format("scowl-2017.08.24/{}.{}.txt", source, level);
      // Not every source has a file for every level, so missing ones are passed over. The full
      // path is for the check and the message; ReadLines takes the name relative to the data
      // folder.
      if (const std::string path = GeneratorToolUtil::GetToolDataFilePath() + fileName; Files::Exists(path)) {
        GetTool().AppendStatusText("\nLoading " + path + "...\n");
        const size_t before = difficulties.size();
        for (const std::string& line : ToolFiles::ReadLines(fileName)) {
          // Upper case makes spellings that differ only in case share one key, and try_emplace
          // then keeps the first of them.
          if (ToolFiles::HasOnlyLetters(line))
            difficulties.try_emplace(Utf8::ToUpper(line), float(level) / SCOWL_LEVELS_PER_DIFFICULTY);
          if (yielder.Check()) co_await NextFrame();
        }
        // The growth of the map, so words known from earlier files are not counted again.
        GetTool().AppendStatusText(fmt::format("{} words loaded.\n", difficulties.size() - before));
      }
      co_await NextFrame();
    }
  }
  // Fails before the save, so an absent data folder can't replace the existing list with an empty
  // one.
  if (difficulties.empty())
    ToolFiles::Fail("There are no graded lists in " + GeneratorToolUtil::GetToolDataFilePath() + ".");
  GetTool().AppendStatusText(fmt::format("\n{} total words loaded.\n", difficulties.size()));
  co_await NextFrame();
  co_await SaveScowlDifficulties(std::move(difficulties));
}

Routine ToolWordPanel::SaveScowlDifficulties(std::map<std::string, float> difficulties) {
  GetTool().AppendStatusText(fmt::format("\nSaving word difficulties to {}...\n", SCOWL_DIFFICULTY_LIST));
  TargetFrameRateYielder yielder(SCOWL_SLICES_PER_SECOND);
  std::string text;
  // The map is sorted by its keys, so this list comes out by word, unlike those of
  // SaveDifficulties, which are sorted by difficulty.
  for (const auto& [word, difficulty] : difficulties) {
    text += fmt::format("{},{}\n", word, difficulty);
    if (yielder.Check()) co_await NextFrame();
  }
  // The text is complete before anything is written, so a run that stops during the loop leaves
  // the old list whole.
  ToolFiles::WriteList(SCOWL_DIFFICULTY_LIST, text);
  co_await NextFrame();
  GetTool().AppendStatusText("Save Complete!\n");
}

// --- from one another

void ToolWordPanel::OnConsolidateAllWordDifficultiesClicked() {
  // The SCOWL list is not among the inputs, and the result goes to a list of its own. Initialize
  // reads the SCOWL list, so this doesn't change how words are graded.
  GetTool().Perform(ConsolidateAllWordDifficulties(
      {"difficulty_9k.txt", GOOGLE_DIFFICULTY_LIST, COCA_DIFFICULTY_LIST}, MASTER_DIFFICULTY_LIST));
}

Routine ToolWordPanel::ConsolidateAllWordDifficulties(std::vector<std::string> inputDifficultyFiles,
                                                      std::string outputDifficultyFile) {
  GetTool().DisplayStatusText("Consolidating all word difficulties...\n\n");
  Difficulties combined;
  for (const std::string& fileName : inputDifficultyFiles) {
    GetTool().AppendStatusText("Loading word difficulty list " + fileName + "...\n");
    co_await NextFrame();
    const Difficulties list = ToolFiles::LoadWordDifficultyIntoDictionary(fileName);
    GetTool().AppendStatusText(fmt::format("{} word difficulties loaded.\n", list.size()));
    co_await NextFrame();

    // Compares addresses, not names, so a file that is listed twice counts as first only once.
    const bool isFirst = &fileName == &inputDifficultyFiles.front();
    // Runs for the first list as well: its text is not shown then, but the merge fills the
    // combined list.
    const std::string changes = Merge(combined, list);
    GetTool().AppendStatusText(
        (isFirst ? fmt::format("Added {} word difficulty pairs.\n", list.size()) : changes) + "\n");
  }

  std::vector<Entry> entries;
  // Without a curve the difficulty is taken as it is and nodeDifficulty stays 0, which neither the
  // sort nor Serialize uses.
  for (const auto& [word, difficulty] : combined) entries.emplace_back(word, difficulty);
  co_await SaveDifficulties(std::move(entries), outputDifficultyFile);
}
