/*
 * Turns the loaded words of one length into plates, drops those whose letters are already used or
 * whose words fall short, and writes the rest as numbered files. GeneratePlates drives a run: it
 * picks candidates, builds a plate for each against the full word list, then compares the result
 * with the saved files before replacing them. The buttons hand these routines to the tool, while
 * typed letters go straight to CreatePlateEntry and are only reported on. Plates are built from
 * the word panel's lists, so those must be loaded first.
 */
#include "tools/generator/ToolPlatePanel.h"

#include <fmt/core.h>

#include <sstream>

#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "engine/system/Files.h"
#include "engine/widgets/TextInput.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/CatalogueFiles.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/PlateGeneratorTool.h"
#include "tools/generator/ToolFiles.h"
#include "tools/generator/ToolWordPanel.h"

REGISTER_TYPE(ToolPlatePanel)

static bool IsPlateSize(int size) {
  // Both ends are included. GenerateAllPlates also uses this as its loop condition, so the range
  // is walked exactly once.
  return size >= AlphaPlateManager::PLATE_SIZE_MIN && size <= AlphaPlateManager::PLATE_SIZE_MAX;
}

/// Those of a line that ToolPlateEntry::Serialize has written; none for any other line.
static std::string ReadLetters(const std::string& line) {
  const std::string start = R"({"l":")";
  if (!line.starts_with(start)) return "";
  // In {"l":"PEARS"... the start is 6 characters long and the closing quote is at 11, so 5
  // characters are taken.
  return line.substr(start.size(), line.find('"', start.size()) - start.size());
}

PlateGeneratorTool& ToolPlatePanel::GetTool() const {
  return *Ref(GetComponentInAncestors<PlateGeneratorTool>());
}

Routine ToolPlatePanel::Initialize() {
  inputLetters->SetText("");
  inputPlateSize->SetText("5");
  co_await NextFrame();
}

// --- generating

std::optional<ToolPlateEntry> ToolPlatePanel::CreatePlateEntry(
    const ToolWordEntry& wordEntry, const std::unordered_set<std::string>& usedHashes) const {
  // Checked before the scan below, which goes through the whole word list and is the costly part
  // of a run.
  if (usedHashes.contains(wordEntry.wordHashed)) return {};

  ToolWordEntries words;
  // Words of all lengths are tried, not just those of the plate's size, because the shorter ones
  // decide whether the plate is valid.
  for (const auto& word : GetTool().wordPanel->GetAllWords())
    if (word->CanBeSpelledFrom(wordEntry)) words.push_back(word);
  ToolPlateEntry plate(wordEntry);
  plate.SetWords(std::move(words));
  return plate;
}

/// A larger plate is only made of a graded word, so that its longest word is one that players know.
ToolWordEntries ToolPlatePanel::GetCandidates(int plateSize) const {
  // This is a copy, so erasing from it leaves the word panel's own list as it was.
  ToolWordEntries candidates = GetTool().wordPanel->GetWordListBySize(plateSize);
  if (plateSize >= ToolPlateEntry::SMALLEST_DEMANDING_SIZE)
    std::erase_if(candidates, [](const auto& word) { return word->isDifficultyEstimated(); });
  return candidates;
}

Routine ToolPlatePanel::GeneratePlates(int plateSize) {
  GetTool().wordPanel->RequireWords();
  const std::string title = fmt::format("Generating {}-letter plates...", plateSize);
  GetTool().DisplayStatusText(title);
  const ToolWordEntries candidates = GetCandidates(plateSize);
  co_await NextFrame();

  std::vector<ToolPlateEntry> accepted;
  std::unordered_set<std::string> usedHashes;
  // Counts invalid plates only. A candidate whose letters already have a plate is passed over
  // without being counted.
  int rejected = 0;
  // Captures by reference, so each call shows the counts as they stand at that moment.
  const auto showStatus = [&](std::string_view ending) {
    GetTool().DisplayStatusText(
        fmt::format("{}\nProcessing {} words...\nGenerated {} plates.\nRejected {} plates.{}", title,
                    candidates.size(), accepted.size(), rejected, ending));
  };

  showStatus("");
  for (const auto& candidate : candidates) {
    auto plate = CreatePlateEntry(*candidate, usedHashes);
    if (plate && !plate->isValid()) ++rejected;
    if (!plate || !plate->isValid()) continue;

    // Only accepted plates claim their letters. A later word with the same letters as a rejected
    // one is therefore built and counted again.
    usedHashes.insert(plate->lettersHashed);
    accepted.push_back(std::move(*plate));
    // Follows the push, so the size is at least 1 here: the status is refreshed and a frame
    // awaited at 25, 50, 75 and so on.
    if (accepted.size() % GENERATION_BATCH_SIZE != 0) continue;
    showStatus("");
    co_await NextFrame();
  }

  showStatus("\n\nSAVING FILES...");
  co_await NextFrame();
  // Must come before SavePlates, because it finds the old plates by reading the very files that
  // SavePlates writes.
  RetirePlates(plateSize, accepted);
  SavePlates(plateSize, accepted, rejected, /*useEntryLimit=*/true);
  showStatus("\n\nGENERATION COMPLETE!");
}

Routine ToolPlatePanel::GenerateAllPlates() {
  // A false result from one size ends the loop, so the files of the larger sizes stay untouched.
  for (int plateSize = AlphaPlateManager::PLATE_SIZE_MIN; IsPlateSize(plateSize); ++plateSize)
    if (!co_await GeneratePlates(plateSize)) co_return;
}

/// A level in progress may be on a plate that is no longer made: its line moves to the retired ones.
void ToolPlatePanel::RetirePlates(int plateSize, const std::vector<ToolPlateEntry>& generatedPlates) {
  // Plates are matched by their letters as written, not by hash: the same letters in another order
  // count as a different plate, and the old line is retired.
  std::unordered_set<std::string> kept;
  for (const ToolPlateEntry& plate : generatedPlates) kept.insert(plate.letters);

  const std::string folder = GeneratorToolUtil::GetPlatesConfigFilePath();
  std::string retiredLines;
  // Files are numbered from 1 without gaps, so the first one that can't be read ends the search.
  for (int number = 1;; ++number) {
    const auto saved = Files::Read(
        folder + GeneratorToolUtil::GetPlatesConfigFilename(plateSize, number, /*includeExtension=*/true));
    if (!saved) break;
    std::istringstream lines(*saved);
    for (std::string line; std::getline(lines, line);) {
      const std::string letters = ReadLetters(line);
      // The header and the closing bracket have no letters and are dropped here, along with plates
      // that were made again.
      if (letters.empty() || kept.contains(letters)) continue;
      m_retiredPlates.push_back(letters);
      // The last entry of a plate file has no comma. Giving each line one lets later batches go in
      // behind it.
      retiredLines += line + (line.ends_with(',') ? "\n" : ",\n");
    }
  }
  if (retiredLines.empty()) return;

  const std::string path = folder + PlateFile::RETIRED + ".json";
  std::string retired = Files::Read(path).value_or("[\n]\n");
  // New lines go before the last bracket, so older retired plates stay in front. The file must
  // contain a bracket, or insert throws.
  retired.insert(retired.rfind(']'), retiredLines);
  ToolFiles::Write(path, retired);
}

void ToolPlatePanel::SavePlates(int plateSize, const std::vector<ToolPlateEntry>& generatedPlates,
                                int rejectedPlates, bool useEntryLimit) {
  ToolFiles::Series files(GeneratorToolUtil::GetPlatesConfigFilePath(), [plateSize](int number) {
    return GeneratorToolUtil::GetPlatesConfigFilename(plateSize, number, /*includeExtension=*/true);
  });

  // An empty list writes no file in this loop and goes straight to Finish.
  for (size_t next = 0; next < generatedPlates.size();) {
    std::string text = fmt::format("[\t/** {} generated plates, {} rejected plates */\n",
                                   generatedPlates.size(), rejectedPlates);
    // The start index is copied when the lambda is made while next is read live, so the difference
    // is the number of entries in the current file.
    const auto isFull = [&, first = next] {
      return useEntryLimit ? next - first >= ENTRY_LIMIT_PER_FILE : text.size() >= files.SIZE_LIMIT_PER_FILE;
    };
    // The first entry goes in before isFull is asked, so each file holds at least one and the
    // outer loop moves on. The size is checked between entries, so a file may pass the limit by
    // part of one entry.
    text += generatedPlates[next++].Serialize();
    while (next < generatedPlates.size() && !isFull()) text += ",\n" + generatedPlates[next++].Serialize();
    files.WriteNext(text + "\n]");
  }
  files.Finish();
}

// --- the controls

void ToolPlatePanel::OnGenerateAllPlatesClicked() {
  GetTool().Perform(GenerateAllPlates());
}

void ToolPlatePanel::OnInputPlateSizeChanged() {
  const int plateSize = PlateGeneratorTool::GetInputFieldIntValue(inputPlateSize);
  if (!IsPlateSize(plateSize))
    return GetTool().DisplayStatusText("Plate size is invalid!", ToolControls::RED);
  GetTool().Perform(GeneratePlates(plateSize));
}

void ToolPlatePanel::OnInputLettersChanged() {
  const std::string letters = Utf8::ToUpper(inputLetters->GetText());
  if (!IsPlateSize(int(letters.size())))
    return GetTool().DisplayStatusText("Input letters has invalid length!", ToolControls::RED);

  // Without used hashes CreatePlateEntry has no reason to return none, so the result can be
  // dereferenced directly.
  if (CreatePlateEntry(ToolWordEntry(letters))->isValid())
    GetTool().DisplayStatusText("Plate = " + letters);
  else
    GetTool().DisplayStatusText(letters + " makes no plate: it needs a word of every length.",
                                ToolControls::RED);
  inputLetters->SetText("");
}
