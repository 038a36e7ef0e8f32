/*
 * Fills a row whose level and score come out of the entry's single score value, once the base has
 * had the entry.
 */
#include "modes/common/leaderboards/LevelLeaderboardEntryCell.h"

#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/common/leaderboards/PairLeaderboardScore.h"
#include "save/names/AvatarLoader.h"

REGISTER_TYPE(LevelLeaderboardEntryCell)

using Quorvane::StringUtil::FormatInt;

void LevelLeaderboardEntryCell::Populate(std::shared_ptr<LeaderboardEntryModel> entry) {
  BaseLeaderboardEntryCell::Populate(entry);
  // Everything below reads the entry's fields, which are of no use to a spacer.
  if (IsSpacer()) return;

  LevelLeaderboardScore score;
  score.encryptedValue = entry->score;
  // Only encryptedValue has been set so far, so this has to come before the two getters.
  score.Decrypt();
  SetText(levelText, OwnText(*this, "Level", {{"level", FormatInt(score.GetDecryptedLevelValue())}}));
  SetText(scoreText, FormatInt(score.GetDecryptedScoreValue()));
  if (avatarLoader) avatarLoader->LoadWithPlayFabId(entry->playFabId);
}
