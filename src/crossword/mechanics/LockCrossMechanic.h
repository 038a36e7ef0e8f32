#pragma once

#include "crossword/mechanics/BaseCrossMechanic.h"
#include "crossword/mechanics/BaseCrossMechanicApplicator.h"

class KeyCrossMechanicApplicator;

/// No word through its cell can be spelled. It opens with its key, or with a hint on its cell.
class LockCrossMechanic : public BaseCrossMechanic {
 public:
  std::string color;  ///< for those who read the configuration: the looks go by the name

  std::shared_ptr<ICrossMechanicApplicator> GetApplicator(std::shared_ptr<ICrossMechanic> mechanic,
                                                          std::shared_ptr<CrossWord> word,
                                                          ICrossSlot& slot) const override;
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;
  bool IsBlocking() const override { return true; }

  BOOST_DESCRIBE_CLASS(LockCrossMechanic, (BaseCrossMechanic), (color), (), ())
};

class LockCrossMechanicApplicator : public BaseCrossMechanicApplicator {
 public:
  using BaseCrossMechanicApplicator::BaseCrossMechanicApplicator;

  std::weak_ptr<KeyCrossMechanicApplicator> keyMechanicApplicator;  ///< none unless a key has placed it
};
