#pragma once

#include "engine/scene/Component.h"

/// For a column that ends with a grid and something more. On a landscape canvas, where the cards stand two in
/// a row, that takes the place beside an odd last card.
class FillsOddRow : public Component {
 public:
  Ref<SceneObject> grid;
  Ref<SceneObject> filler;  ///< otherwise the column's last child

  void OnLateFrame() override;

  BOOST_DESCRIBE_CLASS(FillsOddRow, (Component), (grid, filler), (), ())
};
