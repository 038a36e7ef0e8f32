/*
 * Shows an item's displayed reward as icon and name, and places a background chosen by the item's
 * rarity behind it.
 */
#include "economy/gacha/views/GachaBoxPhoto.h"

#include "content/assets/TemplateManager.h"
#include "economy/gacha/GachaBoxConfig.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/util/EnumUtil.h"

REGISTER_TYPE(GachaBoxPhoto)

void GachaBoxPhoto::Populate(const GachaBoxItemConfig& item) {
  if (const auto reward = item.GetDisplayedReward()) {
    SetSprite(iconImage, reward->GetIcon());
    SetText(nameText, reward->LocalizeName());
  }
  if (!rarityBackgroundContainer) return;
  // Populate can run again on the same photo; without this the old background would stay under the
  // new one.
  if (m_background) m_background->Destroy();
  // The template is found by the enumerator's name, so renaming a rarity also changes the lookup.
  const auto background =
      TemplateManager::instance().GetRarityBackgroundTemplate(EnumUtil::GetName(item.rarity));
  m_background = SceneObjectUtil::AddChild(rarityBackgroundContainer, background);
}
