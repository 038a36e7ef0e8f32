/*
 * Connects a view to the banner ad's events, and switches its controls or its vertical scrolling
 * off and on again. Each Disable records just what it changed, and the matching Reenable works
 * from that list alone. A flag beside each list keeps the two calls alternating.
 */
#include "ui/root/BaseViewBehaviour.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/device/PlatformUtil.h"
#include "services/ads/BannerAdsManager.h"

REGISTER_TYPE(BaseViewBehaviour)

void BaseViewBehaviour::OnCreate() {
  if (Quorvane::PlatformUtil::isWeb()) {
    for (ScrollView* scrollView : root().GetComponentsInChildren<ScrollView>())
      SetScrollSensitivity(scrollView, WEB_SCROLL_SENSITIVITY);
  }
  // A view that needs no banner room doesn't subscribe, so these events never call its
  // BannerAdDisplayed or BannerAdHidden.
  if (!BannerRoom::IsNeededBy(*this)) return;
  BannerAdsManager::bannerAdDisplayEvent.Add(*this, &BaseViewBehaviour::BannerAdDisplayed);
  BannerAdsManager::bannerAdHideEvent.Add(*this, &BaseViewBehaviour::BannerAdHidden);
}

void BaseViewBehaviour::OnDestroyed() {
  BannerAdsManager::bannerAdDisplayEvent.Remove(*this);
  BannerAdsManager::bannerAdHideEvent.Remove(*this);
}

void BaseViewBehaviour::DisableSelectableComponents(const std::vector<Ref<Control>>& excludeList) {
  if (m_areSelectableComponentsDisabled)
    return Log::Warning("Selectable components are already disabled.", &root());

  for (Control* control : root().GetComponentsInChildren<Control>()) {
    const bool isExcluded = std::find(excludeList.begin(), excludeList.end(), control) != excludeList.end();
    // Only what is switched off here is recorded: of three controls with one off already, two go
    // into the list and the third stays off after Reenable.
    if (isExcluded || !control->IsInteractableSelf()) continue;
    control->SetInteractable(false);
    m_disabledSelectableComponents.push_back(control);
  }
  // Set even when the list stayed empty, so that the matching Reenable runs through without a
  // warning.
  m_areSelectableComponentsDisabled = true;
}

void BaseViewBehaviour::ReenableSelectableComponents() {
  if (!m_areSelectableComponentsDisabled)
    return Log::Warning("Selectable components were not disabled.", &root());

  // The list can hold refs that have become empty since the controls were switched off; those are
  // passed over.
  for (const Ref<Control>& control : m_disabledSelectableComponents)
    if (control) control->SetInteractable(true);
  m_disabledSelectableComponents.clear();
  m_areSelectableComponentsDisabled = false;
}

void BaseViewBehaviour::DisableScrollableComponents() {
  if (m_areScrollableComponentsDisabled)
    return Log::Warning("Scrollable components are already disabled.", &root());

  for (ScrollView* scrollView : root().GetComponentsInChildren<ScrollView>()) {
    // What doesn't scroll vertically is left out of the list, so Reenable can set everything in it
    // to true without having kept the old value.
    if (!scrollView->vertical) continue;
    SetVertical(scrollView, false);
    m_disabledScrollableComponents.push_back(scrollView);
  }
  m_areScrollableComponentsDisabled = true;
}

void BaseViewBehaviour::ReenableScrollableComponents() {
  if (!m_areScrollableComponentsDisabled)
    return Log::Warning("Scrollable components were not disabled.", &root());

  for (const Ref<ScrollView>& scrollView : m_disabledScrollableComponents) SetVertical(scrollView, true);
  m_disabledScrollableComponents.clear();
  m_areScrollableComponentsDisabled = false;
}
