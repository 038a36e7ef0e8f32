/*
 * Joins one mechanic, the word it is named for and the slot it lies on. Applying and removing it
 * play the appear and disappear animations on the object that LoadAsset fetched. Spelling over it
 * goes to the mechanic instead.
 */
#pragma once

#include <string_view>

#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "economy/effects/BaseApplicator.h"

class QuorvaAnimator;

/// Animates a mechanic's object on its cell, and passes a spelled letter on to the mechanic.
class BaseCrossMechanicApplicator : public BaseApplicator<ICrossMechanicApplicator>,
                                    public std::enable_shared_from_this<BaseCrossMechanicApplicator> {
 public:
  // Create it with std::make_shared, as BaseCrossMechanic::GetApplicator does: TriggerEffect calls
  // shared_from_this(), which throws when no shared pointer owns the object.
  BaseCrossMechanicApplicator(std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word,
                              ICrossSlot& slot);

  const std::shared_ptr<ICrossMechanic>& mechanic() const final { return m_mechanic; }
  ICrossSlot* slot() const final { return m_slot.get(); }
  const std::shared_ptr<CrossWord>& word() const final { return m_word; }

  std::shared_ptr<Sprite> GetIcon() const final;
  SceneObject* LoadAsset() final;
  Routine OnSpellOver(Ref<ILevelScreen> screen) override;

  virtual void AnimateAppear() { SetAnimatorTrigger("CrossMechanicActivate"); }
  virtual void AnimateDisappear() { SetAnimatorTrigger("CrossMechanicDeactivate"); }
  void AnimateFidget() override { SetAnimatorTrigger("CrossMechanicFidget"); }

 protected:
  void ApplyInternal() override { AnimateAppear(); }
  void RemoveInternal() override { AnimateDisappear(); }
  virtual Routine TriggerEffect(Ref<ILevelScreen> screen);

 private:
  void SetAnimatorTrigger(std::string_view trigger) const;

  std::shared_ptr<ICrossMechanic> m_mechanic;
  std::shared_ptr<CrossWord> m_word;
  Ref<ICrossSlot> m_slot;
  // Set by LoadAsset. Until then, or when the object has no animator, triggers are dropped without
  // a word.
  Ref<QuorvaAnimator> m_mechanicAnimator;
};
