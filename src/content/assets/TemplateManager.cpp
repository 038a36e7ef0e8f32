#include "content/assets/TemplateManager.h"

#include <fmt/core.h>

#include "content/assets/AssetManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/scene/SceneObjectUtil.h"

REGISTER_TYPE(TemplateManager)

static std::shared_ptr<SceneObject> LoadTemplate(const std::string& templateName) {
  const auto asset = AssetManager::instance().LoadAsset<TemplateAsset>(templateName);
  return asset ? asset->object : nullptr;
}

void TemplateManager::OnCreate() {
  AssetManager::assetsUpdatedEvent.Add(*this, &TemplateManager::OnAssetsUpdated);
}

void TemplateManager::OnAssetsUpdated() {
  m_updatedTemplates.clear();
}

Routine TemplateManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;

  co_await IndexTemplates();
  if (!m_templatesCSV) {
    GiveUp("templates CSV is empty.");
    co_return;
  }
  LoadCSV(*m_templatesCSV);
  initialized = true;
  co_await NextFrame();
}

Routine TemplateManager::IndexTemplates() {
  double lastYield = Clock::RealTime();
  for (const Template<>& entry : m_templates) {
    if (const auto& object = entry.Object();
        object && !m_templateLookUp.try_emplace(object->name, object).second)
      Log::Warning("Duplicate template " + object->name, this);

    if (Clock::RealTime() - lastYield <= m_yieldPeriod) continue;
    lastYield = Clock::RealTime();
    co_await NextFrame();
  }
}

// --- names by key

void TemplateManager::LoadCSV(const TextAsset& asset) {
  LoadKeyTable(m_templateNamesByKey, asset, "template", "template");
}

std::string TemplateManager::GetTemplateName(const std::string& key, bool suppressDebugLog) {
  if (key.empty()) {
    Log::Warning("Template name key not found; key is not set", this);
    return "";
  }
  std::string& name = m_templateNamesByKey[key];
  if (!name.empty()) return name;

  name = key;
  if (!suppressDebugLog)
    Log::Warning("Template name key not found " + key + "; setting name entry to " + key, this);
  return key;
}

std::string TemplateManager::GetPrefixedTemplateName(const std::string& prefix, const std::string& key,
                                                     bool suppressDebugLog) {
  return GetTemplateName(prefix + key, suppressDebugLog);
}

// --- templates by name

std::shared_ptr<SceneObject> TemplateManager::GetTemplate(const std::string& templateName,
                                                          bool suppressDebugLog) {
  if (templateName.empty()) {
    if (!suppressDebugLog) Log::Warning("Cannot get template; template name is null or empty.", this);
    return nullptr;
  }
  CheckBundlesForTemplate(templateName);
  if (const auto entry = m_templateLookUp.find(templateName); entry != m_templateLookUp.end())
    return entry->second;

  if (!suppressDebugLog) Log::Warning("Template not found; pulling from disk: " + templateName, this);
  return LoadTemplate(templateName);
}

void TemplateManager::CheckBundlesForTemplate(const std::string& templateName) {
  if (!m_updatedTemplates.insert(templateName).second) return;
  if (auto object = LoadTemplate(templateName)) m_templateLookUp[templateName] = std::move(object);
}

SceneObject* TemplateManager::AddChildTemplate(SceneObject* parent, const std::string& childTemplateName,
                                               bool worldPositionStays, bool suppressDebugLog) {
  return SceneObjectUtil::AddChild(parent, GetTemplate(childTemplateName, suppressDebugLog).get(),
                                   worldPositionStays, suppressDebugLog);
}

std::shared_ptr<SceneObject> TemplateManager::GetRarityBackgroundTemplate(const std::string& rarity) {
  return GetTemplate("RarityBackground_" + rarity);
}

std::shared_ptr<SceneObject> TemplateManager::GetSceneTemplate(int world, int scene) {
  auto found = TryGetSceneTemplate(world, scene);
  while (!found && world > 0 && scene > 0) {
    Log::Warning(fmt::format("Unable to find scene template for world {}, scene {}.", world, scene), this);
    --scene;
    while (scene <= 0 && world > 0)
      scene = --world > 0 ? ProgressionManager::instance().GetSceneCount(world) : 0;
    found = TryGetSceneTemplate(world, scene);
  }
  return found;
}

std::shared_ptr<SceneObject> TemplateManager::TryGetSceneTemplate(int world, int scene) {
  return GetTemplate(fmt::format("{}{:02X}_{}{:02X}", WORLD_PREFIX, world, SCENE_PREFIX, scene));
}
