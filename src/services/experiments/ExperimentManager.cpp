/*
 * Works out the active variant of each configured experiment and publishes the result as a tag of
 * the user. ReadConfig indexes the experiments by name; BuildState then drops overrides that no
 * longer fit them, takes a snapshot of what the publisher assigns, and rebuilds the active
 * variants with their tag. A later override rebuilds them again, while a later update from the
 * publisher only raises a flag and leaves the snapshot alone. Lookups that find nothing give an
 * empty string, which is what lets one source fall through to the next.
 */
#include "services/experiments/ExperimentManager.h"

#include "economy/conditions/RegisterFeature.h"
#include "foundation/util/Lists.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/experiments/ExperimentsConfig.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_FEATURE(ExperimentManager)

namespace {

// A missing entry and an empty one look the same to the callers, who take both as "no variant from
// here".
std::string VariantIn(const ExperimentManager::VariantNames& names, const std::string& experimentName) {
  const auto entry = names.find(experimentName);
  return entry == names.end() ? "" : entry->second;
}

std::string AskPublisher(const std::string& experimentName) {
  // The empty default marks an experiment that the publisher assigns nothing for.
  return HarbindaManager::instance().GetResourceAsString(experimentName,
                                                         ExperimentManager::HARBINDA_ATTRIBUTE_ID, "");
}

/// Like "ShopTest:B,Hints:Few".
std::string TagOf(const ExperimentManager::VariantNames& names) {
  // An experiment without a variant is written as "null", so it still shows up in the tag:
  // Shop_Test with B and Hints with none give "ShopTest:B,Hints:null".
  std::string tag;
  for (const auto& [experiment, variant] : names)
    tag += (tag.empty() ? "" : ",") + experiment + ':' + (variant.empty() ? "null" : variant);
  // Runs over the finished text, so names lose these characters as well; the ':' and ',' that
  // separate the entries stay.
  std::erase_if(tag, [](char c) { return c == '{' || c == '}' || c == '"' || c == '_'; });
  return tag;
}

}  // namespace

// --- start-up

void ExperimentManager::OnCreate() {
  HarbindaManager::ResourcesUpdatedEvent.Add(*this, &ExperimentManager::OnHarbindaResourcesUpdated);
}

void ExperimentManager::ReadConfig() {
  // What an earlier configuration left is dropped first, the changed flag included. Should two
  // experiments share a name, the later one ends up in the index, though GetExperimentConfigs
  // still lists both.
  m_experimentConfigsByName.clear();
  m_harbindaResources.clear();
  m_harbindaResourcesChanged = false;
  for (const auto& experiment : GetExperimentConfigs())
    m_experimentConfigsByName[experiment->name] = experiment;
}

void ExperimentManager::BuildState() {
  // Overrides go first, so that the rebuild at the end of the refresh sees only valid ones. That
  // rebuild also saves the user, which pruning leaves out.
  PruneOverrides();
  RefreshHarbindaResources();
}

void ExperimentManager::PruneOverrides() {
  const VariantNames* overrides = GetExperimentOverrides();
  if (!overrides) return;
  // Walks a copy, because SetExperimentOverride erases from the very map that the pointer leads
  // to. An experiment that has left the config has no variant names, so its override goes too.
  for (const auto& [experimentName, variantName] : VariantNames(*overrides))
    if (!Contains(GetVariantNames(experimentName), variantName))
      SetExperimentOverride(experimentName, "", /*saveUser=*/false);
}

// --- the configuration

std::vector<std::shared_ptr<ExperimentConfig>> ExperimentManager::GetExperimentConfigs() const {
  if (!GetConfig()) return {};
  auto experiments = m_config->experiments;
  // Works on a copy of the list, so the config keeps its entries. Callers rely on this filter:
  // they use each pointer and name unchecked.
  std::erase_if(experiments, [](const auto& experiment) { return !experiment || experiment->name.empty(); });
  return experiments;
}

const ExperimentConfig* ExperimentManager::GetExperimentConfig(const std::string& experimentName) const {
  const auto entry = m_experimentConfigsByName.find(experimentName);
  if (entry != m_experimentConfigsByName.end()) return entry->second.get();
  Log::Warning(experimentName.empty()
                   ? "Cannot get experiment config; experimentName is null or empty."
                   : "Cannot get experiment config; experiment not found " + experimentName + '.',
               this);
  return nullptr;
}

std::string ExperimentManager::GetDefaultVariantName(const std::string& experimentName) const {
  const ExperimentConfig* experiment = GetExperimentConfig(experimentName);
  return experiment ? experiment->GetDefaultVariantName() : "";
}

std::vector<std::string> ExperimentManager::GetVariantNames(const std::string& experimentName) const {
  const ExperimentConfig* experiment = GetExperimentConfig(experimentName);
  return experiment ? experiment->GetVariantNames() : std::vector<std::string>();
}

std::string ExperimentManager::GetReplacementAssetPath(const std::string& experimentName,
                                                       const std::string& variantName,
                                                       const std::string& assetFileName) const {
  const ExperimentConfig* experiment = GetExperimentConfig(experimentName);
  return experiment ? experiment->GetReplacementAssetPath(variantName, assetFileName) : "";
}

// --- overrides

ExperimentManager::VariantNames* ExperimentManager::GetExperimentOverrides() const {
  auto& users = UserManager::instance();
  // Points into the user's own model, so whatever is written through it changes the save's data.
  return users.HasUser() ? &users.GetUser()->experimentOverrides : nullptr;
}

std::string ExperimentManager::GetExperimentOverride(const std::string& experimentName) const {
  if (experimentName.empty())
    Log::Warning("Cannot get experiment override; experimentName is null or empty.", this);
  const VariantNames* overrides = GetExperimentOverrides();
  return overrides ? VariantIn(*overrides, experimentName) : "";
}

void ExperimentManager::SetExperimentOverride(const std::string& experimentName, const std::string& value,
                                              bool saveUser) {
  if (experimentName.empty())
    return Log::Warning("Cannot set experiment; experimentName is null or empty.", this);
  VariantNames* overrides = GetExperimentOverrides();
  if (!overrides) return Log::Warning("Cannot set experiment; experiments is null.", this);

  // An empty value takes the override away, and the publisher's variant or the default counts
  // again.
  if (value.empty())
    overrides->erase(experimentName);
  else
    (*overrides)[experimentName] = value;
  // Told not to save, since the line below does it at once for both the override and the new tag,
  // if the caller wants it.
  RefreshActiveExperiments(/*saveUser=*/false);
  if (saveUser) SessionManager::instance().SaveUserImmediately();
  // Raised last, when the active variants and the tag already match the new value. Pruning at
  // start-up raises it too, with an empty value.
  experimentOverrideModifiedEvent(experimentName, value);
}

// --- what the publisher assigns

std::string ExperimentManager::GetHarbindaResource(const std::string& experimentName) const {
  return VariantIn(m_harbindaResources, experimentName);
}

void ExperimentManager::RefreshHarbindaResources() {
  m_harbindaResources.clear();
  // Only real assignments are kept, so an experiment that isn't in the map falls through to its
  // default.
  for (const auto& experiment : GetExperimentConfigs())
    if (const std::string variantName = AskPublisher(experiment->name); !variantName.empty())
      m_harbindaResources[experiment->name] = variantName;
  RefreshActiveExperiments(/*saveUser=*/true);
}

void ExperimentManager::OnHarbindaResourcesUpdated() {
  // Once raised, the flag stays up until the next ReadConfig, even if a later update brings the
  // old value back.
  for (const auto& [experimentName, variantName] : m_harbindaResources)
    m_harbindaResourcesChanged |= AskPublisher(experimentName) != variantName;
}

// --- what is active

std::string ExperimentManager::GetActiveVariantName(const std::string& experimentName) const {
  // With override B, publisher's C and default A the answer is B; without the override it is C,
  // and with neither it is A.
  if (std::string chosen = GetExperimentOverride(experimentName); !chosen.empty()) return chosen;
  if (std::string assigned = GetHarbindaResource(experimentName); !assigned.empty()) return assigned;
  return GetDefaultVariantName(experimentName);
}

std::string ExperimentManager::GetActiveAssetPath(const std::string& assetFileName) const {
  // The config's order decides: if the active variants of two experiments replace the same file,
  // the path of the earlier one is used.
  for (const auto& experiment : GetExperimentConfigs()) {
    const std::string variantName = GetActiveVariantName(experiment->name);
    if (variantName.empty()) continue;
    if (std::string path = experiment->GetReplacementAssetPath(variantName, assetFileName); !path.empty())
      return path;
  }
  return "";
}

void ExperimentManager::RefreshActiveExperiments(bool saveUser) {
  // Rebuilt from nothing, so experiments that are no longer configured vanish from the map and the
  // tag.
  m_activeExperiments.clear();
  for (const auto& experiment : GetExperimentConfigs())
    m_activeExperiments[experiment->name] = GetActiveVariantName(experiment->name);
  SetActiveExperimentsTag(TagOf(m_activeExperiments), saveUser);
}

std::string ExperimentManager::GetActiveExperimentsTag() const {
  return UserManager::instance().GetTag(ACTIVE_EXPERIMENTS_TAG_KEY);
}

bool ExperimentManager::SetActiveExperimentsTag(const std::string& value, bool saveUser) {
  return UserManager::instance().SetTag(ACTIVE_EXPERIMENTS_TAG_KEY, value, saveUser);
}
