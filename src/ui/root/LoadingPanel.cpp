/*
 * Fills the loading overlay with the build's version, a message and two progress bars, passing
 * over widgets that aren't set. Show clears the message and hides both bars before it switches the
 * object on, so that leftovers of an earlier run aren't seen.
 */
#include "ui/root/LoadingPanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/config/CloudBuildManifest.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(LoadingPanel)

void LoadingPanel::Show() {
  if (buildVersionText) buildVersionText->SetText("v" + CloudBuildManifest::GetInfoText());
  SetLoadingText("");
  SetLoadingProgressBar(0, 0);
  SetDownloadProgressActive(false);
  Owner().SetActive(true);
}

void LoadingPanel::Hide() {
  Owner().SetActive(false);
}

void LoadingPanel::UpdateLoadingProgress(const std::string& localizationKey, int currentProgress,
                                         int maxProgress) {
  SetLoadingText(localizationKey);
  SetLoadingProgressBar(currentProgress, maxProgress);
}

void LoadingPanel::SetLoadingText(const std::string& localizationKey) {
  if (!loadingText) return;
  // An empty key means no message; the lookup would otherwise be asked for the bare prefix.
  if (localizationKey.empty()) return loadingText->SetText("");
  loadingText->SetText(LocalizationManager::instance().GetPrefixedText("LoadingMessage_", localizationKey));
}

void LoadingPanel::SetLoadingProgressBar(int currentProgress, int maxProgress) {
  if (!loadingProgressBar) return;
  // A maximum below 1 means there is nothing to measure, so the bar is hidden and its values stay
  // as they were. Show relies on this with 0 of 0, while 3 of 10 brings the bar back.
  loadingProgressBar->Owner().SetActive(maxProgress >= 1);
  if (maxProgress < 1) return;
  loadingProgressBar->SetMaxValue(float(maxProgress));
  loadingProgressBar->SetCurrentValue(float(currentProgress));
}

void LoadingPanel::SetDownloadProgressActive(bool value) {
  isDownloading = value;
  // Comes before the check for the bar, so the message appears without one too. Switching off
  // leaves the message standing until another is set.
  if (value) SetLoadingText("DownloadingContent");
  if (!downloadProgressBar) return;
  // With 1 as the maximum, UpdateDownloadProgress takes a fraction: 0.4 stands for two fifths.
  downloadProgressBar->SetMaxValue(1);
  downloadProgressBar->Owner().SetActive(value);
}

void LoadingPanel::UpdateDownloadProgress(float downloadProgress) {
  if (downloadProgressBar) downloadProgressBar->SetCurrentValue(downloadProgress);
}
