#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"
#include "tools/crossword/CrossPuzzleDraft.h"
#include "tools/crossword/CrossToolWords.h"

class Button;
class CrossToolCellLayout;
class TextInput;

/// The scene in which a designer makes levels for config/cross_levels:
///
///   ./play --scene CrossGeneratorScene
///
/// Generate a puzzle and change it by clicks; Down marks it, Right keeps a marked one and goes on to the
/// next, Space writes all that were kept. Each key has a button too.
class CrossGeneratorTool : public BaseBehaviour {
 public:
  static constexpr size_t JSON_LIMIT_PER_FILE = 9'999'999;
  static constexpr Color MARKED{1, 0.5f, 0.5f, 0.5f}, UNMARKED{1, 1, 1, 0.5f};

  Ref<Label> textStatus, textStatusMaster, textStatusCommon, textStatusDifficulty;
  Ref<Label> textPlateLetters, textPuzzleDifficulty;
  Ref<Button> buttonGenerate;
  Ref<Label> textButtonGenerate;
  Ref<TextInput> inputPlateSize, inputPuzzleDestinationFilePath;
  Ref<CrossToolCellLayout> crossPanel;
  Ref<Image> crossPanelBackgroundImage;  ///< its colour tells whether the puzzle is marked

  bool hasInit() const { return m_hasInit; }
  const std::optional<CrossPuzzleDraft>& puzzle() const { return m_puzzle; }

  void OnStart() override;
  void OnFrame() override;

  void OnGeneratePress();  ///< keeps nothing, and leaves the mark as it is
  void OnMarkPress() { SetMarked(!m_isCurrentPuzzleSaved); }
  void OnNextPress();
  void OnWritePress();
  void OnCellClick(CrossCell cell);

  void ToggleGenerateButton(bool generating);
  static float GetCurrentValueFromInput(const Ref<TextInput>& input);  ///< 0 unless it holds a number
  std::string GetDestinationFilename(size_t count) const;              ///< empty without a destination

  BOOST_DESCRIBE_CLASS(CrossGeneratorTool, (BaseBehaviour),
                       (textStatus, textStatusMaster, textStatusCommon, textStatusDifficulty,
                        textPlateLetters, textPuzzleDifficulty, buttonGenerate, textButtonGenerate,
                        inputPlateSize, inputPuzzleDestinationFilePath, crossPanel, crossPanelBackgroundImage,
                        OnGeneratePress, OnMarkPress, OnNextPress, OnWritePress),
                       (), ())

 private:
  Routine Init();
  void LoadList(const Ref<Label>& status, const std::string& contents, const std::function<size_t()>& load);
  Routine LoadCatalogues();
  void BuildGrid();
  void ShowPuzzle();
  void SetMarked(bool marked);
  bool KeepPuzzle();
  void WritePuzzlesJSON();
  void Report(const std::string& line);

  CrossToolWords m_words;
  bool m_hasInit = false;
  int m_currentPlateSize = 5;
  std::optional<CrossPuzzleDraft> m_puzzle;
  bool m_isCurrentPuzzleSaved = false;
  std::vector<std::string> m_puzzlesAsJSON;  // those that were kept, as they were then
};
