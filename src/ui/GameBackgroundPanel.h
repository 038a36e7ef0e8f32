#pragma once

#include "engine/scene/Component.h"

/// What the first scene shows until there is a canvas with the loading overlay.
class GameBackgroundPanel : public Component {
 public:
  Ref<SceneObject> backgroundImage, titleArt;

  void OnCreate() override;
  void Deactivate();

  BOOST_DESCRIBE_CLASS(GameBackgroundPanel, (Component), (backgroundImage, titleArt), (), ())
};
