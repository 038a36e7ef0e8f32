/*
 * Shows the gems at once, then lets a routine light the stars 0.3 seconds apart and ends with
 * confetti.
 */
#include "tools/gallery/GalleryRewardPage.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Particles.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "tools/gallery/GalleryScreen.h"

REGISTER_TYPE(GalleryRewardPage)

void GalleryRewardPage::OnStart() {
  ShowGems();
  StartRoutine(Celebrate());
}

Routine GalleryRewardPage::Celebrate() {
  for (size_t i = 0; i < m_stars.size(); ++i) {
    co_await Seconds(0.3f);
    m_stars[i]->SetBool("Earned", true);
    Ref(m_stars[i]->GetComponentInChildren<Particles>())->Play();
    // The sounds are numbered from 1, so the star at index 0 plays Level_RankEarned_1.
    GalleryScreen::PlayEffect("Level_RankEarned_" + std::to_string(i + 1));
  }
  m_confetti->Play();
}

void GalleryRewardPage::OnDoubleButtonClick() {
  m_gems *= 2;
  ShowGems();
  // The sum is doubled in place, so another click would double it again.
  m_doubleButton->SetInteractable(false);
  m_confetti->Play();
}

void GalleryRewardPage::ShowGems() {
  m_gemsText->SetText("+" + std::to_string(m_gems));
}
