#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/managers/FeatureManager.h"

class ExperimentConfig;
class ExperimentsConfig;

/// Decides which variant of each experiment the player is in: a developer's override, else what the publisher
/// has assigned, else the default. Variants replace assets, and conditions can ask for them. An empty name or
/// path stands for none.
class ExperimentManager : public FeatureManager<ExperimentManager, ExperimentsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load experiments config.";

  using VariantNames = OrderedMap<std::string, std::string>;  ///< by experiment

  static constexpr const char* HARBINDA_ATTRIBUTE_ID = "variant";
  static constexpr const char* ACTIVE_EXPERIMENTS_TAG_KEY = "ActiveExperiments";

  inline static Event<const std::string& /*experimentName*/, const std::string& /*variantName*/>
      experimentOverrideModifiedEvent;

  void OnCreate() override;

  std::vector<std::shared_ptr<ExperimentConfig>> GetExperimentConfigs() const;  ///< those that have a name
  const ExperimentConfig* GetExperimentConfig(const std::string& experimentName) const;
  std::string GetDefaultVariantName(const std::string& experimentName) const;
  std::vector<std::string> GetVariantNames(const std::string& experimentName) const;
  std::string GetReplacementAssetPath(const std::string& experimentName, const std::string& variantName,
                                      const std::string& assetFileName) const;

  VariantNames* GetExperimentOverrides() const;  ///< the save's; null without one
  std::string GetExperimentOverride(const std::string& experimentName) const;
  void SetExperimentOverride(const std::string& experimentName, const std::string& value, bool saveUser);

  /// As the publisher had it at the start: a change takes effect at the next one.
  std::string GetHarbindaResource(const std::string& experimentName) const;
  bool harbindaResourcesChanged() const { return m_harbindaResourcesChanged; }

  std::string GetActiveVariantName(const std::string& experimentName) const;
  std::string GetActiveAssetPath(const std::string& assetFileName) const;
  const VariantNames& activeExperiments() const { return m_activeExperiments; }
  std::string GetActiveExperimentsTag() const;
  bool SetActiveExperimentsTag(const std::string& value, bool saveUser);

  BOOST_DESCRIBE_CLASS(ExperimentManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;

  void PruneOverrides();
  void RefreshHarbindaResources();
  void RefreshActiveExperiments(bool saveUser);
  void OnHarbindaResourcesUpdated();

  OrderedMap<std::string, std::shared_ptr<ExperimentConfig>> m_experimentConfigsByName;
  VariantNames m_harbindaResources, m_activeExperiments;
  bool m_harbindaResourcesChanged = false;
};
