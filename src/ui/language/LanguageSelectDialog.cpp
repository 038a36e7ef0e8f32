/*
 * Builds a cell for each known language and marks the one in use. A click changes nothing yet: it
 * opens a confirmation that names the current and the new language. Accepting that leads to
 * SelectLanguage, which stores the choice, closes the dialog and restarts the game.
 */
#include "ui/language/LanguageSelectDialog.h"

#include "content/texts/Localization.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/session/SessionManager.h"
#include "ui/dialogs/DialogHelper.h"

REGISTER_TYPE(LanguageSelectCellLayout)
REGISTER_TYPE(LanguageSelectDialog)

void LanguageSelectDialog::Populate() {
  CellDatas cellDatas;
  for (const std::string& language : LocalizationManager::instance().GetKnownLanguages()) {
    auto cellData = std::make_shared<LanguageSelectCell::CellData>();
    cellData->language = language;
    // The cell comes in as an argument, so one handler serves them all.
    cellData->clickListener = Bound(*this, [this](auto& cell) { OnLanguageSelectCellClick(cell); });
    cellDatas.push_back(std::move(cellData));
  }
  PopulateCells(cellDatas);
  // Needs the cells that were just made, since the mark is set on them and not in their data.
  RefreshSelectedCell();
}

void LanguageSelectDialog::RefreshSelectedCell() {
  for (const Ref<LanguageSelectCell>& cell : GetCells())
    if (cell) cell->IsSelected(cell->language == Localization::language());
}

void LanguageSelectDialog::OnLanguageSelectCellClick(LanguageSelectCell& cell) {
  const auto& texts = LocalizationManager::instance();
  // One key serves both the title and the message, which differ in their prefix.
  const std::string key = GetLocalizationPrefix() + "SelectLanguage";
  const LocalizationManager::Replacements names{
      {"currentLanguage", texts.GetPrefixedText("Language_", Localization::language())},
      {"newLanguage", texts.GetPrefixedText("Language_", cell.language)}};

  ConfirmDialog::Options options;
  options.titleText = texts.GetPrefixedText("ConfirmTitle_", key);
  options.messageText = texts.GetPrefixedText("ConfirmMessage_", key, names);
  // Captures a copy of the name and not the cell, which may be gone by the time the player
  // accepts.
  options.acceptButtonCallback = Bound(*this, [this, language = cell.language] { SelectLanguage(language); });
  DialogHelper::DisplayConfirmDialog(std::move(options), false);
}

void LanguageSelectDialog::SelectLanguage(const std::string& language) {
  // Has to precede the restart, which would otherwise come up without the new choice.
  LocalPrefsHelper::SetString(Localization::LANGUAGE_SETTING, language, true);
  Close(false);
  SessionManager::instance().SaveAndRestartHard();
}
