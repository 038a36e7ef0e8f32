/*
 * Keeps one page at a time in the holder and fits the frame to the canvas each frame. Links call
 * ShowPage, which swaps the page and then sets the tabs to match.
 */
#include "tools/gallery/GalleryScreen.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Toggle.h"

REGISTER_TYPE(GalleryScreen)
REGISTER_TYPE(GalleryLink)

void GalleryScreen::OnStart() {
  ShowPage(m_firstPage);
}

/// The pages are made for portrait. On a lower canvas they shrink as a whole.
void GalleryScreen::OnFrame() {
  constexpr float PAGE_HEIGHT = 1920;
  const Vector2 room = Place().Size();
  const float scale = std::clamp(room.y / PAGE_HEIGHT, 0.1f, 1.f);
  m_frame->placement.SetScale(scale);
  // Dividing by the scale makes up for the shrinking: a room 960 high gives scale 0.5 and a frame
  // 1920 high.
  m_frame->placement.SetSizeDelta(room / scale);
}

void GalleryScreen::ShowPage(const Template<>& page) {
  // A tap on the tab of the current page must not rebuild it.
  if (m_page && m_page->name == page.Name()) return;
  if (m_page) {
    m_page->Destroy();
    m_curtain->SetTrigger("Lift");
  }
  m_page = page.Copy(m_pageHolder.get());

  for (const GalleryLink* tab : m_navigationBar->GetComponentsInChildren<GalleryLink>(true))
    if (Toggle* toggle = tab->GetComponent<Toggle>()) toggle->SetOn(tab->page.Name() == page.Name());
}

void GalleryLink::OnTap(const PointerEvent& event) {
  if (AudioManager::exists()) AudioManager::instance().PlayEffect("UI_HomeScreenPage");
  if (auto* gallery = GetComponentInAncestors<GalleryScreen>()) gallery->ShowPage(page);
}
