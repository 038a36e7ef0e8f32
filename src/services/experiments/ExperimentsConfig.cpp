/*
 * Finds variants and the asset paths they put in place of others. An experiment picks its variant
 * by name or by the default mark, passing over null and unnamed entries, and the variant then
 * looks the file up in its own map. A missing variant or an empty file name is logged, while a
 * file that the variant doesn't replace is an ordinary case and quietly gives an empty path.
 */
#include "services/experiments/ExperimentsConfig.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(ExperimentVariantConfig)
REGISTER_TYPE(ExperimentConfig)
REGISTER_TYPE(ExperimentsConfig)

static bool IsNamed(const std::shared_ptr<ExperimentVariantConfig>& variant) {
  return variant && !variant->name.empty();
}

std::string ExperimentVariantConfig::GetReplacementAssetPath(const std::string& assetFileName) const {
  if (assetFileName.empty()) {
    Log::Warning("Cannot get replacement asset path; assetFileName is null or empty.");
    return "";
  }
  const auto entry = replacementAssetPaths.find(assetFileName);
  return entry == replacementAssetPaths.end() ? "" : entry->second;
}

std::string ExperimentConfig::GetDefaultVariantName() const {
  // If several are marked as default, the first named one counts.
  for (const auto& variant : variants)
    if (IsNamed(variant) && variant->isDefault) return variant->name;
  Log::Warning("Cannot get default variant name; default variant not found.");
  return "";
}

std::vector<std::string> ExperimentConfig::GetVariantNames() const {
  std::vector<std::string> names;
  for (const auto& variant : variants)
    if (IsNamed(variant)) names.push_back(variant->name);
  return names;
}

const ExperimentVariantConfig* ExperimentConfig::GetVariantConfig(const std::string& variantName) const {
  // Here the last of several variants with the same name wins, as the loop runs on after a match.
  const ExperimentVariantConfig* last = nullptr;
  for (const auto& variant : variants)
    if (IsNamed(variant) && variant->name == variantName) last = variant.get();
  return last;
}

std::string ExperimentConfig::GetReplacementAssetPath(const std::string& variantName,
                                                      const std::string& assetFileName) const {
  if (const auto* variant = GetVariantConfig(variantName))
    return variant->GetReplacementAssetPath(assetFileName);
  Log::Warning("Cannot get replacement asset path; variantConfig is null.");
  return "";
}
