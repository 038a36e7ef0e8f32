#pragma once

#include <memory>
#include <string>

#include "foundation/managers/FeatureManager.h"
#include "plate/mechanics/INamedMechanic.h"
#include "plate/mechanics/MechanicFamily.h"

class IBlitzSlotMechanic;
class IBlitzWordMechanic;
class ICrossMechanic;
class IPuzzleSlotMechanic;
class IPuzzleTileMechanic;
class IScreenMechanic;

struct MechanicsConfig {
  int scorePerGoal = 0;  ///< what a goal of the puzzle mode is worth
  MechanicList screenMechanics;
  MechanicList blitzWordMechanics, blitzSlotMechanics;
  MechanicList puzzleSlotMechanics, puzzleTileMechanics;
  MechanicList crossMechanics;

  BOOST_DESCRIBE_CLASS(MechanicsConfig, (),
                       (scorePerGoal, screenMechanics, blitzWordMechanics, blitzSlotMechanics,
                        puzzleSlotMechanics, puzzleTileMechanics, crossMechanics),
                       (), ())
};

/// Every mechanic of the game, by family and name. There is one of each, shared by all who use it.
///
///   std::shared_ptr<ICrossMechanic> key = MechanicManager::instance().GetCrossMechanic("Key1");
///
/// The lookups give none, with a warning, for an unknown name. They are templates so that only their callers
/// need to know a mode's interface.
class MechanicManager : public FeatureManager<MechanicManager, MechanicsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load mechanics config.";

  template <class T = IScreenMechanic>
  std::shared_ptr<T> GetScreenMechanic(const std::string& mechanicName) const {
    return std::dynamic_pointer_cast<T>(m_screenMechanics.Get(mechanicName));
  }
  template <class T = IBlitzWordMechanic>
  std::shared_ptr<T> GetBlitzWordMechanic(const std::string& mechanicName) const {
    return std::dynamic_pointer_cast<T>(m_blitzWordMechanics.Get(mechanicName));
  }
  template <class T = IBlitzSlotMechanic>
  std::shared_ptr<T> GetBlitzSlotMechanic(const std::string& mechanicName) const {
    return std::dynamic_pointer_cast<T>(m_blitzSlotMechanics.Get(mechanicName));
  }
  template <class T = IPuzzleSlotMechanic>
  std::shared_ptr<T> GetPuzzleSlotMechanic(const std::string& mechanicName) const {
    return std::dynamic_pointer_cast<T>(m_puzzleSlotMechanics.Get(mechanicName));
  }
  template <class T = IPuzzleTileMechanic>
  std::shared_ptr<T> GetPuzzleTileMechanic(const std::string& mechanicName) const {
    return std::dynamic_pointer_cast<T>(m_puzzleTileMechanics.Get(mechanicName));
  }
  template <class T = ICrossMechanic>
  std::shared_ptr<T> GetCrossMechanic(const std::string& mechanicName) const {
    return std::dynamic_pointer_cast<T>(m_crossMechanics.Get(mechanicName));
  }

  int GetScorePerGoal() const { return m_config ? m_config->scorePerGoal : 0; }

  /// A pooled copy of what the mechanic looks like: the template that the table of sprites names under
  /// "MechanicPrefab_" and its name. Null for one without such an entry.
  SceneObject* LoadAsset(const std::string& mechanicName) const;

  BOOST_DESCRIBE_CLASS(MechanicManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  void ClearFamilies();
  void FillFamilies();

  MechanicFamily m_screenMechanics{"screen", *this};
  MechanicFamily m_blitzWordMechanics{"blitz word", *this}, m_blitzSlotMechanics{"blitz slot", *this};
  MechanicFamily m_puzzleSlotMechanics{"puzzle slot", *this}, m_puzzleTileMechanics{"puzzle tile", *this};
  MechanicFamily m_crossMechanics{"cross", *this};
};
