#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Routine.h"
#include "plate/level/IForceableLevel.h"

class IScreenMechanic;
class IScreenMechanicApplicator;
class PlateTile;
struct AlphaEntry;

enum class LevelScreenState {
  None,     ///< no level is on the screen
  Loading,  ///< a level is being set up: what a saved one has already seen is neither counted again nor heard
  Playing,
  Won,
  Lost,
};

/// The running level, as mechanics, items, panels and dialogs see it, whatever its mode.
class ILevelScreen : public virtual IForceableLevel {
 public:
  virtual LevelScreenState state() const = 0;
  bool IsReplaying() const { return state() == LevelScreenState::Loading; }
  virtual int movesLeft() const = 0;
  virtual int score() const = 0;

  virtual RoutineHandle StartRoutine(Routine routine) const = 0;  ///< it stops with the screen
  virtual void ApplyMechanic(std::shared_ptr<IScreenMechanic> mechanic) = 0;
  virtual void RemoveMechanic(std::shared_ptr<IScreenMechanicApplicator> mechanicApplicator) = 0;

  virtual int GetSpelledWordLength() const = 0;
  virtual int GetSpelledWordPoints() const = 0;

  /// Neither goes below 0.
  virtual void ModifyMovesLeft(int delta) = 0;
  virtual void ModifyScore(int delta) = 0;

  /// Null on a screen without a plate.
  virtual const std::vector<Ref<PlateTile>>* GetTiles() const = 0;
  virtual const std::vector<Ref<PlateTile>>* GetSelectedTiles() const = 0;
  virtual const std::vector<std::shared_ptr<AlphaEntry>>* GetPlateLetters() const = 0;
  virtual Routine TryRerollPlate() = 0;  ///< fails on a screen that deals no new plates

  virtual void QuitLevel() = 0;
  virtual void ShowExtraWords() = 0;

  virtual bool CanUseHint() = 0;
  virtual bool TryGenerateHint() = 0;

  virtual std::string GetCurrentLevelName() const = 0;  ///< empty unless the mode names its levels
  virtual bool HasDebugButtons() const = 0;             ///< in its menu, in development builds
};
