#pragma once

#include "services/news/GameNewsCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class GameNewsCellLayout : public BaseCellLayout<GameNewsCell, GameNewsCell::CellData> {
  BOOST_DESCRIBE_CLASS(GameNewsCellLayout, (BaseCellLayout), (), (), ())
};

/// All articles, the newest first. Opening it counts as reading them.
class GameNewsDialog : public BaseCellLayoutDialog<GameNewsCellLayout, GameNewsCell, GameNewsCell::CellData> {
 public:
  Ref<SceneObject> forumsButton;  ///< hidden while there is no forum

  void Populate();
  void OnForumsClick();

  BOOST_DESCRIBE_CLASS(GameNewsDialog, (BaseCellLayoutDialog), (forumsButton, OnForumsClick), (), ())
};
