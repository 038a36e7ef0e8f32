#pragma once

#include <memory>
#include <string>

#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"
#include "plate/mechanics/INamedMechanic.h"

class BlitzSlotCell;
class BlitzWordCell;
class IReward;
class SceneObject;
class Sprite;

/// What a letter slot or a whole target word carries until the word is spelled. One object of each name is
/// shared by all cells, so it keeps nothing of any of them.
class BaseBlitzMechanic : public INamedMechanic {
 public:
  static constexpr float TRIGGER_WAIT = 0.1f;  ///< seconds from one effect to the next

  std::string name;

  std::string GetName() const final { return name; }
  std::shared_ptr<Sprite> GetIcon() const;
  SceneObject* LoadAsset() const;

  BOOST_DESCRIBE_CLASS(BaseBlitzMechanic, (INamedMechanic), (name), (), ())
};

class IBlitzSlotMechanic : public BaseBlitzMechanic {
 public:
  using Cell = BlitzSlotCell;

  virtual void Show(BlitzSlotCell& slot, bool applied) const = 0;
  virtual Routine TriggerEffect(Ref<BlitzSlotCell> slot) const = 0;

  BOOST_DESCRIBE_CLASS(IBlitzSlotMechanic, (BaseBlitzMechanic), (), (), ())
};

class IBlitzWordMechanic : public BaseBlitzMechanic {
 public:
  using Cell = BlitzWordCell;

  virtual void Show(BlitzWordCell& word, bool applied) const = 0;
  virtual Routine TriggerEffect(Ref<BlitzWordCell> word) const = 0;

  BOOST_DESCRIBE_CLASS(IBlitzWordMechanic, (BaseBlitzMechanic), (), (), ())
};

/// Shows a reward on its slot and pays it, once.
class RewardBlitzSlotMechanic : public IBlitzSlotMechanic {
 public:
  std::shared_ptr<IReward> reward;

  void Show(BlitzSlotCell& slot, bool applied) const override;
  Routine TriggerEffect(Ref<BlitzSlotCell> slot) const override;

  BOOST_DESCRIBE_CLASS(RewardBlitzSlotMechanic, (IBlitzSlotMechanic), (reward), (), ())
};

/// The same for a word. It shows in place of the first slot's reward, which is paid all the same.
class RewardBlitzWordMechanic : public IBlitzWordMechanic {
 public:
  std::shared_ptr<IReward> reward;

  void Show(BlitzWordCell& word, bool applied) const override;
  Routine TriggerEffect(Ref<BlitzWordCell> word) const override;

  BOOST_DESCRIBE_CLASS(RewardBlitzWordMechanic, (IBlitzWordMechanic), (reward), (), ())
};
