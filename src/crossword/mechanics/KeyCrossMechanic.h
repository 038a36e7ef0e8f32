#pragma once

#include "crossword/mechanics/BaseCrossMechanic.h"
#include "crossword/mechanics/BaseCrossMechanicApplicator.h"

/// Keeps a word locked until the key's own cell is spelled over. Its locks are the mechanic named "Lock_" and
/// the key's name.
class KeyCrossMechanic : public BaseCrossMechanic {
 public:
  static constexpr float TRIGGER_WAIT = 0.08f;  ///< seconds from one lock to the next

  std::shared_ptr<ICrossMechanicApplicator> GetApplicator(std::shared_ptr<ICrossMechanic> mechanic,
                                                          std::shared_ptr<CrossWord> word,
                                                          ICrossSlot& slot) const override;
  /// Sets off whatever lies on the guarded word, not only its locks.
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;
  std::string GetLockName() const override { return "Lock_" + name; }

  BOOST_DESCRIBE_CLASS(KeyCrossMechanic, (BaseCrossMechanic), (), (), ())
};

/// Its slot is the key's cell, its word the guarded one.
class KeyCrossMechanicApplicator : public BaseCrossMechanicApplicator {
 public:
  using BaseCrossMechanicApplicator::BaseCrossMechanicApplicator;

  /// Shows the player what stands in the way, and then what opens it.
  Routine AnimateKeyAndLockFidget();

 protected:
  void ApplyInternal() override;

 private:
  void LockWord();
};
