#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"
#include "foundation/managers/BaseManager.h"

/// The document that tells a build which outside services it talks to, a section for each, and a few
/// switches. It is always the built-in one; without it nothing starts.
class EnvironmentManager : public BaseManager<EnvironmentManager> {
 public:
  Value config;  ///< the document's root

  void Initialize();

  /// Nothing when the document lacks the key, so that readings can be chained:
  /// `GetConfigValue("audio")["muteMusic"].ToBool()`.
  Value GetConfigValue(std::string_view key) const;
  bool developmentMode() const;
  std::string environmentName() const;

  BOOST_DESCRIBE_CLASS(EnvironmentManager, (BaseManager), (), (), ())
};
