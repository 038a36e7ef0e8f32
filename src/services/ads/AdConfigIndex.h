#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Type.h"

/// The entries of an ad document by their names. Of two that are named alike the first counts, with a
/// warning.
template <class Config>
std::map<std::string, std::shared_ptr<Config>> IndexAdConfigs(
    const std::vector<std::shared_ptr<Config>>& configs, std::string Config::*name) {
  std::map<std::string, std::shared_ptr<Config>> index;
  for (const auto& config : configs)
    if (config && !index.emplace((*config).*name, config).second)
      Log::Warning("Cannot add " + NameOf<Config>() + "; there is already one named " + (*config).*name +
                   ".");
  return index;
}
