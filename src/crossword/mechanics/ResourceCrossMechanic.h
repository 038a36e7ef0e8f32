#pragma once

#include "crossword/mechanics/BaseCrossMechanic.h"

/// Pays the player when its cell is spelled over: once, however often the level is resumed.
class ResourceCrossMechanic : public BaseCrossMechanic {
 public:
  std::string resourceName;
  int amount = 1;

  /// Under which the configuration lists the one that pays this.
  static std::string GetNameOf(const std::string& resourceName, int amount);

  void Pay() const override;
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;

  BOOST_DESCRIBE_CLASS(ResourceCrossMechanic, (BaseCrossMechanic), (resourceName, amount), (), ())

 private:
  void DisplayDoobers(SceneObject& origin) const;
};
