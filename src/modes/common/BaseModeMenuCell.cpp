/*
 * Fills in the title and timer of a mode's card, with the class's name as the end of the title's
 * text key.
 */
#include "modes/common/BaseModeMenuCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(BaseModeMenuCell)

void BaseModeMenuCell::ShowTitle(const LocalizationManager::Replacements& replacements) {
  SetText(titleText, LocalizationManager::instance().GetPrefixedText("FeatureMenuTitle_", ClassName(*this),
                                                                     replacements));
}

void BaseModeMenuCell::ShowTimeLeft(int64_t seconds) {
  // Below 1 the panel is hidden, and the label keeps its last text.
  SetActive(timerPanel, seconds >= 1);
  if (seconds >= 1) SetText(timerText, LocalizationManager::instance().FormatTime(seconds));
}
