/*
 * Shows and hides the two windows of the home page, with a sound for each. Opening activates the
 * window and then resets its animator, so a reopened window starts afresh; closing hides both,
 * whichever was open.
 */
#include "tools/gallery/GalleryHomePage.h"

#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "tools/gallery/GalleryScreen.h"

REGISTER_TYPE(GalleryHomePage)

void GalleryHomePage::OnTrophiesButtonClick() {
  Open(*m_trophies);
}

void GalleryHomePage::OnInboxButtonClick() {
  Open(*m_inbox);
}

void GalleryHomePage::OnCloseButtonClick() {
  m_trophies->SetActive(false);
  m_inbox->SetActive(false);
  GalleryScreen::PlayEffect("UI_DialogClose");
}

void GalleryHomePage::Open(SceneObject& popup) {
  popup.SetActive(true);
  Ref(popup.GetComponent<Animator>())->ResetToStart();
  GalleryScreen::PlayEffect("UI_DialogShow");
}
