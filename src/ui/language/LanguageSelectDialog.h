#pragma once

#include "ui/cells/BaseCellLayoutDialog.h"
#include "ui/language/LanguageSelectCell.h"

class LanguageSelectCellLayout : public BaseCellLayout<LanguageSelectCell, LanguageSelectCell::CellData> {
  BOOST_DESCRIBE_CLASS(LanguageSelectCellLayout, (BaseCellLayout), (), (), ())
};

/// Lists the languages of the table. Nothing in the running game changes its language: choosing another one
/// stores it and restarts the game.
class LanguageSelectDialog : public BaseCellLayoutDialog<LanguageSelectCellLayout, LanguageSelectCell,
                                                         LanguageSelectCell::CellData> {
 public:
  void Populate();
  void RefreshSelectedCell();
  void OnLanguageSelectCellClick(LanguageSelectCell& cell);

  BOOST_DESCRIBE_CLASS(LanguageSelectDialog, (BaseCellLayoutDialog), (), (), ())

 private:
  void SelectLanguage(const std::string& language);
};
