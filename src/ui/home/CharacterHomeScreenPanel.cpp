/*
 * Fills a home page with recipe cells, the resources they yield and a button that pays for a timed
 * run. Populate builds the page; afterwards a change in the amount of timed tokens refreshes the
 * button and its badge. A click on the button takes the payment first and loads the run's screen
 * second. The tutorial is asked for after a wait that begins at unlock or when the page is shown,
 * and that ends early when the page is hidden.
 */
#include "ui/home/CharacterHomeScreenPanel.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/OwnText.h"
#include "crossword/level/CrossLevelManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/CraftingRecipeConfig.h"
#include "economy/crafting/views/CharacterCraftingRecipeCell.h"
#include "economy/display/ResourceCell.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/util/Lists.h"
#include "modes/timed/TimedRunTicket.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/analytics/FunnelTrackingHelper.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpManager.h"
#include "ui/tutorials/TutorialManager.h"

class TimedCrossLevelScreen;

REGISTER_TYPE(CharacterHomeScreenPanel)
REGISTER_TYPE(CharacterHomeScreenPanelFeatureLockPanel)
REGISTER_TYPE(CharacterHomeScreenPanelFeatureButton)
REGISTER_TYPE(CharacterHomeScreenPanelFeatureBadge)

using FunnelTrackingHelper::CHARACTER_SYSTEM;
using Quorvane::AnalyticsHelper::TrackNavActionEvent;

namespace {

// Names this page as the source in the analytics of its play and info buttons.
constexpr const char* ORIGIN = "CharacterHomeScreenPanel";
constexpr const char* FEATURE = "Characters";  // the name of its lock, its help page and its tutorial
// The first step is tried on a click of the navigation button, the second after a run has been
// paid for.
constexpr int FUNNEL_STEP_PAGE_OPENED = 1, FUNNEL_STEP_PLAY_PRESSED = 6;

/// Each once, in the order in which the recipes name them.
std::vector<std::string> GetYieldedResources(const CraftingManager::Recipes& recipes) {
  // Recipes that yield A, B and then A, C give A, B, C; a reward with no resource name adds
  // nothing.
  std::vector<std::string> names;
  for (const auto& recipe : recipes)
    for (const auto& reward : RewardHelper::GetRewards<ResourceReward>(recipe->rewards))
      if (!reward->resourceName.empty() && !Contains(names, reward->resourceName))
        names.push_back(reward->resourceName);
  return names;
}

bool TryPayForRun() {
  // The row is sent only after the payment, with the cost that was really paid; a failed payment
  // sends nothing.
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "TimedCrossLevelStart";
  const auto paid = TimedRunTicket::TryPay();
  if (!paid) return false;
  row.AddCost(paid);
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return true;
}

}  // namespace

// --- set-up

void CharacterHomeScreenPanel::OnCreate() {
  BaseHomeScreenPanel::OnCreate();
  ResourceManager::resourceAmountModifiedEvent.Add(*this,
                                                   &CharacterHomeScreenPanel::OnResourceAmountModified);
  // A lock that opens while the page is already in view starts the tutorial wait too, without
  // another OnShow.
  if (featureLockPanel)
    featureLockPanel->onUnlockEvent.Add(*this, [this](FeatureLockPanel&) { AskForTutorial(); });
}

Routine CharacterHomeScreenPanel::Populate(int index) {
  TimedRunTicket::GiveBack();  // every way out of a run leads here, and a kill in the countdown does too
  co_await BaseHomeScreenPanel::Populate(index);
  if (infoText) infoText->SetText(OwnText(*this, "InfoText"));
  if (infoButton) SetActive(infoButton, GameHelpManager::instance().HasPage(FEATURE));
  co_await PopulateRecipes();
  // Comes after GiveBack, so the cost is checked against what the player holds once a ticket has
  // been returned.
  RefreshPlayButton();
  co_await NextFrame();
}

Routine CharacterHomeScreenPanel::PopulateRecipes() {
  // Stays empty when the recipe layout is missing; the resource cells are then populated from an
  // empty list.
  CraftingManager::Recipes recipes;
  if (characterCraftingRecipeCellLayout) {
    recipes = CraftingManager::instance().GetCraftingRecipeConfigsByCategory("Character");
    co_await characterCraftingRecipeCellLayout->PopulateCellsRoutine(recipes);
  }
  if (resourceCellLayout) resourceCellLayout->PopulateCells(GetYieldedResources(recipes), nullptr);
}

int CharacterHomeScreenPanel::GetBadgeCount() const {
  // While locked, the page counts 1 if it could be unlocked now and 0 if not; runs and recipes
  // don't count until the lock is open.
  if (featureLockPanel && featureLockPanel->IsLocked()) return featureLockPanel->IsUnlockable() ? 1 : 0;

  // A play badge of 2 and recipe cells with 1, 0 and 1 add up to 4.
  int count = playButtonBadge ? playButtonBadge->badgeCount() : 0;
  if (characterCraftingRecipeCellLayout)
    for (const auto& cell : characterCraftingRecipeCellLayout->GetCells())
      if (cell) count += cell->GetBadgeCount();
  return count;
}

// --- the timed run

void CharacterHomeScreenPanel::OnResourceAmountModified(const std::string& resourceName, int) {
  // The event names the resource that changed; only the token that pays for runs matters to the
  // button and its badge.
  if (resourceName != ResourceName::TIMED_CROSS_TOKEN) return;
  if (playButtonBadge) playButtonBadge->ForceRefreshOnNextUpdate();
  RefreshPlayButton();
}

void CharacterHomeScreenPanel::RefreshPlayButton() {
  if (!playButton) return;
  const auto cost = CrossLevelManager::instance().GetCostToPlayTimedLevel();
  // With no cost to be had the button is blocked, and the icon and text keep what they showed
  // before.
  playButton->SetInteractable(cost && cost->Check(1));
  if (!cost) return;
  SetSprite(playCostIconImage,
            SpriteManager::instance().LoadPrefixedSprite("ResourceIcon_", cost->resourceName));
  SetText(playCostText, "×" + std::to_string(cost->amount));
}

void CharacterHomeScreenPanel::OnPlayButtonClick() {
  // While a screen loads, the run's own would be refused after it was paid for.
  if (m_isEnteringTimedCrossLevel || ViewManager::instance().loadingScreen()) return;
  // When the payment fails nothing has been set or loaded, so the button can be pressed again.
  if (!TryPayForRun()) return;

  // Set only once the run is paid for; a second click before the screen changes then returns above
  // and doesn't pay twice.
  m_isEnteringTimedCrossLevel = true;
  ViewManager::instance().LoadScreen<TimedCrossLevelScreen>(nullptr, /*playTransition=*/true,
                                                            /*showTransitionElements=*/true);
  TrackNavActionEvent(ORIGIN, "PlayButton", "", "clicked");
  FunnelTrackingHelper::TryTrackFunnelStep(CHARACTER_SYSTEM, FUNNEL_STEP_PLAY_PRESSED);
}

// --- explanations

void CharacterHomeScreenPanel::OnInfoButtonClick() {
  DialogHelper::DisplayGameHelpDialog(FEATURE, /*disablePagination=*/true);
  TrackNavActionEvent(ORIGIN, "InfoButton", "", "clicked");
}

void CharacterHomeScreenPanel::OnShow() {
  BaseHomeScreenPanel::OnShow();
  // A page without a lock panel doesn't ask for the tutorial, neither here nor through the unlock
  // event.
  if (featureLockPanel && featureLockPanel->HasUnlocked()) AskForTutorial();
}

void CharacterHomeScreenPanel::OnHide() {
  BaseHomeScreenPanel::OnHide();
  // Pages stay active out of sight, so the wait would otherwise run on and the tutorial come up
  // over another page.
  m_tutorialWait.Stop();
}

/// At each visit, since the player may have left before it spoke.
void CharacterHomeScreenPanel::AskForTutorial() {
  // Drops a wait that is already running: an unlock just after OnShow starts the full time anew,
  // and the tutorial is asked for once, not twice.
  m_tutorialWait.Stop();
  m_tutorialWait = StartRoutine(WaitAndShowTutorial());
}

Routine CharacterHomeScreenPanel::WaitAndShowTutorial() {
  co_await Seconds(showTutorialAfterUnlockWaitTime);
  TutorialManager::instance().TryActivateTutorial(FEATURE);
}

// --- the banner ad

void CharacterHomeScreenPanel::BannerAdDisplayed() {
  if (!Quorvane::SystemInfoHelper::IsIphone10()) return;
  // Lift is given the difference between the panel's present y and -220: at y = -100 that is -120.
  // SetTop below is given its value outright.
  if (topPanel) m_bannerRoom.Lift(topPanel, -220 - topPanel->placement.AnchoredPosition().y);
  m_bannerRoom.SetTop(scrollPanel, -550);
}

// --- its lock and its navigation button

FeatureLockHelper::Config CharacterHomeScreenPanelFeatureLockPanel::GetFeatureLockConfig() const {
  return FeatureLockHelper::GetFeatureLockConfigByName(FEATURE);
}

SceneObject* CharacterHomeScreenPanelFeatureButton::TryGetDooberTarget(const std::string& dooberName) {
  // The name has to begin with both prefixes, one after the other; for other names the button
  // offers no target and returns null.
  const std::string materials = std::string(ResourceManager::DOOBER_PREFIX) + ResourceName::CHARACTER_PREFIX;
  return dooberName.starts_with(materials) ? &Owner() : nullptr;
}

void CharacterHomeScreenPanelFeatureButton::OnFeatureButtonClick() {
  // Tried before the base class turns the page, so the step is tracked even if that ends in a
  // warning.
  FunnelTrackingHelper::TryTrackFunnelStep(CHARACTER_SYSTEM, FUNNEL_STEP_PAGE_OPENED);
  BaseHomeScreenPanelFeatureButton::OnFeatureButtonClick();
}
