#pragma once

#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

class BaseFeatureButton;

/// A hand on the home screen's main page points at a button where something waits, until the player opens
/// anything.
class NewAtHomeTutorial : public PointerGuidedNarratorTutorial {
  BOOST_DESCRIBE_CLASS(NewAtHomeTutorial, (PointerGuidedNarratorTutorial), (), (), ())

 private:
  bool CheckCanInitialize() override;
  bool CheckIsFinished() override;
  SceneObject* GetButtonPointerTarget() override;

  Ref<BaseFeatureButton> m_button;
};
