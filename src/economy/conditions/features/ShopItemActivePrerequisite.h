#pragma once

#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// Whether the shop offers an item. For one that does not exist it fails either way.
class ShopItemActivePrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string name;
  bool active = true;

  BOOST_DESCRIBE_CLASS(ShopItemActivePrerequisite, (BaseValidatablePrerequisite), (name, active), (), ())

 private:
  bool IsComplete() const override { return IsSet(name, "name"); }
  bool Holds() const override;
  bool Force(bool passes) override;
};
