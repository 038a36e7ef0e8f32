#include "ui/home/BaseHomeScreenPanel.h"

#include "engine/core/Describe.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/device/SystemInfoHelper.h"
#include "ui/features/FeatureLockPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"

REGISTER_TYPE(BaseHomeScreenPanel)

static constexpr float TOP_OFFSET_UNDER_BANNER = -220;

static void SetTopOffset(Placement& place, float offset) {
  place.SetOffsetMax({place.OffsetMax().x, offset});
}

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
  const auto* scrollView = GetComponentInChildren<ScrollView>();
  if (!scrollView || !Quorvane::SystemInfoHelper::IsIphone10()) return;
  if (!m_scrollRectDefaultOffset) m_scrollRectDefaultOffset = scrollView->Place().OffsetMax().y;
  SetTopOffset(scrollView->Place(), TOP_OFFSET_UNDER_BANNER);
}

void BaseHomeScreenPanel::RestoreScrollView() {
  const auto* scrollView = GetComponentInChildren<ScrollView>();
  if (scrollView && m_scrollRectDefaultOffset) SetTopOffset(scrollView->Place(), *m_scrollRectDefaultOffset);
}
