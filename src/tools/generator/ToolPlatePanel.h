#pragma once

#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/scene/Component.h"
#include "tools/generator/ToolPlateEntry.h"

class PlateGeneratorTool;
class TextInput;

/// Makes plates of the word panel's words, one for each set of letters, and writes the plate files. Its
/// routines are steps for PlateGeneratorTool::Perform.
class ToolPlatePanel : public Component {
 public:
  static constexpr int GENERATION_BATCH_SIZE = 25;  ///< accepted plates a frame
  static constexpr size_t ENTRY_LIMIT_PER_FILE = 99999999;

  Ref<TextInput> inputLetters, inputPlateSize;

  Routine Initialize();
  /// Valid or not; none when these letters have a plate already.
  std::optional<ToolPlateEntry> CreatePlateEntry(
      const ToolWordEntry& wordEntry, const std::unordered_set<std::string>& usedHashes = {}) const;
  Routine GeneratePlates(int plateSize);
  Routine GenerateAllPlates();
  static void SavePlates(int plateSize, const std::vector<ToolPlateEntry>& generatedPlates,
                         int rejectedPlates, bool useEntryLimit);
  /// The letters of the plates that were saved before, and that this run has retired.
  const std::vector<std::string>& GetRetiredPlates() const { return m_retiredPlates; }

  void OnGenerateAllPlatesClicked();
  void OnInputPlateSizeChanged();
  void OnInputLettersChanged();  ///< tries a plate of what was typed, and keeps nothing

  BOOST_DESCRIBE_CLASS(ToolPlatePanel, (Component),
                       (inputLetters, inputPlateSize, OnGenerateAllPlatesClicked, OnInputPlateSizeChanged,
                        OnInputLettersChanged),
                       (), ())

 private:
  PlateGeneratorTool& GetTool() const;
  ToolWordEntries GetCandidates(int plateSize) const;
  void RetirePlates(int plateSize, const std::vector<ToolPlateEntry>& generatedPlates);

  std::vector<std::string> m_retiredPlates;
};
