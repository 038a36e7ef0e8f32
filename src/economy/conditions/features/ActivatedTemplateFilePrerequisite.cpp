/*
 * Passes when the match between the active event's template and the configured one agrees with
 * activated; a missing name or an inactive schedule fails first.
 */
#include "economy/conditions/features/ActivatedTemplateFilePrerequisite.h"

#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(ActivatedTemplateFilePrerequisite)

bool ActivatedTemplateFilePrerequisite::Check() const {
  if (!IsSet(templateFile, "templateFile")) return false;
  const auto& schedule = UserEventManager::instance().activatedSchedule();
  return schedule && schedule->IsActive() && (schedule->templateFile == templateFile) == activated;
}
