/*
 * Pays the reward that a slot or a word carries. Each mechanic makes an applicator that puts its
 * reward on the cell; TriggerEffect then pays it through TryPay, takes the mechanic off the cell
 * and waits for TRIGGER_WAIT.
 */
#include "modes/blitz/mechanics/RewardBlitzMechanics.h"

#include "content/audio/AudioManager.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"
#include "modes/blitz/BlitzRewards.h"

REGISTER_TYPE(RewardBlitzSlotMechanic)
REGISTER_TYPE(RewardBlitzWordMechanic)

namespace {

/// Shows the reward while it is applied.
template <class TBase, class TMechanic>
class RewardApplicator : public TBase {
 public:
  using TBase::TBase;

 private:
  void ApplyInternal() override {
    this->slot()->SetReward(static_cast<TMechanic&>(*this->mechanic()).reward);
  }
  void RemoveInternal() override { this->slot()->SetReward(nullptr); }
};

using BlitzSlotMechanicApplicator =
    RewardApplicator<BaseBlitzSlotMechanicApplicator, RewardBlitzSlotMechanic>;
using BlitzWordMechanicApplicator =
    RewardApplicator<BaseBlitzWordMechanicApplicator, RewardBlitzWordMechanic>;

// False means that nothing was paid because the reward is null; callers remove the mechanic either
// way.
bool TryPay(IReward* reward, const IBlitzSlot& slot) {
  if (!reward) {
    Log::Warning("Cannot apply reward; reward is null.");
    return false;
  }
  reward->Apply(1, /*displayMessage=*/true, slot.GetDooberOrigin());
  return true;
}

}  // namespace

auto RewardBlitzSlotMechanic::GetApplicator(std::shared_ptr<IBlitzSlotMechanic> mechanic,
                                            IBlitzSlot& slot) const -> std::shared_ptr<Applicator> {
  return std::make_shared<BlitzSlotMechanicApplicator>(std::move(mechanic), slot);
}

Routine RewardBlitzSlotMechanic::TriggerEffect(std::shared_ptr<Applicator> applicator,
                                               Ref<ILevelScreen>) const {
  // The routine holds the applicator by value, so it outlives RemoveMechanic, in which the carrier
  // drops its own pointer.
  IBlitzSlot& slot = *applicator->slot();
  TryPay(reward.get(), slot);
  slot.RemoveMechanic();
  co_await Seconds(TRIGGER_WAIT);
}

auto RewardBlitzWordMechanic::GetApplicator(std::shared_ptr<IBlitzWordMechanic> mechanic,
                                            IBlitzSlot& word) const -> std::shared_ptr<Applicator> {
  return std::make_shared<BlitzWordMechanicApplicator>(std::move(mechanic), word);
}

Routine RewardBlitzWordMechanic::TriggerEffect(std::shared_ptr<Applicator> applicator,
                                               Ref<ILevelScreen>) const {
  IBlitzSlot& word = *applicator->slot();
  // The sound belongs to a payment, so a null reward stays silent.
  if (TryPay(reward.get(), word)) AudioManager::instance().PlayEffect(GetTriggerSoundName());
  word.RemoveMechanic();
  co_await Seconds(TRIGGER_WAIT);
}

// False for a null reward and for one derived from BaseBlitzReward, where the cast succeeds; true
// for the rest.
bool RewardBlitzWordMechanic::OutlastsRun() const {
  return reward && !dynamic_cast<const BaseBlitzReward*>(reward.get());
}
