/*
 * Picks a button's icon from its data and hands a click to the callback stored there, with the
 * cell itself as argument.
 */
#include "plate/level/LevelSettingButtonCell.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(LevelSettingButtonCell)

void LevelSettingButtonCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  Refresh();
}

void LevelSettingButtonCell::Refresh() {
  if (!data || data->buttonName.empty()) return;
  // With the name "SFX", an active button asks for the key "SFX" and an inactive one for
  // "SFX_Inactive".
  const std::string key = data->buttonName + (data->inactive ? "_Inactive" : "");
  SetSprite(iconImage, SpriteManager::instance().LoadPrefixedSprite("ButtonIcon_", key));
}

void LevelSettingButtonCell::OnClick() {
  if (data && data->clickCallback) data->clickCallback(*this);
}
