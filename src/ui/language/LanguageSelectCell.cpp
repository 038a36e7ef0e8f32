/*
 * Shows one language, asking for its icon and its text with a fixed prefix and the language's
 * name, and hands a click to the listener in its data. Without data or a listener a click does
 * nothing.
 */
#include "ui/language/LanguageSelectCell.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(LanguageSelectCell)

void LanguageSelectCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  // The argument has been moved away by now, so the language is read from data.
  language = data->language;
  SetSprite(languageIcon, SpriteManager::instance().LoadPrefixedSprite("LanguageIcon_", language));
  SetText(languageText, LocalizationManager::instance().GetPrefixedText("Language_", language));
  Owner().name = language;
  // Applies the stored mark again, so that filling the cell doesn't lose it.
  IsSelected(selected);
}

void LanguageSelectCell::IsSelected(bool value) {
  selected = value;
  SetActive(selectedImage, value);
  SetInteractable(button, !value);
}

void LanguageSelectCell::OnClick() {
  if (data && data->clickListener) data->clickListener(*this);
}
