#include "ui/narrator/NarratorPanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "ui/narrator/CommonNarrator.h"

REGISTER_TYPE(NarratorPanel)
REGISTER_TYPE(NarratorPanel::Options)

void NarratorPanel::ShowNarrator(std::shared_ptr<const Options> newOptions) {
  options = newOptions ? std::move(newOptions) : CommonNarrator::DEFAULT_NEUTRAL;
  if (narratorNameText)
    narratorNameText->SetText(
        LocalizationManager::instance().GetPrefixedText("NarratorName_", options->narratorName));
}
