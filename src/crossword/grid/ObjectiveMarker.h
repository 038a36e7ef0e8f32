/*
 * Declares a marker that shows one stage's pictures, with static helpers that give the stage id or
 * the icon without a marker.
 */
#pragma once

#include <memory>
#include <string>

#include "foundation/managers/BaseBehaviour.h"

/// The picture of the thing that a stage is about.
class ObjectiveMarker : public BaseBehaviour {
 public:
  // Either may be null; Populate then leaves it out.
  Ref<Image> background, icon;

  void Populate(int world, int scene, int stage);
  void PopulateWithCurrentStage();

  static std::string GetStageId(int world, int scene, int stage);  ///< "2_1_3"
  static std::shared_ptr<Sprite> LoadIcon(int world, int scene, int stage);

  BOOST_DESCRIBE_CLASS(ObjectiveMarker, (BaseBehaviour), (background, icon), (), ())
};
