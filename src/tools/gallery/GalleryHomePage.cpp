#include "tools/gallery/GalleryHomePage.h"

#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "tools/gallery/GalleryScreen.h"
#include "ui/language/LanguageSelectDialog.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(GalleryHomePage)

void GalleryHomePage::OnCreate() {
  m_languageButton->SetActive(ViewManager::exists());
}

void GalleryHomePage::OnTrophiesButtonClick() {
  Open(*m_trophies);
}

void GalleryHomePage::OnInboxButtonClick() {
  Open(*m_inbox);
}

void GalleryHomePage::OnLanguageButtonClick() {
  if (auto* dialog = ViewManager::instance().StackDialog<LanguageSelectDialog>(false)) dialog->Populate();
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
