#pragma once

#include <memory>

#include "modes/blitz/mechanics/BaseBlitzMechanic.h"

class IReward;

/// Shows a reward on its slot and pays it, once.
class RewardBlitzSlotMechanic : public BaseBlitzSlotMechanic {
 public:
  std::shared_ptr<IReward> reward;

  std::shared_ptr<Applicator> GetApplicator(std::shared_ptr<IBlitzSlotMechanic> mechanic,
                                            IBlitzSlot& slot) const override;
  Routine TriggerEffect(std::shared_ptr<Applicator> applicator, Ref<ILevelScreen> screen) const override;

  BOOST_DESCRIBE_CLASS(RewardBlitzSlotMechanic, (BaseBlitzSlotMechanic), (reward), (), ())
};

/// The same for a word. It shows in place of the first slot's reward, which is paid all the same.
class RewardBlitzWordMechanic : public BaseBlitzWordMechanic {
 public:
  std::shared_ptr<IReward> reward;

  std::shared_ptr<Applicator> GetApplicator(std::shared_ptr<IBlitzWordMechanic> mechanic,
                                            IBlitzSlot& word) const override;
  Routine TriggerEffect(std::shared_ptr<Applicator> applicator, Ref<ILevelScreen> screen) const override;
  bool OutlastsRun() const override;

  BOOST_DESCRIBE_CLASS(RewardBlitzWordMechanic, (BaseBlitzWordMechanic), (reward), (), ())
};
