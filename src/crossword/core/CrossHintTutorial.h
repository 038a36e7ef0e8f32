#pragma once

#include "crossword/core/CrossRemarkTutorial.h"

/// A helper is new on the item bar, and is pointed at until it is taken or the player plays on without.
class CrossHintTutorial : public CrossRemarkTutorial {
  BOOST_DESCRIBE_CLASS(CrossHintTutorial, (CrossRemarkTutorial), (), (), ())

 private:
  bool CheckIsFinished() override;
  SceneObject* GetButtonPointerTarget() override;
};
