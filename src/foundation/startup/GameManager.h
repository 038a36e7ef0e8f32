#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/managers/BaseManager.h"

class GameBackgroundPanel;
class KeyboardShortcuts;

/// Starts the game from the first scene, and restarts it: drives the other managers through their steps, one
/// after another, while the loading panel shows how far it is. The managers hang under its object.
///
///   auto& game = GameManager::instance();
///   game.StartRoutine(game.SoftRestart(true));
class GameManager : public BaseManager<GameManager> {
 public:
  enum class ManagerMethodName { None, PreInitialize, Initialize, Reset };

  /// One step of a start-up or a restart.
  struct ManagerAction {
    std::string managerType;  ///< the class's name
    ManagerMethodName methodName = ManagerMethodName::None;
    std::optional<bool> methodParameters;
    bool trackStat = false;  ///< analytics hears when it ended
  };
  using Batch = std::vector<ManagerAction>;

  static constexpr size_t MAX_ANALYTICS_LOGS = 10;

  /// Destroy hooks that would look up a manager, and so make it anew, return at once while this holds.
  inline static bool quitting = false;
  bool initializing = false;
  bool restarting = false;
  int currentStep = 0, totalSteps = 0;      ///< finished and announced since the start or the last PreRestart
  std::vector<std::string> analyticsLogs;   ///< the last ones, for the debug display
  Ref<GameBackgroundPanel> gameBackground;  ///< shown until the interface is there

  /// Start-up has finished and no restart runs: the gate of all per-frame work.
  static bool IsReady();

  void OnCreate() override;
  void OnStart() override;
  Routine OnAppQuit() override;
  void OnDestroyed() override;

  /// Marks a restart as under way and brings the loading panel back.
  Routine PreRestart();
  /// Resets the managers that hold the player's state; the scene stays.
  Routine SoftRestart(bool resetSession = false);
  /// Begins anew with the first scene; with `updateDLC`, also with the content packs. The call itself ends
  /// a start-up or a restart that is under way.
  Routine HardRestart(bool updateDLC = false);

  /// Ends a start-up or a restart that is under way where it is: for whoever begins another, or blocks the
  /// game.
  void Halt();

  /// One step: ends with the manager's routine, or when the manager gives up.
  Routine InvokeManagerInstanceMethod(std::string managerType, std::string methodName,
                                      std::optional<bool> methodParameters);

  void AddAnalyticsLogs(std::string logMessage);

  BOOST_DESCRIBE_CLASS(GameManager, (BaseManager), (gameBackground), (), ())

 private:
  void OnSingletonBehaviourAdded(Component& instance);
  Routine Initialize();
  void FinishInitializing();
  Routine BeginRestart();
  Routine ReloadFirstScene(bool updateDLC);
  Routine ExecuteManagerActions(Batch actions);
  Routine ExecuteManagerAction(ManagerAction action);
  Routine OfferWhenMainPageIsFree();
  bool TryDisplayInterstitial();

  Ref<KeyboardShortcuts> m_keyboardShortcuts;
  /// The classes that are never hung under this object.
  std::vector<std::string> m_singletonBlacklist{"ContentPackManager", "GameManager", "InputManager",
                                                "LogManager"};
};
BOOST_DESCRIBE_ENUM(GameManager::ManagerMethodName, None, PreInitialize, Initialize, Reset)
