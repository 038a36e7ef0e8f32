/*
 * Switches between on and off and keeps at most one toggle of a group on when they change through
 * SetOn. SetOn works silently, while OnTap raises onChange, first for the toggle that went off and
 * then for the tapped one. A group learns of its members through SetGroup.
 */
#include "engine/widgets/Toggle.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Toggle)
REGISTER_TYPE(ToggleGroup)

void Toggle::OnCreate() {
  if (!m_group && Owner().Parent()) m_group = Owner().Parent()->GetComponent<ToggleGroup>();
  SetGroup(m_group.get());
  Show();
}

void Toggle::SetOn(bool on) {
  if (Toggle* other = on && m_group ? m_group->Selected() : nullptr; other && other != this)
    other->SetOn(false);
  m_on = on;
  Show();
}

void Toggle::SetGroup(ToggleGroup* group) {
  // Leaving first keeps the list free of duplicates when the group is the same one, as in
  // OnCreate.
  if (m_group) std::erase(m_group->m_toggles, *this);
  m_group = group;
  if (!group) return;
  if (group->Selected()) SetOn(false);  // a cell that comes back from a pool may still be on
  std::erase(group->m_toggles, nullptr);
  group->m_toggles.push_back(*this);
}

void Toggle::OnTap(const PointerEvent& event) {
  if (event.button != PointerButton::Left) return;
  if (!IsInteractable()) return;
  const Ref<Toggle> before = m_group ? m_group->Selected() : nullptr;
  if (before == this && !m_group->allowsNone) return;

  // A listener of the other toggle may destroy this one, so the reference is asked again before
  // its own event.
  const Ref<Toggle> self = *this;
  SetOn(!m_on);
  if (before && before != self) before->onChange(false);
  if (self) onChange(m_on);
}

void Toggle::Show() {
  if (m_mark) m_mark->SetActive(m_on);
  if (m_offMark) m_offMark->SetActive(!m_on);
  if (m_animator) m_animator->SetBool("On", m_on);
}

Toggle* ToggleGroup::Selected() const {
  for (const Ref<Toggle>& toggle : m_toggles)
    if (toggle && toggle->IsOn()) return toggle.get();
  return nullptr;
}
