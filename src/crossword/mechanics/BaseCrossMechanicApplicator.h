#pragma once

#include <string_view>

#include "crossword/mechanics/ICrossMechanicApplicator.h"

class QuorvaAnimator;

/// Animates a mechanic's object on its cell, and passes a spelled letter on to the mechanic.
class BaseCrossMechanicApplicator : public ICrossMechanicApplicator,
                                    public std::enable_shared_from_this<BaseCrossMechanicApplicator> {
 public:
  BaseCrossMechanicApplicator(std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word,
                              CrossSlotCell& slot);

  const std::shared_ptr<ICrossMechanic>& mechanic() const final { return m_mechanic; }
  CrossSlotCell* slot() const final { return m_slot.get(); }
  const std::shared_ptr<CrossWord>& word() const final { return m_word; }

  bool applied() const final { return m_applied; }
  void Apply() final;
  void Remove() final;

  std::shared_ptr<Sprite> GetIcon() const final;
  SceneObject* LoadAsset() final;
  Routine OnSpellOver(Ref<BaseCrossLevelScreen> screen) override;

  virtual void AnimateAppear() { SetAnimatorTrigger("CrossMechanicActivate"); }
  virtual void AnimateDisappear() { SetAnimatorTrigger("CrossMechanicDeactivate"); }
  virtual void AnimateFidget() { SetAnimatorTrigger("CrossMechanicFidget"); }

 protected:
  virtual void ApplyInternal() {}
  virtual void RemoveInternal() {}
  virtual Routine TriggerEffect(Ref<BaseCrossLevelScreen> screen);

 private:
  void SetAnimatorTrigger(std::string_view trigger) const;

  std::shared_ptr<ICrossMechanic> m_mechanic;
  std::shared_ptr<CrossWord> m_word;
  Ref<CrossSlotCell> m_slot;
  Ref<QuorvaAnimator> m_mechanicAnimator;
  bool m_applied = false;
};
