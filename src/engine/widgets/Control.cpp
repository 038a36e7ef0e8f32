/*
 * Turns pointer hooks and the interactable flag into a look. Setters and hooks change m_pressed or
 * m_interactable, then ShowState derives sprite, sink depth and tint from the two. Sprite and
 * depth are remembered once applied, so that the next change can undo them.
 */
#include "engine/widgets/Control.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Control)

bool Control::IsInteractable() const {
  if (!m_interactable) return false;
  // Starts at the control's own object, so a group beside it counts too. An enabled, interactable
  // group with ignoresOuterGroups ends the walk, whatever the groups further out say.
  for (const SceneObject* object = &Owner(); object; object = object->Parent()) {
    const Group* group = object->GetComponent<Group>();
    if (!group || !group->IsEnabled()) continue;
    if (!group->interactable) return false;
    if (group->ignoresOuterGroups) return true;
  }
  return true;
}

void Control::SetInteractable(bool interactable) {
  if (m_interactable == interactable) return;
  m_interactable = interactable;
  m_pressed = false;
  ShowState();
}

void Control::SetPressedSprite(std::shared_ptr<Sprite> sprite) {
  m_pressedSprite = std::move(sprite);
  ShowState();
}

void Control::SetPressed(bool pressed) {
  if (m_pressed == pressed) return;
  m_pressed = pressed;
  ShowState();
}

void Control::OnPress(const PointerEvent& event) {
  SetPressed(IsInteractable());
  if (m_pressed) pressedEvent(*this);
}
void Control::OnRelease(const PointerEvent& event) {
  SetPressed(false);
}
void Control::OnHoverExit(const PointerEvent& event) {
  // Compared with the pressed object, so that another pointer passing over leaves the press alone.
  if (event.pressed == Owner()) SetPressed(false);
}
void Control::OnHoverEnter(const PointerEvent& event) {
  if (event.pressed == Owner()) SetPressed(IsInteractable());
}

void Control::OnActivated() {
  ShowState();
  if (m_pressedSprite) m_pressedSprite->Prepare();  // or the first press would wait for it
}
void Control::OnDeactivated() {
  SetPressed(false);
}

/// Groups above leave the look alone: a dialog that is busy for a moment would make all its buttons flicker.
void Control::ShowState() {
  ShowSprite(!m_interactable ? m_disabledSprite : m_pressed ? m_pressedSprite : nullptr);
  Sink(m_pressed ? m_sink : 0);
  Tint(m_interactable ? Color() : m_disabledTint);
}

void Control::ShowSprite(const std::shared_ptr<Sprite>& sprite) {
  if (!m_image) return;
  if (m_image->GetSprite() != m_shownSprite) m_idleSprite = m_image->GetSprite();  // it was given another one
  m_shownSprite = sprite ? sprite : m_idleSprite;
  m_image->SetSprite(m_shownSprite);
}

void Control::Sink(float depth) {
  if (!m_sinking || m_sunk == depth) return;
  Placement& face = m_sinking->placement;
  // Moves by the difference only: from 0 to 4 is 4 down, back to 0 is 4 up, even if the face was
  // moved in between.
  face.SetAnchoredPosition(face.AnchoredPosition() + Vector2{0, m_sunk - depth});
  m_sunk = depth;
}

void Control::Tint(const Color& tint) {
  Group* group = GetComponent<Group>();
  // A plain tint needs no group; one is added at the first other tint.
  if (!group && tint == Color()) return;
  if (!group) group = &Owner().AddComponent<Group>();
  group->tint = tint;
}
