#pragma once

#include "crossword/mechanics/BaseCrossMechanic.h"

/// No word through its cell can be spelled. It opens with its key, or with a hint on its cell.
class LockCrossMechanic : public BaseCrossMechanic {
 public:
  std::string color;  ///< for those who read the configuration: the looks go by the name

  bool IsBlocking() const override { return true; }
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;

  BOOST_DESCRIBE_CLASS(LockCrossMechanic, (BaseCrossMechanic), (color), (), ())
};
