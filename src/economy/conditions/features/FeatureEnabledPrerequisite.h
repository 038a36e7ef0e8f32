#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Whether a feature is open, by the conditions in its own document.
class FeatureEnabledPrerequisite : public BasePrerequisite {
 public:
  std::string config;  ///< the document's name; its class is a ConditionalConfig

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(FeatureEnabledPrerequisite, (BasePrerequisite), (config), (), ())
};
