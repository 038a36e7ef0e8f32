#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "ui/input/TabButton.h"

class Animator;
class LayoutGroup;

/// A row of tabs, of which at most one is selected. Add one for each page, then select one.
class TabButtonPanel : public Component {
 public:
  Event<int> tabChangedEvent;  ///< after every selection, also of the same tab again

  Ref<LayoutGroup> tabButtonLayoutGroup;  ///< on the panel's own object
  Template<TabButton> tabButtonTemplate;
  Ref<Animator> animator;  ///< hears the index as "TabIndex"

  /// From `tabButtonTemplate`, unless another one is given; null without either.
  TabButton* AddTabButton(const Ref<SceneObject>& panel, const std::string& label,
                          std::shared_ptr<Sprite> iconSprite, const Template<TabButton>& ownTemplate = {});
  void Clear();

  const std::vector<Ref<TabButton>>& tabButtons() const { return m_tabButtons; }
  TabButton* GetTabButton(int tabIndex) const;
  SceneObject* GetTabButtonPanel(int tabIndex) const;

  int tabIndex() const { return m_tabIndex; }
  void SetTabIndex(int tabIndex);  ///< one without a tab deselects all

  BOOST_DESCRIBE_CLASS(TabButtonPanel, (Component), (tabButtonLayoutGroup, tabButtonTemplate, animator), (),
                       ())

 private:
  void OnTabButtonClick(TabButton& tabButton);

  std::vector<Ref<TabButton>> m_tabButtons;
  int m_tabIndex = 0;
};
