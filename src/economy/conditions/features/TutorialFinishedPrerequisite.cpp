/*
 * Compares a tutorial's finished state with the wanted one, and forces it by setting the
 * tutorial's flag.
 */
#include "economy/conditions/features/TutorialFinishedPrerequisite.h"

#include "engine/core/Describe.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(TutorialFinishedPrerequisite)

bool TutorialFinishedPrerequisite::Holds() const {
  return TutorialManager::instance().IsTutorialFinished(name) == finished;
}

bool TutorialFinishedPrerequisite::Force(bool passes) {
  auto& tutorials = TutorialManager::instance();
  const auto tutorial = tutorials.GetTutorialConfig(name);
  // With finished = false, passing clears the flag and failing sets it.
  return tutorial && tutorials.SetTutorialFlag(*tutorial, passes ? finished : !finished);
}
