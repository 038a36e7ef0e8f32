#include "content/texts/LocalizationManager.h"
#include "modes/common/leaderboards/PeriodicLeaderboards.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

void PeriodicLeaderboards::AnnouncePrize(const std::string& place) {
  ViewManager::instance().EnqueueToaster(
      {.title = place, .description = LocalizationManager::instance().GetText("LeaderboardPrize_InInbox")});
}
