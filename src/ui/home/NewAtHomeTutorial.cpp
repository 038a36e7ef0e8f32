#include "ui/home/NewAtHomeTutorial.h"

#include <algorithm>
#include <utility>

#include "engine/core/Describe.h"
#include "ui/features/BaseFeatureButton.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(NewAtHomeTutorial)

/// With the class of the button that leads there, from the last to open to the first.
static const std::pair<std::string, std::string> TUTORIALS[] = {
    {"EventsAtHome", "FeatureMenuHomeScreenPanelFeatureButton"},
    {"CharactersAtHome", "CharacterHomeScreenPanelFeatureButton"},
    {"BlitzAtHome", "FeatureMenuHomeScreenPanelFeatureButton"},
    {"DailyChallengeAtHome", "FeatureMenuHomeScreenPanelFeatureButton"},
    {"DailyScratchAtHome", "DailyScratchFeatureButton"},
    {"TrophiesAtHome", "TrophiesFeatureButton"},
};

/// Null while another page, a comic, a dialog or a transition is in sight.
static const HomeScreen* GetFreeHome() {
  const HomeScreen* home = HomeScreen::GetActive();
  const auto* page = home && home->homeScreenPanelGroup
                         ? dynamic_cast<const MainHomeScreenPanel*>(home->homeScreenPanelGroup->activePanel())
                         : nullptr;
  return page && page->IsFreeForOffers() ? home : nullptr;
}

static BaseFeatureButton* FindButton(const HomeScreen& home, const std::string& tutorial) {
  const auto wanted = std::ranges::find(TUTORIALS, tutorial, &std::pair<std::string, std::string>::first);
  for (BaseFeatureButton* button : home.Owner().GetComponentsInChildren<BaseFeatureButton>())
    if (wanted != std::end(TUTORIALS) && button->GetType().name == wanted->second) return button;
  return nullptr;
}

void NewAtHomeTutorial::TryActivateAny() {
  for (const auto& [name, button] : TUTORIALS)
    if (TutorialManager::instance().TryActivateTutorial(name)) return;
}

bool NewAtHomeTutorial::CheckCanInitialize() {
  if (const HomeScreen* home = GetFreeHome()) m_button = FindButton(*home, config()->name);
  return m_button != nullptr;
}

bool NewAtHomeTutorial::CheckIsFinished() {
  return initialized() && !GetFreeHome();
}

SceneObject* NewAtHomeTutorial::GetButtonPointerTarget() {
  return m_button ? &m_button->Owner() : nullptr;
}
