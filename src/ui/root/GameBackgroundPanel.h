#pragma once

#include "engine/scene/Component.h"

/// What the first scene shows until there is a canvas with the loading overlay.
class GameBackgroundPanel : public Component {
 public:
  Ref<SceneObject> backgroundImage, titleArt;
  Ref<SceneObject> landscapeTitleArt;  ///< in place of the other where the canvas is wide

  void OnCreate() override;
  void Deactivate();

  BOOST_DESCRIBE_CLASS(GameBackgroundPanel, (Component), (backgroundImage, titleArt, landscapeTitleArt), (),
                       ())
};
