/*
 * Closes the dialogs and turns the home screen to the page whose class is named; the play variant
 * then clicks a button there. Navigate asks CanNavigate first, which is what ensures a home screen
 * and a known page.
 */
#include "ui/home/HomeNavigators.h"

#include "engine/core/Describe.h"
#include "ui/features/BaseFeatureButton.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(HomePageNavigator)
REGISTER_TYPE(PlayNavigator)

bool HomePageNavigator::CanNavigate() const {
  return HomeScreen::GetActive() && Type::Find(page);
}

void HomePageNavigator::NavigateInternal() {
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  HomeScreen::GetActive()->ShowPanel(Type::Find(page), /*animate=*/true);
}

void PlayNavigator::NavigateInternal() {
  HomePageNavigator::NavigateInternal();
  const auto* main = HomeScreen::GetActive()->GetPanel<MainHomeScreenPanel>();
  if (!main) return;
  // The crossword button goes first: if both are active, the league's isn't clicked.
  for (const auto& button : {main->crossFeatureButton, main->leagueFeatureButton})
    if (button && button->IsActive() && button->state() == FeatureButtonState::Active)
      return button->OnFeatureButtonClick();
}
