/*
 * Fills one label with a localized heading, and below it the build's details as CloudBuildManifest
 * words them.
 */
#include "tools/debug/StatsDialog.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/config/CloudBuildManifest.h"

REGISTER_TYPE(StatsDialog)

void StatsDialog::Populate() {
  const std::string heading = LocalizationManager::instance().GetText("StatsDialog_BuildInfoHeading");
  SetText(statsText, heading + "\n" + CloudBuildManifest::GetInfoText() + "\n");
}
