/*
 * Defines a cell of the news list: its data is just an article's key, which also serves as its id,
 * and two labels show the texts.
 */
#pragma once

#include <string>

#include "ui/cells/BaseCell.h"

struct GameNewsCellData : ICellData {
  std::string article;

  std::string GetId() const override { return article; }
};

class GameNewsCell : public BaseCell<GameNewsCellData> {
 public:
  using CellData = GameNewsCellData;

  Ref<Label> titleText, descriptionText;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(GameNewsCell, (BaseCell), (titleText, descriptionText), (), ())
};
