/*
 * Gives the resource row an empty list, whatever origin and content it is handed, and adds no shop
 * cells.
 */
#include "shop/views/UserEventShopDialog.h"

#include "economy/display/ResourceCell.h"
#include "engine/core/Describe.h"
#include "engine/widgets/ScrollView.h"

REGISTER_TYPE(UserEventShopDialog)

void UserEventShopDialog::Populate(const std::string&, const std::string&) {
  if (resourceCellLayout)
    resourceCellLayout->PopulateCells(std::vector<std::string>(), /*clickListener=*/nullptr);
}
