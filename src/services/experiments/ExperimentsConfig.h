#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"

class ExperimentVariantConfig {
 public:
  std::string name;
  bool isDefault = false;
  /// By the file name of an asset, the path of the one that takes its place.
  OrderedMap<std::string, std::string> replacementAssetPaths;

  std::string GetReplacementAssetPath(const std::string& assetFileName) const;  ///< empty for none

  BOOST_DESCRIBE_CLASS(ExperimentVariantConfig, (), (name, isDefault, replacementAssetPaths), (), ())
};

class ExperimentConfig {
 public:
  std::string name;  ///< also that of the publisher's resource which assigns the variant
  std::vector<std::shared_ptr<ExperimentVariantConfig>> variants;

  std::string GetDefaultVariantName() const;  ///< empty, with a warning, when none is marked
  std::vector<std::string> GetVariantNames() const;
  const ExperimentVariantConfig* GetVariantConfig(const std::string& variantName) const;
  std::string GetReplacementAssetPath(const std::string& variantName, const std::string& assetFileName) const;

  BOOST_DESCRIBE_CLASS(ExperimentConfig, (), (name, variants), (), ())
};

class ExperimentsConfig {
 public:
  std::vector<std::shared_ptr<ExperimentConfig>> experiments;

  BOOST_DESCRIBE_CLASS(ExperimentsConfig, (), (experiments), (), ())
};
