/*
 * Tells the player through a toaster that a prize is waiting in the inbox.
 */
#include "content/texts/LocalizationManager.h"
#include "modes/common/leaderboards/PeriodicLeaderboards.h"
#include "rewards/inbox/InboxManager.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

void PeriodicLeaderboards::AnnouncePrize(const std::string& place, std::vector<std::string> inboxTags) {
  ViewManager::instance().EnqueueToaster(
      {.title = place,
       .description = LocalizationManager::instance().GetText("LeaderboardPrize_InInbox"),
       .isStillTrue = [tags = std::move(inboxTags)] {
         // The lambda owns its tags, so it can still be asked after AnnouncePrize has returned.
         return InboxManager::instance().HasUnclaimedInboxItemsWithTags(tags);
       }});
}
