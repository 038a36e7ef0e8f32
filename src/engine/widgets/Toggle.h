#pragma once

#include <vector>

#include "engine/widgets/Control.h"

class Animator;
class ToggleGroup;

/// On or off. Of a group at most one is on: the old one reports "off" before the new one reports "on".
/// One that names no group joins that of its parent.
class Toggle : public Control {
 public:
  WidgetEvent<bool> onChange;  ///< silent when code sets the value

  bool IsOn() const { return m_on; }
  void SetOn(bool on);
  void SetGroup(ToggleGroup* group);  ///< goes off when another one is on there
  void OnTap(const PointerEvent& event) override;
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(Toggle, (Control), (onChange), (), (m_on, m_group, m_mark, m_offMark, m_animator))

 private:
  void Show();
  bool m_on = false;
  Ref<ToggleGroup> m_group;
  Ref<SceneObject> m_mark, m_offMark;  ///< shown while on, and while off
  Ref<Animator> m_animator;            ///< whose parameter "On" follows
};

/// Toggles of which at most one is on.
class ToggleGroup : public Component {
 public:
  bool allowsNone = false;  ///< whether a tap switches the last one off
  Toggle* Selected() const;

  BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (allowsNone), (), ())

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> m_toggles;
};
