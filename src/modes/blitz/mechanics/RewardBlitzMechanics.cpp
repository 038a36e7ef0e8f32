#include "modes/blitz/mechanics/RewardBlitzMechanics.h"

#include "content/audio/AudioManager.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/blitz/words/BlitzWordCell.h"

REGISTER_TYPE(RewardBlitzSlotMechanic)
REGISTER_TYPE(RewardBlitzWordMechanic)

namespace {

class BlitzSlotMechanicApplicator : public BaseBlitzSlotMechanicApplicator {
 public:
  using BaseBlitzMechanicApplicator::BaseBlitzMechanicApplicator;

 private:
  void ApplyInternal() override {
    cell()->SetReward(static_cast<RewardBlitzSlotMechanic&>(*mechanic()).reward);
  }
  void RemoveInternal() override { cell()->SetReward(nullptr); }
};

class BlitzWordMechanicApplicator : public BaseBlitzWordMechanicApplicator {
 public:
  using BaseBlitzMechanicApplicator::BaseBlitzMechanicApplicator;

 private:
  void ApplyInternal() override { Show(static_cast<RewardBlitzWordMechanic&>(*mechanic()).reward); }
  void RemoveInternal() override { Show(nullptr); }

  void Show(std::shared_ptr<IReward> reward) const {
    if (BlitzSlotCell* first = cell()->GetCell(0)) first->SetReward(std::move(reward));
  }
};

/// Its icons fly from the slot, if there is one.
bool TryPay(IReward* reward, BlitzSlotCell* slot) {
  if (!reward) {
    Log::Warning("Cannot apply reward; reward is null.", slot);
    return false;
  }
  reward->Apply(1, /*displayMessage=*/true, slot ? &slot->Owner() : nullptr);
  return true;
}

}  // namespace

auto RewardBlitzSlotMechanic::GetApplicator(std::shared_ptr<IBlitzSlotMechanic> mechanic,
                                            BlitzSlotCell& slot) const -> std::shared_ptr<Applicator> {
  return std::make_shared<BlitzSlotMechanicApplicator>(std::move(mechanic), slot);
}

Routine RewardBlitzSlotMechanic::TriggerEffect(std::shared_ptr<Applicator> applicator,
                                               Ref<BlitzLevelScreen>) const {
  BlitzSlotCell& slot = *applicator->cell();
  TryPay(reward.get(), &slot);
  slot.RemoveMechanic();
  co_await Seconds(TRIGGER_WAIT);
}

auto RewardBlitzWordMechanic::GetApplicator(std::shared_ptr<IBlitzWordMechanic> mechanic,
                                            BlitzWordCell& word) const -> std::shared_ptr<Applicator> {
  return std::make_shared<BlitzWordMechanicApplicator>(std::move(mechanic), word);
}

Routine RewardBlitzWordMechanic::TriggerEffect(std::shared_ptr<Applicator> applicator,
                                               Ref<BlitzLevelScreen>) const {
  BlitzWordCell& word = *applicator->cell();
  if (TryPay(reward.get(), word.GetCell(0)))
    AudioManager::instance().PlayEffect("Mechanic_Triggered_" + ClassName(*this));
  word.RemoveMechanic();
  co_await Seconds(TRIGGER_WAIT);
}
