/*
 * Decides which tutorials may run, creates them as components and remembers which are finished.
 * Reading the configuration indexes it by name and gives each entry an extra condition that it is
 * unfinished. TryActivateTutorial checks the conditions and keeps a Ref to the new component,
 * which later comes back through FinishTutorial. Being finished is a user flag, so it outlives the
 * component, whereas a tutorial destroyed early leaves no flag.
 */
#include "ui/tutorials/TutorialManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/conditions/features/TutorialFinishedPrerequisite.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "ui/tutorials/BaseTutorial.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_FEATURE(TutorialManager)

using PrerequisiteHelper::CheckPrerequisites;

// --- start-up

void TutorialManager::ReadConfig() {
  for (const auto& tutorialConfig : m_config->tutorials)
    if (tutorialConfig) AddTutorialConfig(tutorialConfig);
}

void TutorialManager::ClearState() {
  DestroyAllActiveTutorials();
}

void TutorialManager::AddTutorialConfig(const std::shared_ptr<TutorialConfig>& tutorialConfig) {
  // With two entries of one name, the first is the one found by name.
  if (!m_tutorialConfigsByName.contains(tutorialConfig->name))
    m_tutorialConfigsByName[tutorialConfig->name] = tutorialConfig;

  // Through this condition the ordinary prerequisite check in TryActivateTutorial also turns away
  // finished tutorials.
  const auto unfinished = std::make_shared<TutorialFinishedPrerequisite>();
  unfinished->name = tutorialConfig->name;
  unfinished->finished = false;
  tutorialConfig->prereqs.push_back(unfinished);
}

// --- running

BaseTutorial* TutorialManager::TryActivateTutorial(const std::string& tutorialName) {
  if (!IsReady()) return nullptr;
  const auto tutorialConfig = GetTutorialConfig(tutorialName);
  if (!tutorialConfig) {
    Log::Warning("Cannot activate tutorial; missing tutorial config " + tutorialName, this);
    return nullptr;
  }
  if (IsTutorialActive(tutorialName) || !CheckPrerequisites(tutorialConfig->prereqs)) return nullptr;

  const Type* type = Type::Find(tutorialConfig->typeName);
  // The type name comes from configuration, so it must prove to be a creatable BaseTutorial before
  // the static_cast below.
  if (!type || !type->makeComponent || !type->Is(TypeOf<BaseTutorial>())) {
    Log::Warning("Cannot activate tutorial; invalid tutorial type " + tutorialConfig->typeName, this);
    return nullptr;
  }
  auto& tutorial = static_cast<BaseTutorial&>(Owner().AddComponent(*type));
  // Has to happen before the component's first frame, as OnStart does nothing without a
  // configuration.
  tutorial.Populate(tutorialConfig);
  m_activeTutorials[tutorialName] = tutorial;
  return &tutorial;
}

void TutorialManager::FinishTutorial(BaseTutorial& tutorial) {
  // A copy of the shared pointer, so the name can still be used after the tutorial is told to go.
  const auto tutorialConfig = tutorial.config();
  if (!tutorialConfig) return;

  // Flag, save and removal come before the event, so listeners find the tutorial finished and no
  // longer active.
  SetTutorialFlag(*tutorialConfig, true);
  SessionManager::instance().SaveUserImmediately();
  m_activeTutorials.erase(tutorialConfig->name);
  tutorial.Destroy();
  tutorialFinishedEvent(tutorialConfig->name);
}

/// At once: one that lasted until the end of the frame could still open its dialog.
void TutorialManager::DestroyAllActiveTutorials() {
  // The map is emptied before the loop, so whatever runs during destruction sees no active
  // tutorials and cannot disturb the iteration.
  for (const auto& [name, tutorial] : std::exchange(m_activeTutorials, {}))
    if (tutorial) tutorial->DestroyNow();
}

void TutorialManager::SkipAllTutorials() {
  // Running tutorials go first, without OnFinished: nothing is tracked and tutorialFinishedEvent
  // is not raised for them.
  DestroyAllActiveTutorials();
  SetAllTutorialFlags(true);
  SessionManager::instance().SaveUserImmediately();
}

bool TutorialManager::IsTutorialActive(const std::string& tutorialName) const {
  return GetActiveTutorial(tutorialName) != nullptr;
}

BaseTutorial* TutorialManager::GetActiveTutorial(const std::string& tutorialName) const {
  const auto found = m_activeTutorials.find(tutorialName);
  // A tutorial that destroyed itself leaves its entry behind with an empty Ref. That reads as null
  // here, so it counts as inactive and the name can be activated again, which overwrites the
  // entry.
  return found == m_activeTutorials.end() ? nullptr : found->second.get();
}

int TutorialManager::GetInescapableTutorialCount() const {
  return CountActiveTutorials(&BaseTutorial::IsInescapable);
}

int TutorialManager::GetInitializedTutorialCount() const {
  return CountActiveTutorials(&BaseTutorial::initialized);
}

int TutorialManager::CountActiveTutorials(bool (BaseTutorial::*holds)() const) const {
  int count = 0;
  // Entries of tutorials that are already gone are passed over.
  for (const auto& [name, tutorial] : m_activeTutorials)
    if (tutorial && (*tutorial.*holds)()) ++count;
  return count;
}

// --- what the player has seen

bool TutorialManager::IsTutorialFinished(const std::string& tutorialName) const {
  return IsTutorialFinished(GetTutorialConfig(tutorialName));
}

bool TutorialManager::IsTutorialFinished(const std::shared_ptr<TutorialConfig>& tutorialConfig) const {
  if (!IsReady()) return true;
  if (!tutorialConfig) Log::Warning("Tutorial config is null.", this);
  // Without a configuration the answer is false, so an unknown name counts as unfinished once the
  // manager is ready.
  return tutorialConfig && GetTutorialFlag(*tutorialConfig);
}

bool TutorialManager::GetTutorialFlag(const TutorialConfig& tutorialConfig) const {
  return UserManager::instance().GetFlag(FLAG_PREFIX + tutorialConfig.name);
}

bool TutorialManager::SetTutorialFlag(const TutorialConfig& tutorialConfig, bool value) {
  return UserManager::instance().SetFlag(FLAG_PREFIX + tutorialConfig.name, value);
}

void TutorialManager::SetAllTutorialFlags(bool value) {
  // Goes through the configured list, so flags of tutorials that are not in it stay as they are.
  for (const auto& tutorialConfig : GetTutorialConfigs())
    if (tutorialConfig) SetTutorialFlag(*tutorialConfig, value);
}

bool TutorialManager::HasCompletedFTUE() const {
  // False without a configuration, whereas IsTutorialFinished says true while the manager is not
  // ready.
  return m_config && CheckPrerequisites(m_config->ftueEndPrereqs);
}

// --- configuration

Prerequisites TutorialManager::GetFTUEEndPrerequisites() const {
  return GetConfig() ? m_config->ftueEndPrereqs : Prerequisites();
}

std::vector<std::shared_ptr<TutorialConfig>> TutorialManager::GetTutorialConfigs() const {
  if (!GetConfig()) return {};
  return m_config->tutorials;
}

std::shared_ptr<TutorialConfig> TutorialManager::GetTutorialConfig(const std::string& tutorialName) const {
  // An empty name gets its own warning, apart from that for an unknown one.
  if (tutorialName.empty()) {
    Log::Warning("Cannot get tutorial config; tutorialName is null or empty.", this);
    return nullptr;
  }
  const auto found = m_tutorialConfigsByName.find(tutorialName);
  if (found != m_tutorialConfigsByName.end()) return found->second;
  Log::Warning("Cannot find tutorial config by name " + tutorialName + ".", this);
  return nullptr;
}
