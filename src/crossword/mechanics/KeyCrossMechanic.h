#pragma once

#include "crossword/mechanics/BaseCrossMechanic.h"

/// Keeps a word locked until the key's own cell is spelled over.
class KeyCrossMechanic : public BaseCrossMechanic {
 public:
  std::string GetLockName() const override { return "Lock_" + name; }
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;

  BOOST_DESCRIBE_CLASS(KeyCrossMechanic, (BaseCrossMechanic), (), (), ())
};
