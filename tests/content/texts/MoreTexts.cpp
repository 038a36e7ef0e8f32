/*
 * Provides the default table again with further rows at its end.
 */
#include "content/texts/MoreTexts.h"

#include "engine/assets/Asset.h"

void AddTexts(Stage& stage, const std::string& rows) {
  stage.Provide("data/texts/DefaultStrings.csv", TextAsset::Load("DefaultStrings")->text + rows);
}
