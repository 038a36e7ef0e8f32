#pragma once

#include "foundation/managers/BaseBehaviour.h"

class GachaBoxItemConfig;

/// What both kinds of cell show of a box's item: its first reward, on the background of its rarity.
class GachaBoxPhoto : public BaseBehaviour {
 public:
  Ref<SceneObject> rarityBackgroundContainer;
  Ref<Image> iconImage;
  Ref<Label> nameText;

  void Populate(const GachaBoxItemConfig& item);

  BOOST_DESCRIBE_CLASS(GachaBoxPhoto, (BaseBehaviour), (rarityBackgroundContainer, iconImage, nameText), (),
                       ())

 private:
  Ref<SceneObject> m_background;
};
