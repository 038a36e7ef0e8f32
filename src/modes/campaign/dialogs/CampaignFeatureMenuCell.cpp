/*
 * Titles the campaign's card and shows it only while the CampaignManager is enabled; Populate ends
 * in Refresh, so a later Refresh alone brings the card up to date.
 */
#include "modes/campaign/dialogs/CampaignFeatureMenuCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "modes/campaign/progress/CampaignManager.h"

REGISTER_TYPE(CampaignFeatureMenuCell)
REGISTER_TYPE(CampaignFeatureButton)

void CampaignFeatureMenuCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseFeatureMenuCell::Populate(std::move(cellData));
  Refresh();
}

void CampaignFeatureMenuCell::Refresh() {
  // The text key ends in the class name, so renaming the class needs a renamed text.
  SetText(titleText, LocalizationManager::instance().GetPrefixedText("FeatureMenuTitle_", ClassName(*this)));
  SetActive(CampaignManager::instance().IsEnabled());
}
