/*
 * Builds a row of pages from templates, with cells as large as the viewport, and turns from one
 * page to another. Populate comes first, since it fills the list and the map in which ShowPanel
 * and ScrollBy find their pages. ShowPanel changes the active page at once and sends the events;
 * the row itself follows, either in one jump or over several frames, while OnFrame calls Snap.
 * Both ways take their goal from GetActivePanelPosition.
 */
#include "ui/home/HomeScreenPanelGroup.h"

#include <algorithm>
#include <cmath>

#include "content/audio/AudioManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/log/LogManager.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/home/BaseHomeScreenPanel.h"

REGISTER_TYPE(HomeScreenPanelGroup)

/// Of the whole row: nearer than this, a page has arrived.
static constexpr float SNAP_TOLERANCE = 0.001f;

// --- building the pages

Routine HomeScreenPanelGroup::Populate(std::vector<Template<BaseHomeScreenPanel>> templates) {
  if (!gridLayoutGroup) {
    Log::Warning("Unable to populate; gridLayoutGroup is null.", this);
    co_return;
  }
  // Without the immediate flag the old pages may outlast this call, so a frame goes by before new
  // ones join the row, whose children GetActivePanelPosition counts.
  SceneObjectUtil::DestroyChildren(gridLayoutGroup->Owner());
  m_allPanels.clear();
  m_panelsByType.clear();
  co_await NextFrame();

  if (!viewport) Log::Warning("Cannot recalculate grid layout cell size; viewport is null.", this);
  FitCellsToViewport();
  for (size_t i = 0; i < templates.size(); ++i)
    if (BaseHomeScreenPanel* panel = AddPanel(templates[i])) co_await panel->Populate(int(i));
}

BaseHomeScreenPanel* HomeScreenPanelGroup::AddPanel(const Template<BaseHomeScreenPanel>& panelTemplate) {
  if (!panelTemplate) {
    Log::Warning(panelTemplate.Name().empty() ? "Empty template in panelTemplates list."
                                              : "Unable to instantiate " + panelTemplate.Name() + ".",
                 this);
    return nullptr;
  }
  BaseHomeScreenPanel& panel = panelTemplate.Copy(&gridLayoutGroup->Owner());
  // The first page of a class keeps its place in the map. A second one still joins the list, but
  // cannot be found by its class.
  if (!m_panelsByType.try_emplace(&panel.GetType(), panel).second)
    Log::Warning("Cannot add panel by type; panelType key is already set " + panel.GetType().name, this);
  m_allPanels.push_back(panel);
  return &panel;
}

/// True when the pages got another size.
bool HomeScreenPanelGroup::FitCellsToViewport() {
  if (!viewport || !gridLayoutGroup || gridLayoutGroup->CellSize() == viewport->placement.Size())
    return false;
  gridLayoutGroup->SetCellSize(viewport->placement.Size());
  return true;
}

// --- finding them

BaseHomeScreenPanel* HomeScreenPanelGroup::GetPanel(const Type* panelType) const {
  if (!panelType) {
    Log::Warning("Cannot get panel; panelType is null.", this);
    return nullptr;
  }
  const auto found = m_panelsByType.find(panelType);
  if (found != m_panelsByType.end()) return found->second.get();
  Log::Info("Cannot get panel; panel not found " + panelType->name, this);
  return nullptr;
}

BaseHomeScreenPanel* HomeScreenPanelGroup::GetPanel(int panelIndex) const {
  if (panelIndex < 0 || panelIndex >= int(m_allPanels.size())) return nullptr;
  for (const auto& panel : m_allPanels)
    if (panel && panel->index() == panelIndex) return panel.get();
  return nullptr;
}

std::string HomeScreenPanelGroup::GetActivePanelName() const {
  return m_activePanel ? m_activePanel->GetType().name : "";
}

// --- turning them

void HomeScreenPanelGroup::ShowPanel(const Type* panelType, bool animate, bool swiped) {
  if (panelType) ShowPanel(GetPanel(panelType), animate, swiped);
}

void HomeScreenPanelGroup::ShowPanel(BaseHomeScreenPanel* panel, bool animate, bool swiped) {
  if (!panel) return Log::Warning("Unable to show panel; panel to show is null.", this);
  if (panel->isBlacklisted() || m_activePanel == panel) return;

  const std::string& name = panel->GetType().name;
  // Tracked before m_activePanel changes, because GetActivePanelName has to give the page that is
  // being left.
  Quorvane::AnalyticsHelper::TrackNavActionEvent("HomeScreenPanelGroup", name, "",
                                                 swiped ? "swiped" : "clicked", GetActivePanelName());
  if (m_activePanel) {
    // Here m_isAnimating still tells of the turn before: it is true only if that one has not
    // arrived yet.
    panelUnloadedEvent(*panel, m_isAnimating);
    m_activePanel->OnHide();
  }
  m_activePanel = panel;
  panel->OnShow();
  LogManager::instance().AddBreadcrumb("HomeScreen:" + name);

  if (animate) {
    if (!Quorvane::QualitySettingsHelper::IsLowEndDevice()) m_isAnimating = true;
    AudioManager::instance().PlayEffect("UI_HomeScreenPage");
  }
  // A turn without animation during a slide does not jump either; the slide goes on towards the
  // new page.
  if (!m_isAnimating) JumpToActivePanel();
  panelLoadedEvent(*panel, m_isAnimating);
}

void HomeScreenPanelGroup::ScrollBy(int pages, bool swiped) {
  if (!m_activePanel) return;
  if (BaseHomeScreenPanel* neighbour = GetPanel(m_activePanel->index() + pages))
    ShowPanel(neighbour, /*animate=*/true, swiped);
}

void HomeScreenPanelGroup::OnFrame() {
  if (!m_activePanel || !scrollRect) return;
  // The cells are fitted before anything moves, because the goal depends on their size. Snap works
  // out the goal anew each time, so only a resting row needs the extra jump.
  const bool resized = FitCellsToViewport();  // by a banner ad, or with the window
  if (m_isAnimating)
    Snap();
  else if (resized)
    JumpToActivePanel();
}

void HomeScreenPanelGroup::Snap() {
  const float position = scrollRect->NormalisedPosition().x, target = GetActivePanelPosition();
  if (std::abs(target - position) > SNAP_TOLERANCE) {
    // At 60 frames a second the share is 8 / 60 = 0.133, so from 0 towards 0.5 the first step ends
    // at 0.067. A frame of 0.125 seconds or more covers the whole way; the limit of 1 keeps it
    // from overshooting.
    const float share = std::min(Clock::Delta() * SNAP_SPEED, 1.0f);
    return scrollRect->SetNormalisedPosition(Axis::Horizontal, std::lerp(position, target, share));
  }
  JumpToActivePanel();
  m_isAnimating = false;
  panelSnapComplete(*m_activePanel, false);
}

void HomeScreenPanelGroup::JumpToActivePanel() {
  if (scrollRect) scrollRect->SetNormalisedPosition(Axis::Horizontal, GetActivePanelPosition());
}

/// As the scroll view counts: from 0 at the row's left end to 1 at its right one.
float HomeScreenPanelGroup::GetActivePanelPosition() const {
  // Five cells of 1000 with spacing 20 and no padding make a row of 5 * 1020 - 20 = 5080. In a
  // view of 1000 it can travel 4080, so the page with index 2 lies at 2040 / 4080 = 0.5. A row no
  // wider than the view cannot travel and gives 0.
  const float spacing = gridLayoutGroup->Spacing().x, pitch = gridLayoutGroup->CellSize().x + spacing;
  const Sides& padding = gridLayoutGroup->Padding();
  const float rowWidth =
      pitch * gridLayoutGroup->Owner().ChildCount() - spacing + padding.left + padding.right;
  const float travel = rowWidth - scrollRect->Place().Size().x;
  return travel > 0 ? pitch * m_activePanel->index() / travel : 0;
}
