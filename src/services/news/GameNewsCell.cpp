/*
 * Fills a news cell with the title and description of its article, whose key completes both text
 * names.
 */
#include "services/news/GameNewsCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(GameNewsCell)

void GameNewsCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  // cellData has been moved from, so only data may be read.
  if (!data) return;
  const auto& texts = LocalizationManager::instance();
  SetText(titleText, texts.GetPrefixedText("GameNewsTitle_", data->article));
  SetText(descriptionText, texts.GetPrefixedText("GameNewsDescription_", data->article));
}
