#pragma once

#include "engine/scene/Component.h"

/// A home screen, whose side buttons open windows.
class GalleryHomePage : public Component {
 public:
  void OnTrophiesButtonClick();
  void OnInboxButtonClick();
  void OnLanguageButtonClick();
  void OnCloseButtonClick();

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(GalleryHomePage, (Component),
                       (OnTrophiesButtonClick, OnInboxButtonClick, OnLanguageButtonClick, OnCloseButtonClick),
                       (), (m_trophies, m_inbox, m_languageButton))

 private:
  void Open(SceneObject& popup);

  Ref<SceneObject> m_trophies, m_inbox;
  Ref<SceneObject> m_languageButton;  ///< opens the game's own dialog, and so needs its managers
};
