/*
 * Offers another timed run at a price and turns the player's choice into a callback. Populate puts
 * onHome into afterClosing; the play button replaces it with onPlay before closing, while the home
 * button just closes.
 */
#include "modes/timed/TimedCrossLevelPlayAgainDialog.h"

#include "content/texts/OwnText.h"
#include "economy/costs/ResourceCost.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "ui/tutorials/GameHelpManager.h"

REGISTER_TYPE(TimedCrossLevelPlayAgainDialog)

void TimedCrossLevelPlayAgainDialog::Populate(const std::shared_ptr<ResourceCost>& resourceCost,
                                              Callbacks callbacks) {
  m_callbacks = std::move(callbacks);
  afterClosing = m_callbacks.onHome;
  SetActive(infoButton, GameHelpManager::instance().HasPage("Characters"));
  SetCloseButtonActive(false);

  // A missing cost counts as one that can't be paid, so the play button is disabled and not free.
  const bool canPlay = resourceCost && resourceCost->Check(1);
  if (resourceCost) SetText(costToPlayText, "×" + std::to_string(resourceCost->amount));
  SetInteractable(playButton, canPlay);
  SetActive(canPlayIconImage, canPlay);
  SetActive(cannotPlayIconImage, !canPlay);
  SetActive(costToPlayText, canPlay);
  SetText(requirementsText, OwnText(*this, canPlay ? "CanPlayAgainText" : "CannotPlayAgainText"));
}

void TimedCrossLevelPlayAgainDialog::OnInfoButtonClick() {
  if (m_callbacks.onInfo) m_callbacks.onInfo();
}

void TimedCrossLevelPlayAgainDialog::OnPlayButtonClick() {
  // This has to come before Close, or the player who chose to play would be sent home.
  afterClosing = m_callbacks.onPlay;
  Close(/*skipTween=*/false);
}

void TimedCrossLevelPlayAgainDialog::OnHomeButtonClick() {
  // afterClosing still holds onHome here.
  Close(/*skipTween=*/true);
}
