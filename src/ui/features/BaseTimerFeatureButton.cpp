/*
 * Adds a countdown to a feature button, shown only while the feature is active and has time left.
 */
#include "ui/features/BaseTimerFeatureButton.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(BaseTimerFeatureButton)

void BaseTimerFeatureButton::Refresh() {
  // Has to come first, as it sets the state read below.
  BaseFeatureButton::Refresh();
  const int64_t seconds = state() == FeatureButtonState::Active ? GetTimer() : 0;
  if (seconds > 0 && timerText)
    timerText->SetText(LocalizationManager::instance().FormatTime(seconds, /*numSignificantUnits=*/1));
  if (timerPanel) timerPanel->SetActive(seconds > 0);
}
