#pragma once

#include <functional>
#include <string>

#include "ui/cells/BaseCell.h"

class Button;
class LanguageSelectCell;

/// Declared before its cell, whose base needs it.
struct LanguageSelectCellData : ICellData {
  std::string language;  ///< as the language table names it
  std::function<void(LanguageSelectCell&)> clickListener;

  std::string GetId() const override { return language; }
};

/// One language to choose: its icon and its name. The current one is marked, and can't be chosen.
class LanguageSelectCell : public BaseCell<LanguageSelectCellData> {
 public:
  using CellData = LanguageSelectCellData;

  Ref<Image> languageIcon;
  Ref<Label> languageText;
  Ref<Image> selectedImage;
  Ref<Button> button;
  std::string language;
  bool selected = false;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void IsSelected(bool value);
  void OnClick();

  BOOST_DESCRIBE_CLASS(LanguageSelectCell, (BaseCell),
                       (languageIcon, languageText, selectedImage, button, OnClick), (), ())
};
