/*
 * Takes in new screens, gives them spare room above and below on a notched phone, and opens a
 * strip for the banner ad while one is shown. BannerRoom::IsNeededBy looks for that strip: where
 * bannerAdContainer is set, the views inside don't subscribe to the banner events themselves.
 */
#include "ui/root/ScreenPanel.h"

#include "content/assets/TemplateManager.h"
#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "foundation/device/SystemInfoHelper.h"
#include "services/ads/BannerAdsManager.h"
#include "ui/root/BaseScreen.h"

REGISTER_TYPE(ScreenPanel)

static constexpr float NOTCHED_BANNER_HEIGHT = 220;

void ScreenPanel::OnCreate() {
  ShowBufferOnNotchedPhone(topBufferContainer, "Top");
  ShowBufferOnNotchedPhone(bottomBufferContainer, "Bottom");
  BannerAdsManager::bannerAdDisplayEvent.Add(*this, &ScreenPanel::BannerAdDisplayed);
  BannerAdsManager::bannerAdHideEvent.Add(*this, &ScreenPanel::BannerAdHidden);
}

void ScreenPanel::OnDestroyed() {
  BannerAdsManager::bannerAdDisplayEvent.Remove(*this);
  BannerAdsManager::bannerAdHideEvent.Remove(*this);
}

BaseScreen* ScreenPanel::AddScreen(const std::string& name) {
  const Template<BaseScreen> original = TemplateManager::instance().GetTemplate(name);
  if (original) return &original.Copy(screenContainer.get());

  // A template counts as false in two cases, and Object() tells them apart: the object is there
  // but lacks a BaseScreen, or there is no object at all.
  Log::Warning(original.Object() ? "Cannot add screen; screenComponent is null: " + name
                                 : "Cannot add screen; screenTemplate is null " + name,
               this);
  return nullptr;
}

void ScreenPanel::ShowBufferOnNotchedPhone(const Ref<SceneObject>& buffer, const std::string& side) {
  if (!buffer) return Log::Warning(side + " Buffer Container is null.", this);
  // Set both ways, so a buffer that the template has switched on goes off on other devices.
  buffer->SetActive(Quorvane::SystemInfoHelper::IsIphone10());
}

void ScreenPanel::BannerAdDisplayed() {
  if (!bannerAdContainer) return;
  bannerAdContainer->SetActive(true);

  auto* element = bannerAdContainer->GetComponent<LayoutElement>();
  // The strip is open by now; other devices keep the height that the template gives it.
  if (!element || !Quorvane::SystemInfoHelper::IsIphone10()) return;
  // Minimum and preferred height both become 220, so that the layout has no smaller height to fall
  // back on, while the widths stay. Hiding the ad doesn't reset them, as the whole strip is
  // switched off then.
  element->SetMinimum({element->Minimum().x, NOTCHED_BANNER_HEIGHT});
  element->SetPreferred({element->Preferred().x, NOTCHED_BANNER_HEIGHT});
}

void ScreenPanel::BannerAdHidden() {
  if (bannerAdContainer) bannerAdContainer->SetActive(false);
}
