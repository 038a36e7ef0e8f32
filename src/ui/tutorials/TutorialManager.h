#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

class BaseTutorial;
struct TutorialConfig;
struct TutorialsConfig;

/// Starts a tutorial when a screen asks for it and the player has not had it yet. Screens ask every time:
///
///   const Ref<BaseTutorial> tutorial = TutorialManager::instance().TryActivateTutorial("Blitz");
///   co_await Until([tutorial] { return !tutorial; });
class TutorialManager : public FeatureManager<TutorialManager, TutorialsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load tutorials config.";
  static constexpr const char* NO_CONFIG = "Cannot get config; config is not set.";

  static constexpr const char* FLAG_PREFIX = "Tutorial_";

  inline static Event<const std::string&> tutorialFinishedEvent;  ///< with its name

  // --- running
  /// Null while it runs already, once it is finished, and when its conditions fail.
  BaseTutorial* TryActivateTutorial(const std::string& tutorialName);
  void FinishTutorial(BaseTutorial& tutorial);
  void DestroyAllActiveTutorials();  ///< unfinished: they may run again
  void SkipAllTutorials();

  bool IsTutorialActive(const std::string& tutorialName) const;
  BaseTutorial* GetActiveTutorial(const std::string& tutorialName) const;
  int GetInescapableTutorialCount() const;
  bool IsAnyTutorialInescapable() const { return GetInescapableTutorialCount() > 0; }
  int GetInitializedTutorialCount() const;
  bool IsAnyTutorialInitialized() const { return GetInitializedTutorialCount() > 0; }

  // --- what the player has seen
  /// All count as finished while the manager is not ready.
  bool IsTutorialFinished(const std::string& tutorialName) const;
  bool IsTutorialFinished(const std::shared_ptr<TutorialConfig>& tutorialConfig) const;
  bool GetTutorialFlag(const TutorialConfig& tutorialConfig) const;
  bool SetTutorialFlag(const TutorialConfig& tutorialConfig, bool value);  ///< false without a save
  void SetAllTutorialFlags(bool value);
  bool HasCompletedFTUE() const;

  // --- configuration
  Prerequisites GetFTUEEndPrerequisites() const;
  std::vector<std::shared_ptr<TutorialConfig>> GetTutorialConfigs() const;
  std::shared_ptr<TutorialConfig> GetTutorialConfig(const std::string& tutorialName) const;

  BOOST_DESCRIBE_CLASS(TutorialManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void ClearState() override;

  void AddTutorialConfig(const std::shared_ptr<TutorialConfig>& tutorialConfig);
  int CountActiveTutorials(bool (BaseTutorial::*holds)() const) const;

  OrderedMap<std::string, std::shared_ptr<TutorialConfig>> m_tutorialConfigsByName;
  OrderedMap<std::string, Ref<BaseTutorial>> m_activeTutorials;
};
