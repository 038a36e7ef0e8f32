#pragma once

#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class Button;
class Image;
class Label;
class Sprite;

/// A tab of a TabButtonPanel. Its page is shown while it is selected. Each of its parts may be missing.
class TabButton : public Component {
 public:
  Event<TabButton&> onClickEvent;

  Ref<Button> button;
  Ref<Image> shadowImage;  ///< lies over it while it is not selected
  Ref<Image> iconImage;
  Ref<Label> labelText;

  void Populate(const Ref<SceneObject>& panel, const std::string& label, std::shared_ptr<Sprite> iconSprite);
  SceneObject* panel() const { return m_panel.get(); }
  bool selected() const { return m_selected; }
  void SetSelected(bool selected);

  void OnClick() { onClickEvent(*this); }

  BOOST_DESCRIBE_CLASS(TabButton, (Component), (button, shadowImage, iconImage, labelText, OnClick), (), ())

 private:
  Ref<SceneObject> m_panel;
  bool m_selected = false;
};
