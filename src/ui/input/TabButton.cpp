/*
 * Fills the tab's optional parts and keeps them in step with its selection: a selected tab shows
 * its page, hides its shadow and can't be pressed again.
 */
#include "ui/input/TabButton.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(TabButton)

void TabButton::Populate(const Ref<SceneObject>& panel, const std::string& label,
                         std::shared_ptr<Sprite> iconSprite) {
  m_panel = panel;
  if (iconImage) {
    // Tested before the move below, after which iconSprite can't be relied on.
    iconImage->Owner().SetActive(iconSprite != nullptr);
    iconImage->SetSprite(std::move(iconSprite));
  }
  if (labelText) labelText->SetText(label);
}

void TabButton::SetSelected(bool selected) {
  m_selected = selected;
  if (button) button->SetInteractable(!selected);
  if (shadowImage) shadowImage->Owner().SetActive(!selected);
  if (m_panel) m_panel->SetActive(selected);
}
