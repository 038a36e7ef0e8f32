#include "ui/home/NewAtHomeTutorial.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "ui/features/BaseFeatureButton.h"
#include "ui/features/FeatureButtonsPanel.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(NewAtHomeTutorial)

/// Null while another page, a comic, a dialog or a transition is in sight.
static const MainHomeScreenPanel* GetPage() {
  const HomeScreen* home = HomeScreen::GetActive();
  const auto* page = home && home->homeScreenPanelGroup
                         ? dynamic_cast<const MainHomeScreenPanel*>(home->homeScreenPanelGroup->activePanel())
                         : nullptr;
  return page && page->IsFreeForOffers() ? page : nullptr;
}

static BaseFeatureButton* FindButtonWithNews(const Ref<FeatureButtonsPanel>& buttons) {
  if (!buttons) return nullptr;
  const auto found = std::ranges::find_if(buttons->featureButtons(), [](const auto& button) {
    return button && button->IsActive() && button->GetBadgeCount() > 0;
  });
  return found == buttons->featureButtons().end() ? nullptr : found->get();
}

bool NewAtHomeTutorial::CheckCanInitialize() {
  if (const MainHomeScreenPanel* page = GetPage())
    m_button = FindButtonWithNews(page->leftFeatureButtonsPanel);
  return m_button != nullptr;
}

bool NewAtHomeTutorial::CheckIsFinished() {
  return initialized() && !GetPage();
}

SceneObject* NewAtHomeTutorial::GetButtonPointerTarget() {
  return m_button ? &m_button->Owner() : nullptr;
}
