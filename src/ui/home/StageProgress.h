#pragma once

#include <memory>

class ProgressBarBehaviour;
class Sprite;

/// Where the player stands in the story, as the home screen shows it.
struct StageProgress {
  int world, scene, stage;
  int marks, marksRequired;

  static StageProgress OfPlayer();
  static std::shared_ptr<Sprite> LoadIcon();  ///< of what marks are counted in: stars or levels

  void ShowOn(ProgressBarBehaviour& bar) const;
};
