/*
 * Fills the panel from one leaderboard entry: the name, the rank and the movement since an earlier
 * rank. Populate does it all in one call, and every widget is checked on its own before it is
 * touched.
 */
#include "ui/leaderboard/LeaderboardPlayerInfoPanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "save/leaderboards/LeaderboardModel.h"
#include "save/session/SessionManager.h"

REGISTER_TYPE(LeaderboardPlayerInfoPanel)

void LeaderboardPlayerInfoPanel::Populate(const std::shared_ptr<LeaderboardEntryModel>& leaderboardEntry,
                                          int lastPosition) {
  if (!leaderboardEntry) return;
  const auto& texts = LocalizationManager::instance();
  const int position = leaderboardEntry->position;

  if (nameInfoButton) nameInfoButton->Owner().SetActive(!SessionManager::instance().HasDisplayName());
  if (nameLabel) {
    // Markup goes off before the text is set, so tags in a display name show as plain characters.
    nameLabel->SetMarkup(false);
    nameLabel->SetText(texts.GetText("LeaderboardPlayerName", {{"name", leaderboardEntry->displayName}}));
  }
  if (positionChangeContainer) positionChangeContainer->SetActive(lastPosition >= 0);
  // A higher number is a worse rank, so a move from 12 to 9 gives -3: three ranks won.
  if (lastPosition >= 0) ShowChange(position - lastPosition);
  if (positionLabel)
    positionLabel->SetText(
        texts.GetText("LeaderboardPosition", {{"position", Quorvane::StringUtil::FormatInt(position)}}));
}

void LeaderboardPlayerInfoPanel::ShowChange(int ranksLost) {
  // Both icons are set each time, so 0 hides both. The label gets the size alone, since the icons
  // tell the direction.
  if (positionUpIcon) positionUpIcon->Owner().SetActive(ranksLost < 0);
  if (positionDownIcon) positionDownIcon->Owner().SetActive(ranksLost > 0);
  if (positionChangeLabel)
    positionChangeLabel->SetText(
        Quorvane::StringUtil::AbbreviateNumber(std::abs(ranksLost), 2, /*trimZeroPrecision=*/true));
}

void LeaderboardPlayerInfoPanel::OnNameInfoClick() {
  SessionManager::instance().DisplayUpdateDisplayNameConfirmationDialog();
}
