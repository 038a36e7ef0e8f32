/*
 * Fills the league's win dialog in two stages. Populate hides the score block and leaves the rest
 * to the base class; AnimateProgress then writes the score from the options and reveals the block
 * with a sound.
 */
#include "modes/league/LeagueCrossLevelCompleteDialog.h"

#include "content/assets/SpriteManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(LeagueCrossLevelCompleteDialog)

Routine LeagueCrossLevelCompleteDialog::Populate(std::shared_ptr<Options> options) {
  // This comes before the first wait, so that the block is not seen with a label that has yet to
  // be set.
  SetActive(infoContainer, false);
  co_await BaseLevelCompleteDialog::Populate(std::move(options));
}

Routine LeagueCrossLevelCompleteDialog::AnimateProgress() {
  // Without options there is no score to show, and the block stays hidden.
  if (!options()) co_return;
  SetText(
      scoreLabel,
      LocalizationManager::instance().GetText("LeagueCrossLevelCompleteDialog_Score",
                                              {{"score", Quorvane::StringUtil::FormatInt(options()->score)}}),
      /*suppressDebugLog=*/true);
  SetActive(infoContainer, true);
  SetSprite(scoreIcon,
            SpriteManager::instance().LoadPrefixedSprite("ResourceIcon_", ResourceName::LEAGUE_POINT));
  AudioManager::instance().PlayEffect("Level_CompleteRank_2");
  co_await NextFrame();
}
