#pragma once

#include "economy/display/ResourceCell.h"

/// A balance in the crafting dialog, with what there is to know about the resource.
class CraftingResourceCell : public ResourceCell {
 public:
  Ref<Label> infoText;

  void Refresh() override;

  BOOST_DESCRIBE_CLASS(CraftingResourceCell, (ResourceCell), (infoText), (), ())
};
