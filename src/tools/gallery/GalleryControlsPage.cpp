/*
 * Passes control values straight on: each tab switches only its own sheet, so the tab being left
 * must report false, and the slider's value reaches the progress bar unscaled.
 */
#include "tools/gallery/GalleryControlsPage.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/ProgressBar.h"

REGISTER_TYPE(GalleryControlsPage)

void GalleryControlsPage::OnSettingsTabChange(bool on) {
  m_settings->SetActive(on);
}

void GalleryControlsPage::OnRankingTabChange(bool on) {
  m_ranking->SetActive(on);
}

void GalleryControlsPage::OnTextsTabChange(bool on) {
  m_texts->SetActive(on);
}

void GalleryControlsPage::OnSliderChange(float value) {
  m_progressBar->Set(value);
}
