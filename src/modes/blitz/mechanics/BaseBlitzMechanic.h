#pragma once

#include <memory>
#include <string>

#include "content/assets/SpriteManager.h"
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
  std::shared_ptr<Sprite> GetIcon() const override {
    return SpriteManager::instance().LoadPrefixedSprite("MechanicIcon_", name);
  }
  SceneObject* LoadAsset() const final { return MechanicManager::instance().LoadAsset(name); }

  BOOST_DESCRIBE_CLASS(BaseBlitzMechanic, (TInterface), (name), (), ())
};

/// Passes the spelled word on to its mechanic.
template <class TInterface>
class BaseBlitzMechanicApplicator
    : public BaseApplicator<TInterface>,
      public std::enable_shared_from_this<BaseBlitzMechanicApplicator<TInterface>> {
 public:
  using typename TInterface::Cell;
  using typename TInterface::Mechanic;

  BaseBlitzMechanicApplicator(std::shared_ptr<Mechanic> mechanic, Cell& cell)
      : m_mechanic(std::move(mechanic)), m_cell(cell) {}

  const std::shared_ptr<Mechanic>& mechanic() const final { return m_mechanic; }
  Cell* cell() const final { return m_cell.get(); }
  Routine OnWordSpelled(Ref<BlitzLevelScreen> screen) override {
    return screen && m_cell ? m_mechanic->TriggerEffect(this->shared_from_this(), screen) : Routine();
  }

 private:
  std::shared_ptr<Mechanic> m_mechanic;
  Ref<Cell> m_cell;
};

using BaseBlitzSlotMechanic = BaseBlitzMechanic<IBlitzSlotMechanic>;
using BaseBlitzWordMechanic = BaseBlitzMechanic<IBlitzWordMechanic>;
using BaseBlitzSlotMechanicApplicator = BaseBlitzMechanicApplicator<IBlitzSlotMechanicApplicator>;
using BaseBlitzWordMechanicApplicator = BaseBlitzMechanicApplicator<IBlitzWordMechanicApplicator>;
