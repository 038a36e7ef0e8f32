/*
 * Finds a mechanic's pictures by its name and carries out the two reward mechanics. Show puts the
 * reward on a slot or takes it off; TriggerEffect pays it, takes the mechanic off its cell and
 * waits a moment before the caller goes on. A word has no reward display of its own and borrows
 * that of its first slot.
 */
#include "modes/blitz/words/BlitzMechanics.h"

#include "content/assets/SpriteManager.h"
#include "content/audio/AudioManager.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"
#include "modes/blitz/words/BlitzWordCell.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(BaseBlitzMechanic)
REGISTER_TYPE(IBlitzSlotMechanic)
REGISTER_TYPE(IBlitzWordMechanic)
REGISTER_TYPE(RewardBlitzSlotMechanic)
REGISTER_TYPE(RewardBlitzWordMechanic)

/// Its icons fly from the slot, if there is one.
static bool TryPay(IReward* reward, BlitzSlotCell* slot) {
  if (!reward) {
    Log::Warning("Cannot apply reward; reward is null.", slot);
    return false;
  }
  reward->Apply(1, /*displayMessage=*/true, slot ? &slot->Owner() : nullptr);
  return true;
}

std::shared_ptr<Sprite> BaseBlitzMechanic::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("MechanicIcon_", name);
}

SceneObject* BaseBlitzMechanic::LoadAsset() const {
  return MechanicManager::instance().LoadAsset(name);
}

void RewardBlitzSlotMechanic::Show(BlitzSlotCell& slot, bool applied) const {
  slot.SetReward(applied ? reward : nullptr);
}

Routine RewardBlitzSlotMechanic::TriggerEffect(Ref<BlitzSlotCell> slot) const {
  TryPay(reward.get(), slot.get());
  // Removed before the wait, so a routine that is stopped during it leaves no paid reward behind.
  slot->mechanicApplicator.Remove();
  co_await Seconds(TRIGGER_WAIT);
}

void RewardBlitzWordMechanic::Show(BlitzWordCell& word, bool applied) const {
  if (BlitzSlotCell* first = word.GetCell(0)) first->SetReward(applied ? reward : nullptr);
}

Routine RewardBlitzWordMechanic::TriggerEffect(Ref<BlitzWordCell> word) const {
  // A missing reward plays no sound, but the mechanic still comes off the word.
  if (TryPay(reward.get(), word->GetCell(0)))
    AudioManager::instance().PlayEffect("Mechanic_Triggered_" + ClassName(*this));
  word->mechanicApplicator.Remove();
  co_await Seconds(TRIGGER_WAIT);
}
