/*
 * Sets variants through the local publisher and starts ExperimentManager alone, for tests and for
 * the script command "variant".
 */
#include "services/experiments/Experiments.h"

#include "platform/LocalPublisher.h"
#include "services/experiments/ExperimentManager.h"
#include "services/experiments/ExperimentsConfig.h"
#include "stage/Script.h"

void AssignVariant(const std::string& experimentName, const std::string& variantName) {
  LocalPublisher::instance().SetResource(experimentName, ExperimentManager::HARBINDA_ATTRIBUTE_ID,
                                         variantName);
}

OrderedMap<std::string, std::string>& StartExperiments() {
  auto& manager = ExperimentManager::instance();
  // Only PreInitialize runs here, so the flag is set by hand.
  manager.StartRoutine(manager.PreInitialize());
  manager.initialized = true;
  // Callers can edit the replacements through this reference.
  return manager.GetExperimentConfigs().front()->variants.front()->replacementAssetPaths;
}

static const ScriptCommand g_variant(
    "variant PlayStyle Collect", "the player's variant of an experiment, from the next launch on",
    [](Stage&, Arguments arguments) {
      const std::string names = arguments.Text();
      // "PlayStyle Collect" splits at the first blank into PlayStyle and Collect.
      AssignVariant(names.substr(0, names.find(' ')), names.substr(names.find(' ') + 1));
    },
    ScriptCommand::Prepares);
