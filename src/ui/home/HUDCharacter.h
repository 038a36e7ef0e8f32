#pragma once

#include "engine/scene/Template.h"
#include "foundation/managers/BaseBehaviour.h"

/// Marks the figure that keeps the player company in a level's progress panel.
class HUDCharacter : public BaseBehaviour {
 public:
  BOOST_DESCRIBE_CLASS(HUDCharacter, (BaseBehaviour), (), (), ())
};

/// The place of that figure.
class HUDCharacterContainer : public BaseBehaviour {
 public:
  Template<HUDCharacter> hudCharacterTemplate;
  Ref<SceneObject> hudCharacterContainer;

  void Populate();  ///< a fresh one takes the place of the last

  BOOST_DESCRIBE_CLASS(HUDCharacterContainer, (BaseBehaviour), (hudCharacterTemplate, hudCharacterContainer),
                       (), ())
};
