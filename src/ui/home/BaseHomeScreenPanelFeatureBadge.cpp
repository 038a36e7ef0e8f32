/*
 * Gets a badge's count from the home page whose type the subclass names, once no loading screen is
 * up.
 */
#include "ui/home/BaseHomeScreenPanelFeatureBadge.h"

#include "engine/core/Describe.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(HomeScreenPanelBadge)

Routine HomeScreenPanelBadge::RefreshBadgeCount() {
  co_await Until([] { return !ViewManager::instance().loadingScreen(); });
  // The look-up is repeated at each refresh until a page is found, which is then kept.
  if (!m_homeScreenPanel) {
    if (const HomeScreen* homeScreen = HomeScreen::GetActive())
      m_homeScreenPanel = homeScreen->GetPanel(GetPanelType());
    co_await Seconds(0.1f);
  }
  if (m_homeScreenPanel) m_refreshBadgeCount = m_homeScreenPanel->GetBadgeCount();
  co_await NextFrame();
}
