#pragma once

#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

class BaseFeatureButton;

/// A hand on the home screen's main page points at the way to a feature that the player has never opened,
/// until they go on from there. Each feature has a tutorial of its own, which says when it is new.
class NewAtHomeTutorial : public PointerGuidedNarratorTutorial {
 public:
  static void TryActivateAny();  ///< the latest news alone

  BOOST_DESCRIBE_CLASS(NewAtHomeTutorial, (PointerGuidedNarratorTutorial), (), (), ())

 private:
  bool CheckCanInitialize() override;
  bool CheckIsFinished() override;
  SceneObject* GetButtonPointerTarget() override;

  Ref<BaseFeatureButton> m_button;
};
