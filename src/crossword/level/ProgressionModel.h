#pragma once

#include <memory>

#include "foundation/managers/BaseModel.h"

/// A stage of the progression, all counted from 1. An earlier one compares as less.
struct ProgressionPosition {
  int world = 1, scene = 1, stage = 1;

  auto operator<=>(const ProgressionPosition&) const = default;

  BOOST_DESCRIBE_CLASS(ProgressionPosition, (), (world, scene, stage), (), ())
};

/// A stage that the player has come to.
struct ProgressionPlace : ProgressionPosition {
  bool revealStage = false;  ///< the home screen has yet to play the stage's reveal

  BOOST_DESCRIBE_CLASS(ProgressionPlace, (ProgressionPosition), (revealStage), (), ())
};

/// Where the player stands in the crossword's worlds, scenes and stages.
class ProgressionModel : public BaseModel, public ProgressionPlace {
 public:
  /// Where they stood when the document lacked that stage, as that of an older device does. It waits here for
  /// one that has it.
  std::shared_ptr<ProgressionPlace> furthest;
  int marks = 0;         ///< towards what the stage requires,
  float marksShare = 0;  ///< and as a part of it, which holds when it changes; 0 in older saves
  float difficulty = 0;  ///< 0 to 1
  int rewardChestAmount = 0;
  float rewardChestShare = 0;                    ///< as marksShare
  int mapWorld = 1, mapScene = 1, mapStage = 1;  ///< as far as the world map has shown the way

  BOOST_DESCRIBE_CLASS(ProgressionModel, (BaseModel, ProgressionPlace),
                       (furthest, marks, marksShare, difficulty, rewardChestAmount, rewardChestShare,
                        mapWorld, mapScene, mapStage),
                       (), ())
};
