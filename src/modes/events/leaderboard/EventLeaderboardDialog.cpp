/*
 * Draws the event leaderboard's rows with the icon of the activated theme, and takes away the
 * countdown and the tiers once no time is left. This is decided at the start and again at every
 * interval refresh, both times from GetSecondsLeft, which reads the activated schedule anew.
 */
#include "modes/events/leaderboard/EventLeaderboardDialog.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(EventLeaderboardEntryCell)
REGISTER_TYPE(EventLeaderboardEntryCellLayout)
REGISTER_TYPE(EventLeaderboardDialog)

void EventLeaderboardEntryCell::Populate(std::shared_ptr<LeaderboardEntryModel> entry) {
  LevelLeaderboardEntryCell::Populate(std::move(entry));
  // Spacer rows get no theme, and so no icon is loaded for them.
  const std::string theme = IsSpacer() ? "" : UserEventManager::instance().GetActivatedTemplateTheme();
  if (!theme.empty())
    SetSprite(mechanicIcon, SpriteManager::instance().LoadPrefixedSprite("EventMechanic_", theme));
}

// An event that is over gives 0 rather than a negative number, the same as having none activated.
int64_t EventLeaderboardDialog::GetSecondsLeft() const {
  const UserEventManager& events = UserEventManager::instance();
  return events.HasActivatedEvent() ? std::max<int64_t>(0, events.activatedSchedule()->GetTimeLeftToEnd())
                                    : 0;
}

void EventLeaderboardDialog::RefreshEveryInterval() {
  // The base class goes first, so that the visibility set afterwards is the one that stays.
  BasePeriodicLeaderboardDialog::RefreshEveryInterval();
  HideWhatComesAtTheEnd();
}

void EventLeaderboardDialog::HideWhatComesAtTheEnd() {
  const bool hasEnd = GetSecondsLeft() > 0;
  SetActive(timeLeftText, hasEnd, /*suppressDebugLog=*/true);
  SetActive(tierCellLayout, hasEnd, /*suppressDebugLog=*/true);
}
