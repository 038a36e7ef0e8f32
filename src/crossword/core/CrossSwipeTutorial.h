#pragma once

#include "crossword/core/CrossRemarkTutorial.h"

class PlateTilePanel;

/// The first lesson: a hand traces a word on the lit plate until the player has spelled one.
class CrossSwipeTutorial : public CrossRemarkTutorial {
 public:
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(CrossSwipeTutorial, (CrossRemarkTutorial), (), (), ())

 private:
  bool CheckIsFinished() override { return CountWords() > 0; }
  SceneObject* GetButtonPointerTarget() override;
  void MoveHand(SceneObject& hand, const PlateTilePanel& plate);

  float m_time = 0;  // since the hand has begun the word
};
