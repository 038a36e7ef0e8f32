#pragma once

#include "foundation/managers/BaseBehaviour.h"

class BaseLevelEditor;
class BaseScreen;

/// The layer of the canvas that holds the editor of the active screen. It is hidden while it holds none.
class LevelEditorPanel : public BaseBehaviour {
 public:
  BaseLevelEditor* activeLevelEditor() const { return m_activeLevelEditor.get(); }

  /// Does nothing outside the development editor, and for a screen that has no editor.
  void ToggleLevelEditor(BaseScreen* activeScreen);
  template <class T>
  void LoadLevelEditor(BaseScreen* activeScreen) {
    LoadLevelEditor(NameOf<T>(), activeScreen);
  }
  void UnloadLevelEditor();

  BOOST_DESCRIBE_CLASS(LevelEditorPanel, (BaseBehaviour), (), (), ())

 private:
  void LoadLevelEditor(const std::string& className, BaseScreen* activeScreen);

  Ref<BaseLevelEditor> m_activeLevelEditor;
};
