#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "content/assets/KeyTable.h"
#include "engine/scene/Template.h"
#include "foundation/managers/BaseManager.h"

/// Templates by name, and their names by key. A content pack or an experiment replaces a template by having
/// one of the same name.
///
///   Template<ConfirmDialog> dialog = TemplateManager::instance().GetTemplate("ConfirmDialog");
class TemplateManager : public BaseManager<TemplateManager> {
 public:
  static constexpr const char* WORLD_PREFIX = "World";
  static constexpr const char* SCENE_PREFIX = "Scene";

  Routine Initialize();
  void LoadCSV(const TextAsset& asset);

  /// None for an unknown name.
  std::shared_ptr<SceneObject> GetTemplate(const std::string& templateName, bool suppressDebugLog = false);
  std::shared_ptr<SceneObject> GetTemplateByKey(const std::string& key, bool suppressDebugLog = false) {
    return GetTemplate(GetTemplateName(key, suppressDebugLog), suppressDebugLog);
  }
  std::shared_ptr<SceneObject> GetRarityBackgroundTemplate(const std::string& rarity);
  /// A scene of the world map, like "World03_Scene0A"; where that is missing, the last one before it.
  std::shared_ptr<SceneObject> GetSceneTemplate(int world, int scene);
  /// A copy of the template below `parent`; null when there is no such template.
  SceneObject* AddChildTemplate(SceneObject* parent, const std::string& childTemplateName,
                                bool worldPositionStays = false, bool suppressDebugLog = false);

  /// An unknown key is taken for a name.
  std::string GetTemplateName(const std::string& key, bool suppressDebugLog = false);
  std::string GetPrefixedTemplateName(const std::string& prefix, const std::string& key,
                                      bool suppressDebugLog = false);

  const std::vector<Template<>>& templates() const { return m_templates; }

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(TemplateManager, (BaseManager), (Initialize), (),
                       (m_templatesCSV, m_yieldPeriod, m_templates))

 private:
  Routine IndexTemplates();
  void OnAssetsUpdated();
  void CheckBundlesForTemplate(const std::string& templateName);
  std::shared_ptr<SceneObject> TryGetSceneTemplate(int world, int scene);

  std::shared_ptr<TextAsset> m_templatesCSV;
  float m_yieldPeriod = 0.03f;  ///< real seconds after which Initialize lets a frame pass
  /// Read during start-up. All others are found among the resources when they are first needed.
  std::vector<Template<>> m_templates;
  std::unordered_map<std::string, std::shared_ptr<SceneObject>> m_templateLookUp;
  KeyTable m_templateNamesByKey;
  std::unordered_set<std::string> m_updatedTemplates;  ///< looked for since the packs last changed
};
