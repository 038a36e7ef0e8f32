/*
 * Fetches the mechanic's object and remembers its animator, to which the triggers are sent.
 */
#include "content/animation/QuorvaAnimator.h"
#include "crossword/mechanics/BaseCrossMechanicApplicator.h"
#include "engine/scene/SceneObject.h"

SceneObject* BaseCrossMechanicApplicator::LoadAsset() {
  SceneObject* object = m_mechanic ? m_mechanic->LoadAsset() : nullptr;
  // Cleared when there is no object, so that no trigger reaches an earlier one.
  m_mechanicAnimator = object ? object->GetComponent<QuorvaAnimator>() : nullptr;
  return object;
}

void BaseCrossMechanicApplicator::SetAnimatorTrigger(std::string_view trigger) const {
  if (m_mechanicAnimator) m_mechanicAnimator->SetTrigger(trigger);
}
