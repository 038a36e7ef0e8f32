#pragma once

#include "engine/scene/Template.h"

class Animator;

/// Shows the kit, a page for each kind of thing. It needs no manager; where the game's managers run, it has
/// their sounds.
class GalleryScreen : public Component {
 public:
  /// Puts a new copy of the template in place of the page that is shown. The navigation bar has a tab for
  /// each page, with a GalleryLink to it.
  void ShowPage(const Template<>& page);

  void OnStart() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(GalleryScreen, (Component), (), (),
                       (m_firstPage, m_frame, m_pageHolder, m_navigationBar, m_curtain))

 private:
  Template<> m_firstPage;
  Ref<SceneObject> m_frame;  ///< holds all else
  Ref<SceneObject> m_pageHolder, m_navigationBar;
  Ref<Animator> m_curtain;
  Ref<SceneObject> m_page;
};

/// Makes the tab beside it lead to a page of the gallery.
class GalleryLink : public Component {
 public:
  Template<> page;

  void OnTap(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(GalleryLink, (Component), (page), (), ())
};
