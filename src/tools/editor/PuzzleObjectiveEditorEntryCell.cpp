/*
 * Edits one level objective with a dropdown for its name and a field for its amount. Populate
 * fills the controls from the objective, and the dropdown handler keeps the chosen name. The
 * objective itself changes only when GetUpdatedObjective writes both values into that same shared
 * object.
 */
#include "tools/editor/PuzzleObjectiveEditorEntryCell.h"

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/widgets/DropDown.h"
#include "engine/widgets/TextInput.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"
#include "tools/editor/CampaignLevelEditor.h"
#include "ui/dialogs/DialogHelper.h"

REGISTER_TYPE(PuzzleObjectiveEditorEntryCell)

static std::shared_ptr<Sprite> LoadIcon(const std::string& objectiveName) {
  return SpriteManager::instance().LoadPrefixedSprite("PuzzleLevelObjectiveIcon_", objectiveName);
}

void PuzzleObjectiveEditorEntryCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data || !data->objective) return;

  const auto& names = PuzzleLevelObjective::allowedObjectives;
  std::vector<DropDown::Option> options;
  // Options keep the order of allowedObjectives, so a dropdown value is also an index into that
  // list. Both the selection below and OnDropdownValueChanged depend on this.
  for (const std::string& name : names) options.push_back({name, LoadIcon(name)});
  objectiveDropdown->SetOptions(std::move(options));

  const auto selected = std::ranges::find(names, data->objective->name);
  // An unknown name falls back to the first option, and the objective takes on that name once
  // GetUpdatedObjective is called.
  if (selected == names.end()) Log::Warning(data->objective->name + " is not a valid objective name!", this);
  objectiveDropdown->SetValue(selected == names.end() ? 0 : int(selected - names.begin()));
  // Called directly, so that the stored name and the icon match the selection whether or not
  // SetValue reports a change.
  OnDropdownValueChanged();
  CampaignLevelEditor::SetInputField(objectiveAmount, data->objective->amount);
}

void PuzzleObjectiveEditorEntryCell::OnDropdownValueChanged() {
  m_selectedObjectiveName = PuzzleLevelObjective::allowedObjectives.at(objectiveDropdown->GetValue());
  RefreshIcon();
}

void PuzzleObjectiveEditorEntryCell::RefreshIcon() {
  SetSprite(objectiveIcon, LoadIcon(m_selectedObjectiveName));
}

void PuzzleObjectiveEditorEntryCell::OnDeleteClick() {
  NarratorConfirmDialog::Options question;
  question.messageText = "Varnel, are you sure you want to delete this objective?";
  // The cell does not remove itself: once the question is accepted, it hands itself to the owner.
  // The call comes last because the owner may drop the cell in it.
  question.acceptButtonCallback = Bound(*this, [this] {
    if (data->deleteCallback) data->deleteCallback(*this);
  });
  DialogHelper::DisplayNarratorConfirmDialog(std::move(question), /*hideCurrentDialog=*/true);
}

std::shared_ptr<PuzzleLevelObjective> PuzzleObjectiveEditorEntryCell::GetUpdatedObjective() {
  data->objective->name = m_selectedObjectiveName;
  data->objective->amount = CampaignLevelEditor::GetInputField(objectiveAmount);
  return data->objective;
}
