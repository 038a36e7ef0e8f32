#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Whether a loot table can still drop something. For one that does not exist it fails either way.
class LootTableValidPrerequisite : public BasePrerequisite {
 public:
  std::string name;
  bool valid = true;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(LootTableValidPrerequisite, (BasePrerequisite), (name, valid), (), ())
};
