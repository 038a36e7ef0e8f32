/*
 * Fills one row of a leaderboard, where a spacer gets nothing beyond the base call. The player's
 * own row, known by its id, gets the highlight and a localised text in place of the name; others
 * show the name from their data. Both then go through ShowPosition.
 */
#include "ui/leaderboard/BaseLeaderboardEntryCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "save/backend/PlayFabManager.h"
#include "save/names/AvatarLoader.h"

REGISTER_TYPE(BaseLeaderboardEntryCell)

void BaseLeaderboardEntryCell::Populate(std::shared_ptr<LeaderboardEntryModel> leaderboardEntry) {
  BaseCell::Populate(std::move(leaderboardEntry));
  if (IsSpacer()) return;

  const bool isPlayer = data->playFabId == PlayFabManager::instance().playFabId;
  if (highlightGlow) highlightGlow->SetActive(isPlayer);
  if (isPlayer) {
    ShowAsPlayer();
  } else if (nameText) {
    // Comes before the text is set, so that tags in a name appear as plain characters.
    nameText->SetMarkup(false);  // a stranger has typed it
    nameText->SetText(data->displayName);
  }
  ShowPosition(data->position);
}

void BaseLeaderboardEntryCell::ShowAsPlayer() {
  if (backgroundImage) backgroundImage->SetSprite(highlightSprite);
  if (!nameText) return;
  nameText->SetText(LocalizationManager::instance().GetText("BaseLeaderboardEntryCell_CurrentPlayer"));
  nameText->SetColor(highlightColor);
}

void BaseLeaderboardEntryCell::ShowPosition(int position) {
  SetText(positionText, std::to_string(position));
  if (!positionIcon) return;
  // Positions count from 1, sprites from 0: with three sprites, position 3 takes the last one,
  // while 0 and 4 hide the icon.
  const bool hasIcon = position >= 1 && position <= std::ssize(positionSprites);
  positionIcon->Owner().SetActive(hasIcon);
  if (hasIcon) positionIcon->SetSprite(positionSprites[position - 1]);
}
