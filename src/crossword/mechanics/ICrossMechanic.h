#pragma once

#include <memory>

#include "crossword/mechanics/ICrossSlot.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/INamedMechanic.h"

class Sprite;

/// Something that lies on a cell of the crossword and acts when a word is spelled over it: a key, a lock, a
/// gem. All cells share the one mechanic of a name.
///
/// What it does to the level and to the player is said here as data, for CrosswordPlay to act on at once. The
/// rest is what the player sees of it, and has its home on the cell, in its applicator.
class ICrossMechanic : public INamedMechanic {
 public:
  // --- by the rules
  virtual bool IsBlocking() const = 0;  ///< the words through its cell can't be spelled
  /// Of a key: the mechanic with which it locks its word until it is set off, as then all is that lies there.
  /// Empty for all others.
  virtual std::string GetLockName() const = 0;
  bool IsKey() const { return !GetLockName().empty(); }
  virtual void Pay() const = 0;  ///< what the player gets for it

  // --- what is seen
  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  /// What a cell shows of it, from the pool; null when it has no looks.
  virtual SceneObject* LoadAsset() const = 0;
  /// `word` is the one that the level names the mechanic for. It need not run through the cell.
  virtual std::shared_ptr<ICrossMechanicApplicator> GetApplicator(std::shared_ptr<ICrossMechanic> mechanic,
                                                                  std::shared_ptr<CrossWord> word,
                                                                  ICrossSlot& slot) const = 0;
  /// How it leaves its cell.
  virtual Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                Ref<ILevelScreen> screen) const = 0;

  BOOST_DESCRIBE_CLASS(ICrossMechanic, (INamedMechanic), (), (), ())
};
