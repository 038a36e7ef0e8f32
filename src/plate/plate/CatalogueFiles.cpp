/*
 * Turns the JSON files of words and plates into lists, one numbered file per call. Load asks the
 * ConfigManager for the file, whose entries ReadDocument checks one by one. A bad entry throws a
 * JsonError that is caught around that entry alone, so the rest of the file still counts;
 * LoadNumbered then logs how many were dropped and why the first was.
 */
#include "plate/plate/CatalogueFiles.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"

REGISTER_TYPE(WordFile)
REGISTER_TYPE(PlateFile)

namespace {

// Lower case, accents, digits and blanks are refused as well as empty text. The result views the
// caller's text and lives no longer than that.
std::string_view RequireLetters(std::string_view text) {
  for (const char letter : text)
    if (letter < 'A' || letter > 'Z') throw JsonError("expected only the letters A to Z");
  if (text.empty()) throw JsonError("expected letters");
  return text;
}

// Only the first fault is kept, while the count is still 0; later ones just add to it.
void LeaveOut(CatalogueFile& file, const JsonError& fault) {
  if (file.leftOut++ == 0) file.firstFault = fault.what();
}

// Null stands for no words. A single bad word throws past ReadPlate, so the whole plate is left
// out, not just the word.
AlphaPlateConfig::Words ReadWords(const JsonView& json) {
  AlphaPlateConfig::Words words;
  if (json.IsNull()) return words;
  words.reserve(json.Size());
  ForEachEntry(json, [&](const JsonView& word) { words.emplace_back(RequireLetters(word.Text())); });
  return words;
}

std::shared_ptr<AlphaPlateConfig> ReadPlate(const JsonView& json) {
  std::string letters;
  AlphaPlateConfig::Words words;
  // The two members may come in either order, and others are ignored.
  ForEachMember(json, [&](std::string_view member, const JsonView& value) {
    if (member == "l") letters = RequireLetters(value.Text());
    if (member == "w") words = ReadWords(value);
  });
  if (letters.empty()) throw JsonError("expected its letters as \"l\"");
  return std::make_shared<AlphaPlateConfig>(std::move(letters), std::move(words));
}

template <class File>
std::shared_ptr<const File> LoadNumbered(const std::string& directory, const std::string& name, int number) {
  // From number 2 on, a missing file is the ordinary end of a series and stays quiet. The retired
  // plates pass 1, so their errors are not suppressed.
  auto file = ConfigManager::instance().GetConfig<File>(directory, name, /*suppressError=*/number > 1);
  if (file && file->leftOut > 0)
    Log::Error(fmt::format("Left out {} of the entries of config {}, first {}", file->leftOut, name,
                           file->firstFault));
  return file;
}

}  // namespace

std::string WordFile::GetName(int number) {
  return fmt::format("words_{}", number);
}

std::shared_ptr<const WordFile> WordFile::Load(int number) {
  return LoadNumbered<WordFile>("config/words", GetName(number), number);
}

void WordFile::ReadDocument(const JsonView& json) {
  difficulties.reserve(json.Size());
  ForEachMember(json, [&](std::string_view word, const JsonView& difficulty) {
    try {
      // Both values are read before anything is added, so a fault in either leaves no half entry
      // behind.
      difficulties.emplace_back(RequireLetters(word), float(difficulty.Number()));
    } catch (const JsonError& fault) {
      LeaveOut(*this, fault.In(word));
    }
  });
}

std::string PlateFile::GetName(int plateSize, int number) {
  return fmt::format("{}_letter_plates_{}", plateSize, number);
}

std::shared_ptr<const PlateFile> PlateFile::Load(int plateSize, int number) {
  return LoadNumbered<PlateFile>("config/plates", GetName(plateSize, number), number);
}

std::shared_ptr<const PlateFile> PlateFile::LoadRetired() {
  return LoadNumbered<PlateFile>("config/plates", RETIRED, 1);
}

void PlateFile::ReadDocument(const JsonView& json) {
  plates.reserve(json.Size());
  ForEachEntry(json, [&](const JsonView& plate) {
    try {
      plates.push_back(ReadPlate(plate));
    } catch (const JsonError& fault) {
      // Entries read and entries left out add up to the position of this one, counted from 0:
      // after 3 good and 1 bad, the fault is at 4. It is worked out before LeaveOut raises the
      // count.
      LeaveOut(*this, fault.In(plates.size() + leftOut));
    }
  });
}
