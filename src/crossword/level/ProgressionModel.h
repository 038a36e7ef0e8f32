#pragma once

#include "foundation/managers/BaseModel.h"

/// Where the player stands in the crossword's worlds, scenes and stages, each counted from 1.
class ProgressionModel : public BaseModel {
 public:
  float difficulty = 0;  ///< 0 to 1
  int world = 1, scene = 1, stage = 1;
  int marks = 0;             ///< towards what the stage requires,
  float marksShare = 0;      ///< and as a part of it, which holds when it changes; 0 in older saves
  bool revealStage = false;  ///< the home screen has yet to play the stage's reveal
  int rewardChestAmount = 0;
  float rewardChestShare = 0;                    ///< the same for the chest
  int mapWorld = 1, mapScene = 1, mapStage = 1;  ///< as far as the world map has shown the way

  BOOST_DESCRIBE_CLASS(ProgressionModel, (BaseModel),
                       (difficulty, world, scene, stage, marks, marksShare, revealStage, rewardChestAmount,
                        rewardChestShare, mapWorld, mapScene, mapStage),
                       (), ())
};
