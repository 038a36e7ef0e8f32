/*
 * Turns each extra word into the data of one cell, in the order given, and shows the notice if
 * there are none.
 */
#include "crossword/extrawords/BaseExtraWordDialog.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseExtraWordDialog)

void BaseExtraWordDialog::Populate(const Options& options) {
  CellDatas cellDatas;
  for (const std::string& word : options.extraWords) {
    auto cellData = std::make_shared<CrossExtraWordCell::CellData>();
    cellData->word = word;
    // Taken before the push, so the first word gets 0.
    cellData->index = int(cellDatas.size());
    cellDatas.push_back(std::move(cellData));
  }
  PopulateCells(cellDatas);
  SetActive(emptyNotice, cellDatas.empty(), /*suppressDebugLog=*/true);
}
