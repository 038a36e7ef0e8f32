/*
 * A row of cells that together show a rating. Each RateCell shows or hides its icon and passes
 * clicks to the callback in its RateCellData, while RateCellLayout keeps the rating and updates
 * the cells.
 */
#pragma once

#include <functional>
#include <string>

#include "ui/cells/BaseCellLayout.h"

// Declared ahead because the callback's type in RateCellData names RateCell, whose base class in
// turn needs RateCellData.
class RateCell;

struct RateCellData : ICellData {
  using RateCellClickDelegate = std::function<void(RateCell&)>;

  RateCellData(int position, RateCellClickDelegate callback)
      : index(position), clickCallback(std::move(callback)) {}
  std::string GetId() const override { return std::to_string(index); }

  int index;  ///< from 0
  RateCellClickDelegate clickCallback;
};

/// One of the stars with which the player rates the game.
class RateCell : public BaseCell<RateCellData> {
 public:
  using CellData = RateCellData;

  Ref<Image> iconRatedImage;

  void SetRated(bool rated);
  void OnClick();

  BOOST_DESCRIBE_CLASS(RateCell, (BaseCell), (iconRatedImage, OnClick), (), ())
};

class RateCellLayout : public BaseCellLayout<RateCell, RateCellData> {
 public:
  // While it is true, SetRating returns before changing anything, so OnCellClick has no effect
  // either.
  bool preventRating = false;  ///< the rating stands

  int currentRating() const { return m_currentRating; }
  void SetRating(int rating);
  void OnCellClick(const RateCell& cell);

  BOOST_DESCRIBE_CLASS(RateCellLayout, (BaseCellLayout), (), (), ())

 private:
  int m_currentRating = 0;
};
