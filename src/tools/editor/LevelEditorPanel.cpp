/*
 * Loads and removes the editor that belongs to the active screen. Toggling unloads the editor if
 * there is one, and otherwise loads one for a campaign level screen. The editor is a copy of a
 * template found by its class name, and m_activeLevelEditor decides both what the next toggle does
 * and whether the panel is visible.
 */
#include "tools/editor/LevelEditorPanel.h"

#include "content/assets/TemplateManager.h"
#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "modes/campaign/board/CampaignLevelScreen.h"
#include "tools/editor/CampaignLevelEditor.h"

REGISTER_TYPE(LevelEditorPanel)

void LevelEditorPanel::ToggleLevelEditor(BaseScreen* activeScreen) {
  if (!Quorvane::PlatformUtil::isEditor()) return;
  if (m_activeLevelEditor)
    UnloadLevelEditor();
  else if (dynamic_cast<CampaignLevelScreen*>(activeScreen))
    LoadLevelEditor<CampaignLevelEditor>(activeScreen);
  // Visibility follows the result, not the request: a failed load leaves the panel hidden, and an
  // editor that did not unload keeps it shown.
  SetActive(bool(m_activeLevelEditor));
}

void LevelEditorPanel::LoadLevelEditor(const std::string& className, BaseScreen* activeScreen) {
  if (!activeScreen) return Log::Warning("Unable to load level editor: active screen is null.", this);
  const Template<BaseLevelEditor> editor = TemplateManager::instance().GetTemplate(className);
  if (!editor.Object()) return Log::Warning("Unable to load level editor prefab: " + className, this);
  if (!editor) return Log::Warning("Level editor does not have a " + className + " component.", this);

  m_activeLevelEditor = editor.Copy(&Owner());
  m_activeLevelEditor->Owner().name = className;
  m_activeLevelEditor->Load(*activeScreen);
}

void LevelEditorPanel::UnloadLevelEditor() {
  // An editor whose Unload returns false stays loaded and is still the active one.
  if (!m_activeLevelEditor || !m_activeLevelEditor->Unload()) return;
  // The member is emptied before the object is destroyed, so it no longer refers to the editor by
  // then.
  std::exchange(m_activeLevelEditor, nullptr)->Owner().Destroy();
}
