#include "ui/home/NewAtHomeTutorial.h"

#include <algorithm>
#include <utility>

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "ui/features/BaseFeatureButton.h"
#include "ui/home/HomeScreen.h"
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

static BaseFeatureButton* FindButton(const std::string& tutorial) {
  const auto wanted = std::ranges::find(TUTORIALS, tutorial, &std::pair<std::string, std::string>::first);
  const SceneObject& home = HomeScreen::GetActive()->Owner();
  for (BaseFeatureButton* button : home.GetComponentsInChildren<BaseFeatureButton>())
    if (wanted != std::end(TUTORIALS) && button->GetType().name == wanted->second) return button;
  return nullptr;
}

/// Empty once the player has been everywhere.
static std::string GetLatestNews() {
  for (const auto& [name, button] : TUTORIALS) {
    const auto tutorial = TutorialManager::instance().GetTutorialConfig(name);
    if (tutorial && PrerequisiteHelper::CheckPrerequisites(tutorial->prereqs)) return name;
  }
  return "";
}

void NewAtHomeTutorial::TryActivateAny() {
  const std::string news = GetLatestNews();
  if (!news.empty()) TutorialManager::instance().TryActivateTutorial(news);
}

/// While it waited for the main page, its feature may have been opened, or another one have become the news.
bool NewAtHomeTutorial::CheckCanInitialize() {
  if (!MainHomeScreenPanel::IsFreeForOffers()) return false;
  if (config()->name == GetLatestNews())
    m_button = FindButton(config()->name);
  else
    Destroy();
  return m_button != nullptr;
}

/// Not by a dialog: cards and offers open by themselves, often just when the hand has come.
bool NewAtHomeTutorial::CheckIsFinished() {
  if (!initialized()) return false;
  return !m_button || !MainHomeScreenPanel::GetActive() ||
         !PrerequisiteHelper::CheckPrerequisites(config()->prereqs);
}

SceneObject* NewAtHomeTutorial::GetButtonPointerTarget() {
  return m_button && MainHomeScreenPanel::IsFreeForOffers() ? &m_button->Owner() : nullptr;
}
