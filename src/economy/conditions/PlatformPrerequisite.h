#pragma once

#include <optional>
#include <string>
#include <vector>

#include "economy/conditions/BasePrerequisite.h"

/// The game runs on one of these platforms.
class PlatformPrerequisite : public BasePrerequisite {
 public:
  std::optional<std::vector<std::string>> platforms;  ///< as SystemInfoHelper::platform names them

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(PlatformPrerequisite, (BasePrerequisite), (platforms), (), ())
};
