/*
 * Holds what blitz mechanics and their applicators have in common. A mechanic is known by its
 * name, and an applicator pairs it with a slot and turns a spelled word into the routine of the
 * mechanic's TriggerEffect. Both are templates over their interface, so the slot and word variants
 * share one implementation under the aliases at the end.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/effects/BaseApplicator.h"
#include "modes/blitz/mechanics/IBlitzMechanic.h"
#include "plate/mechanics/MechanicManager.h"

/// Its name leads to its icon and its looks.
template <class TInterface>
class BaseBlitzMechanic : public TInterface {
 public:
  static constexpr float TRIGGER_WAIT = 0.1f;  ///< seconds from one effect to the next

  std::string name;

  std::string GetName() const final { return name; }
  // The this-> is needed because LoadIcon comes from a base that depends on the template argument.
  std::shared_ptr<Sprite> GetIcon() const override { return this->LoadIcon(); }
  SceneObject* LoadAsset() const final { return MechanicManager::instance().LoadAsset(name); }

  BOOST_DESCRIBE_CLASS(BaseBlitzMechanic, (TInterface), (name), (), ())
};

/// Passes the spelled word on to its mechanic.
template <class TInterface>
class BaseBlitzMechanicApplicator
    : public BaseApplicator<TInterface>,
      public std::enable_shared_from_this<BaseBlitzMechanicApplicator<TInterface>> {
 public:
  using typename TInterface::Mechanic;

  BaseBlitzMechanicApplicator(std::shared_ptr<Mechanic> mechanic, IBlitzSlot& slot)
      : m_mechanic(std::move(mechanic)), m_slot(slot) {}

  const std::shared_ptr<Mechanic>& mechanic() const final { return m_mechanic; }
  IBlitzSlot* slot() const final { return m_slot.get(); }
  // Without a screen or slot the result is an empty routine. The applicator must be owned by a
  // shared_ptr, or shared_from_this throws.
  Routine OnWordSpelled(Ref<ILevelScreen> screen) override {
    return screen && m_slot ? m_mechanic->TriggerEffect(this->shared_from_this(), screen) : Routine();
  }

 private:
  std::shared_ptr<Mechanic> m_mechanic;
  Ref<IBlitzSlot> m_slot;
};

using BaseBlitzSlotMechanic = BaseBlitzMechanic<IBlitzSlotMechanic>;
using BaseBlitzWordMechanic = BaseBlitzMechanic<IBlitzWordMechanic>;
using BaseBlitzSlotMechanicApplicator = BaseBlitzMechanicApplicator<IBlitzSlotMechanicApplicator>;
using BaseBlitzWordMechanicApplicator = BaseBlitzMechanicApplicator<IBlitzWordMechanicApplicator>;
