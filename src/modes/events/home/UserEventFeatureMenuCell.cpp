/*
 * Fills the card of the activated event and keeps its countdown, level, score and entry button up
 * to date. Populate takes the activated schedule and holds it, draws the theme and the milestones
 * from it and ends in Refresh, which works from that same schedule until the next Populate. Level
 * and score come from the player's run, through UserEventRageModeHelper. Both click handlers read
 * the held schedule too, and do nothing without one.
 */
#include "modes/events/home/UserEventFeatureMenuCell.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeHelper.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/home/UserEventFeatureButtons.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

class EventCrossLevelScreen;

REGISTER_TYPE(UserEventMilestoneRewardPanel)
REGISTER_TYPE(UserEventFeatureMenuCell)
REGISTER_TYPE(UserEventFeatureMenuCellLockPanel)

namespace Rage = UserEventRageModeHelper;

// Asks the manager for the schedule, as the panel holds none, and stays as it was when no event is
// activated.
void UserEventMilestoneRewardPanel::Populate(const MilestoneRewards& milestoneRewards) {
  if (const auto& schedule = UserEventManager::instance().activatedSchedule())
    PopulateMilestones(milestoneRewards, Rage::GetMilestoneLevelReached(schedule));
}

void UserEventFeatureMenuCell::Populate(std::shared_ptr<CellData> cellData) {
  // Set before anything below reads it. Without a schedule the theme and the milestones are
  // skipped, and Refresh hides the card.
  m_schedule = UserEventManager::instance().activatedSchedule();
  BaseModeMenuCell::Populate(std::move(cellData));
  if (m_schedule) PopulateTheme();
  if (m_schedule && milestonePanel) milestonePanel->Populate(Rage::GetEventMilestoneRewards(m_schedule));
  Refresh();
}

void UserEventFeatureMenuCell::PopulateTheme() {
  const auto eventTemplate = m_schedule->GetTemplateConfig();
  const auto& texts = LocalizationManager::instance();
  const std::string type = eventTemplate ? eventTemplate->eventType() : "";
  const std::string name =
      texts.GetPrefixedText("EventName_", eventTemplate ? eventTemplate->theme : "Default");
  // Shown even without a template, with an empty type and the name for "Default"; the sprites
  // below then keep what they had.
  ShowTitle({{"type", type}, {"name", name}});
  if (!eventTemplate) return;

  auto& sprites = SpriteManager::instance();
  SetSprite(scoreCollectionIcon, sprites.LoadPrefixedSprite("EventMechanic_", eventTemplate->theme));
  SetSprite(bannerIcon, sprites.LoadPrefixedSprite("EventIconBanner_", eventTemplate->theme));
  SetSprite(backgroundImage, sprites.LoadPrefixedSprite("EventBanner_", eventTemplate->theme));
}

void UserEventFeatureMenuCell::Refresh() {
  const bool isOffered = m_schedule && UserEventManager::instance().IsEnabled();
  SetActive(isOffered);
  // Everything below dereferences m_schedule, so a card without one must leave here.
  if (!isOffered) return;

  ShowTimeLeft(TimeHelper::GetTimeRemainingUntilEvent(m_schedule->GetTimestampToDisplay()));
  RefreshLevelAndScore();
  if (leaderboardButton) leaderboardButton->Refresh();
  // An event begins without a swap, since it was activated for its countdown.
  const bool isOpen = UserEventManager::IsEventEligible(m_schedule);
  if (featureButton) featureButton->SetInteractable(isOpen);
  // The lock lies where the panel's words would.
  const bool isLocked = featureLockPanel && featureLockPanel->IsLocked();
  // Before the event opens, a locked player sees the lock alone and an unlocked one sees this
  // panel. Once it is open the panel is gone for both.
  SetActive(inactivePanel, !isOpen && !isLocked);
}

void UserEventFeatureMenuCell::RefreshLevelAndScore() {
  // Creates the run if the player has none yet. A new one has maxLevelReached 0 and so reads
  // "NoLevel", although its current level is already 1.
  const auto run = Rage::GetLevelModel(m_schedule->name, /*createIfEmpty=*/true);
  if (!run) return;
  if (highLevelLabel)
    highLevelLabel->SetText(OwnText(*this, run->maxLevelReached > 0 ? "HighLevel" : "NoLevel",
                                    {{"level", std::to_string(run->maxLevelReached)}}));
  if (totalScoreLabel) totalScoreLabel->SetText(std::to_string(run->mechanicsCount));
}

void UserEventFeatureMenuCell::OnInfoButtonClick() {
  if (!m_schedule) return;
  const std::vector<std::string> names = m_schedule->GetTutorialsNames();
  const std::string cannot = "Cannot display intro dialog; ";
  if (names.empty())
    return Log::Warning(cannot + "tutorial names are not set for event " + m_schedule->name, this);
  // Only the first tutorial is shown, so an empty name further down the list does no harm here.
  if (names.front().empty())
    return Log::Warning(cannot + "firstTutorial is not set for event " + m_schedule->name, this);
  DialogHelper::DisplayGameHelpDialog(names.front(), /*disablePagination=*/true);
}

void UserEventFeatureMenuCell::OnFeatureMenuButtonClick() {
  const auto eventTemplate = m_schedule ? m_schedule->GetTemplateConfig() : nullptr;
  // The screen is matched by its type name, so a template that asks for another one makes the
  // click do nothing. The played flag is set only past this point, when the screen is about to
  // load.
  if (!eventTemplate || eventTemplate->GetLevelScreenType() != NameOf<EventCrossLevelScreen>()) return;
  UserEventManager::instance().SetEventPlayedFlag(true);
  ViewManager::instance().LoadScreen<EventCrossLevelScreen>(nullptr, /*playTransition=*/true,
                                                            /*showTransitionElements=*/false);
}

FeatureLockHelper::Config UserEventFeatureMenuCellLockPanel::GetFeatureLockConfig() const {
  return FeatureLockHelper::GetFeatureLockConfigByName(UserEventManager::FEATURE_LOCK_NAME);
}
