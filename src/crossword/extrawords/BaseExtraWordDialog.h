#pragma once

#include <string>
#include <vector>

#include "crossword/extrawords/CrossExtraWordCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

/// Lists the words that the player has found off the grid in this level. Its template is "ExtraWordDialog".
class BaseExtraWordDialog : public BaseCellLayoutDialog<CrossExtraWordCellLayout, CrossExtraWordCell,
                                                        CrossExtraWordCell::CellData> {
 public:
  struct Options {
    std::vector<std::string> extraWords;
  };

  Ref<SceneObject> emptyNotice;  ///< shown while there are none

  void Populate(const Options& options);

  BOOST_DESCRIBE_CLASS(BaseExtraWordDialog, (BaseCellLayoutDialog), (emptyNotice), (), ())
};
