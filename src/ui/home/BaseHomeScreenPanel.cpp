/*
 * Keeps a home page's index, fills its lock panel if it has one, and passes being shown or hidden
 * on to the navigation button linked to it. The button is optional: until SetNavigationButton has
 * run, OnShow and OnHide do nothing.
 */
#include "ui/home/BaseHomeScreenPanel.h"

#include "engine/core/Describe.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/device/SystemInfoHelper.h"
#include "ui/features/FeatureLockPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"

REGISTER_TYPE(BaseHomeScreenPanel)

static constexpr float TOP_OFFSET_UNDER_BANNER = -220;

Routine BaseHomeScreenPanel::Populate(int index) {
  m_index = index;
  if (featureLockPanel) featureLockPanel->Populate();
  co_await NextFrame();
}

void BaseHomeScreenPanel::SetNavigationButton(BaseHomeScreenPanelFeatureButton& button) {
  m_navigationButton = button;
}

void BaseHomeScreenPanel::OnShow() {
  if (m_navigationButton) m_navigationButton->ToggleSelected(true, /*animate=*/true);
}

void BaseHomeScreenPanel::OnHide() {
  if (m_navigationButton) m_navigationButton->ToggleSelected(false, /*animate=*/true);
}

void BaseHomeScreenPanel::LowerScrollViewForBanner() {
  // Only the first scroll view found is lowered; without one, or where IsIphone10 is false,
  // nothing moves.
  const auto* scrollView = GetComponentInChildren<ScrollView>();
  if (scrollView && Quorvane::SystemInfoHelper::IsIphone10())
    m_bannerRoom.SetTop(scrollView->Owner(), TOP_OFFSET_UNDER_BANNER);
}
