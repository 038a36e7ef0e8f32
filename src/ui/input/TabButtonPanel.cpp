/*
 * Copies a template for each tab and keeps the copies in the order of adding, which gives each its
 * index. A click reaches OnTabButtonClick, which looks that index up and passes it to SetTabIndex,
 * the one place where the selection changes. Adding a tab selects nothing, so a call of
 * SetTabIndex has to follow.
 */
#include "ui/input/TabButtonPanel.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/motion/Animator.h"
#include "foundation/scene/SceneObjectUtil.h"

REGISTER_TYPE(TabButtonPanel)

TabButton* TabButtonPanel::AddTabButton(const Ref<SceneObject>& panel, const std::string& label,
                                        std::shared_ptr<Sprite> iconSprite,
                                        const Template<TabButton>& ownTemplate) {
  const Template<TabButton>& original = ownTemplate ? ownTemplate : tabButtonTemplate;
  if (!original) return nullptr;

  TabButton& tab = original.Copy(&Owner());
  tab.Populate(panel, label, std::move(iconSprite));
  tab.onClickEvent.Add(*this, &TabButtonPanel::OnTabButtonClick);
  m_tabButtons.push_back(tab);
  return &tab;
}

void TabButtonPanel::Clear() {
  if (tabButtonLayoutGroup)
    SceneObjectUtil::DestroyChildren(tabButtonLayoutGroup->Owner(), /*immediate=*/true);
  m_tabButtons.clear();
}

TabButton* TabButtonPanel::GetTabButton(int tabIndex) const {
  return tabIndex >= 0 && tabIndex < std::ssize(m_tabButtons) ? m_tabButtons[tabIndex].get() : nullptr;
}

SceneObject* TabButtonPanel::GetTabButtonPanel(int tabIndex) const {
  const TabButton* tab = GetTabButton(tabIndex);
  return tab ? tab->panel() : nullptr;
}

void TabButtonPanel::SetTabIndex(int tabIndex) {
  m_tabIndex = tabIndex;
  if (animator) animator->SetInteger("TabIndex", tabIndex);
  // Visits all tabs, so that the old one is deselected without being remembered: of three tabs,
  // index 1 leaves only the middle one on, and -1 none.
  for (int index = 0; index < std::ssize(m_tabButtons); ++index)
    if (TabButton* tab = GetTabButton(index)) tab->SetSelected(index == tabIndex);
  // Comes last, so that a listener finds the tabs and their pages already switched.
  tabChangedEvent(tabIndex);
}

void TabButtonPanel::OnTabButtonClick(TabButton& tabButton) {
  const auto found = std::find(m_tabButtons.begin(), m_tabButtons.end(), &tabButton);
  // The third tab gives 2; one that is not in the list gives -1.
  SetTabIndex(found == m_tabButtons.end() ? -1 : int(found - m_tabButtons.begin()));
}
