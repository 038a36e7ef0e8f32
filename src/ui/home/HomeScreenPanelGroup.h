#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Template.h"
#include "foundation/managers/BaseBehaviour.h"

class BaseHomeScreenPanel;
class GridGroup;
class ScrollView;

/// The pages of the home screen, side by side; one of them fills the viewport.
class HomeScreenPanelGroup : public BaseBehaviour {
 public:
  static constexpr float SNAP_SPEED = 8;  ///< of the way that is left, the share that a second covers

  /// Each with the page that is to be shown (also the one for an unload), and whether the row is moving.
  inline static Event<BaseHomeScreenPanel&, bool> panelLoadedEvent, panelUnloadedEvent, panelSnapComplete;

  Ref<SceneObject> viewport;
  Ref<ScrollView> scrollRect;
  Ref<GridGroup> gridLayoutGroup;

  Routine Populate(std::vector<Template<BaseHomeScreenPanel>> templates);

  const std::vector<Ref<BaseHomeScreenPanel>>& allPanels() const { return m_allPanels; }
  /// The first of each class.
  const std::unordered_map<const Type*, Ref<BaseHomeScreenPanel>>& panelsByType() const {
    return m_panelsByType;
  }
  BaseHomeScreenPanel* activePanel() const { return m_activePanel.get(); }
  std::string GetActivePanelName() const;  ///< its class; empty before a page is shown
  bool isAnimating() const { return m_isAnimating; }
  BaseHomeScreenPanel* GetPanel(const Type* panelType) const;
  BaseHomeScreenPanel* GetPanel(int panelIndex) const;

  void ShowPanel(const Type* panelType, bool animate, bool swiped);
  void ShowPanel(BaseHomeScreenPanel* panel, bool animate, bool swiped);
  void ScrollToRightPanel(bool swiped) { ScrollBy(1, swiped); }
  void ScrollToLeftPanel(bool swiped) { ScrollBy(-1, swiped); }

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(HomeScreenPanelGroup, (BaseBehaviour), (viewport, scrollRect, gridLayoutGroup), (), ())

 private:
  BaseHomeScreenPanel* AddPanel(const Template<BaseHomeScreenPanel>& panelTemplate);
  bool FitCellsToViewport();
  void ScrollBy(int pages, bool swiped);
  float GetActivePanelPosition() const;
  void JumpToActivePanel();
  void Snap();

  std::vector<Ref<BaseHomeScreenPanel>> m_allPanels;
  std::unordered_map<const Type*, Ref<BaseHomeScreenPanel>> m_panelsByType;
  Ref<BaseHomeScreenPanel> m_activePanel;
  bool m_isAnimating = false;
};
