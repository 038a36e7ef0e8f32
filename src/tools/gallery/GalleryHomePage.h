/*
 * Gives each window its own opening handler, but both the same closing one, which therefore needs
 * no argument.
 */
#pragma once

#include "engine/scene/Component.h"

/// A home screen, whose side buttons open windows.
class GalleryHomePage : public Component {
 public:
  void OnTrophiesButtonClick();
  void OnInboxButtonClick();
  void OnCloseButtonClick();

  BOOST_DESCRIBE_CLASS(GalleryHomePage, (Component),
                       (OnTrophiesButtonClick, OnInboxButtonClick, OnCloseButtonClick), (),
                       (m_trophies, m_inbox))

 private:
  // The popup is expected to carry an Animator.
  void Open(SceneObject& popup);

  Ref<SceneObject> m_trophies, m_inbox;
};
