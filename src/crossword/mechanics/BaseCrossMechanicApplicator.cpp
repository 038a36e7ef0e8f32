#include "crossword/mechanics/BaseCrossMechanicApplicator.h"

#include "content/animation/QuorvaAnimator.h"
#include "crossword/grid/CrossSlotCell.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

BaseCrossMechanicApplicator::BaseCrossMechanicApplicator(std::shared_ptr<ICrossMechanic> mechanic,
                                                         std::shared_ptr<CrossWord> word, CrossSlotCell& slot)
    : m_mechanic(std::move(mechanic)), m_word(std::move(word)), m_slot(slot) {
  if (!m_mechanic)
    Log::Warning("Cannot apply " + ClassName(*this) + "; \"mechanic\" field is invalid.", &slot);
}

void BaseCrossMechanicApplicator::Apply() {
  if (m_applied) return Log::Warning("Cannot apply; already applied.", slot());
  ApplyInternal();
  AnimateAppear();
  m_applied = true;
}

void BaseCrossMechanicApplicator::Remove() {
  if (!m_applied) return Log::Warning("Cannot remove; not applied.", slot());
  RemoveInternal();
  AnimateDisappear();
  m_applied = false;
}

std::shared_ptr<Sprite> BaseCrossMechanicApplicator::GetIcon() const {
  return m_mechanic ? m_mechanic->GetIcon() : nullptr;
}

SceneObject* BaseCrossMechanicApplicator::LoadAsset() {
  SceneObject* object = m_mechanic ? m_mechanic->LoadAsset() : nullptr;
  m_mechanicAnimator = object ? object->GetComponent<QuorvaAnimator>() : nullptr;
  return object;
}

Routine BaseCrossMechanicApplicator::OnSpellOver(Ref<BaseCrossLevelScreen> screen) {
  if (screen) co_await TriggerEffect(screen);
}

Routine BaseCrossMechanicApplicator::TriggerEffect(Ref<BaseCrossLevelScreen> screen) {
  if (m_mechanic) co_await m_mechanic->TriggerEffect(shared_from_this(), screen);
}

void BaseCrossMechanicApplicator::SetAnimatorTrigger(std::string_view trigger) const {
  if (m_mechanicAnimator) m_mechanicAnimator->SetTrigger(trigger);
}
