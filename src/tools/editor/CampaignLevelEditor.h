#pragma once

#include <memory>
#include <string>
#include <vector>

#include "tools/editor/BaseLevelEditor.h"

class CampaignLevelEditorRowCell;
class CampaignLevelEditorRowCellLayout;
class CampaignLevelScreen;
class PuzzleLevelConfig;
class TextInput;

/// Edits the campaign level that is being played. It works on a copy, since the level may be the fallback
/// that others share; closing writes that as the level's document and plays it.
class CampaignLevelEditor : public BaseLevelEditor {
 public:
  static constexpr int MAX_SLOTS = 7;

  Ref<Label> levelName;
  Ref<Label> statusText;  ///< says why the editor has not closed
  Ref<TextInput> movesInput, oneStarInput, twoStarInput, threeStarInput;
  Ref<Label> editObjectivesButtonText;
  Ref<CampaignLevelEditorRowCellLayout> rowCellLayout;

  void Load(BaseScreen& screen) override;
  /// Refuses a level that can't be played. A new one without rows is not written.
  bool Unload() override;
  void OnFrame() override;

  void OnAddRowClick();
  void OnEditObjectivesClick();
  void OnDoneClick();
  void ToggleShiftOptions(bool enabled);
  void RefreshEditObjectivesButton();

  /// Up is towards the larger index, as on the board.
  void MoveRowUp(CampaignLevelEditorRowCell& row) { SwapWithNeighbour(row, 1); }
  void MoveRowDown(CampaignLevelEditorRowCell& row) { SwapWithNeighbour(row, -1); }
  void RemoveRow(CampaignLevelEditorRowCell& row);

  static void SetInputField(const Ref<TextInput>& input, int value);
  static int GetInputField(const Ref<TextInput>& input);  ///< 0 unless it holds a whole number

  BOOST_DESCRIBE_CLASS(CampaignLevelEditor, (BaseLevelEditor),
                       (levelName, statusText, movesInput, oneStarInput, twoStarInput, threeStarInput,
                        editObjectivesButtonText, rowCellLayout, OnAddRowClick, OnEditObjectivesClick,
                        OnDoneClick, ToggleShiftOptions),
                       (), ())

 private:
  std::shared_ptr<PuzzleLevelConfig> MakeDraft() const;
  void AddRow(std::vector<std::string> mechanics);
  void SwapWithNeighbour(CampaignLevelEditorRowCell& row, int offset);
  void ReadControls();
  std::string FindFault() const;
  bool TrySave();
  void ShowStatus(const std::string& reason);

  Ref<CampaignLevelScreen> m_levelScreen;
  std::string m_levelName;  // the selection may change meanwhile, as in a restart
  std::shared_ptr<PuzzleLevelConfig> m_levelConfig;
  std::string m_fault;  // shown until it is mended
  bool m_useShiftOptions = false;
};
