/*
 * Passes a spelled letter from the cell to the mechanic, by way of OnSpellOver and the overridable
 * TriggerEffect. Without a screen or a mechanic the routine ends at once.
 */
#include "crossword/mechanics/BaseCrossMechanicApplicator.h"

BaseCrossMechanicApplicator::BaseCrossMechanicApplicator(std::shared_ptr<ICrossMechanic> mechanic,
                                                         std::shared_ptr<CrossWord> word, ICrossSlot& slot)
    : m_mechanic(std::move(mechanic)), m_word(std::move(word)), m_slot(slot) {
  if (!m_mechanic) WarnOfInvalidField("mechanic");
}

std::shared_ptr<Sprite> BaseCrossMechanicApplicator::GetIcon() const {
  return m_mechanic ? m_mechanic->GetIcon() : nullptr;
}

Routine BaseCrossMechanicApplicator::OnSpellOver(Ref<ILevelScreen> screen) {
  if (screen) co_await TriggerEffect(screen);
}

Routine BaseCrossMechanicApplicator::TriggerEffect(Ref<ILevelScreen> screen) {
  // The mechanic gets a shared pointer, so the applicator lives on through the effect even if its
  // cell lets go of it.
  if (m_mechanic) co_await m_mechanic->TriggerEffect(shared_from_this(), screen);
}
