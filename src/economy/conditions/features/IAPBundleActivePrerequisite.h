#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Whether a bundle is on sale for real money. For one that does not exist it fails either way.
class IAPBundleActivePrerequisite : public BasePrerequisite {
 public:
  std::string name;
  bool active = true;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(IAPBundleActivePrerequisite, (BasePrerequisite), (name, active), (), ())
};
