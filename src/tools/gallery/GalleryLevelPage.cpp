/*
 * Joins the letter ring, the grid and the progress bar into a level. Ring events drive the word
 * pill, and a finished word goes to the grid. FollowProgress watches the grid on its own, so words
 * revealed by a tool reach the bar in the same way, and a full bar leads to the next page.
 * GalleryTool separately counts the uses of a tool button.
 */
#include "tools/gallery/GalleryLevelPage.h"

#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "tools/gallery/GalleryGrid.h"
#include "tools/gallery/GalleryRing.h"
#include "tools/gallery/GalleryScreen.h"

REGISTER_TYPE(GalleryLevelPage)
REGISTER_TYPE(GalleryTool)

void GalleryLevelPage::OnStart() {
  m_ring->spellingEvent.Add(*this, &GalleryLevelPage::OnSpelling);
  m_ring->spelledEvent.Add(*this, &GalleryLevelPage::OnSpelled);
  StartRoutine(FollowProgress());
}

// --- words

void GalleryLevelPage::OnSpelling(const std::string& word) {
  m_wordText->SetText(word);
  m_wordPill->SetBool("Spelling", true);
}

void GalleryLevelPage::OnSpelled(const std::string& word) {
  m_wordPill->SetBool("Spelling", false);
  // A single letter is neither accepted nor refused, as words in the grid have at least two.
  if (word.size() < 2) return;
  const bool isInGrid = m_grid->Reveal(word);
  m_wordPill->SetTrigger(isInGrid ? "Accept" : "Refuse");
  GalleryScreen::PlayEffect(isInGrid ? "Plate_ValidSpell" : "Plate_InvalidSpell");
}

Routine GalleryLevelPage::FollowProgress() {
  for (float shown = 0; shown < 1;) {
    co_await Until([this, shown] { return m_grid->Progress() > shown; });
    // The old value becomes the start of the tween and the new one its end, say 0.25 to 0.5. Words
    // found meanwhile are caught by the next pass, which compares with this end again.
    const float from = std::exchange(shown, m_grid->Progress());
    co_await Tween::Value(Owner(), from, shown, 0.4f, [this](float progress) { ShowProgress(progress); })
        .SetEase(Ease::QuadOut)
        .Wait();
  }
  co_await Seconds(0.7f);
  if (auto* gallery = GetComponentInAncestors<GalleryScreen>()) gallery->ShowPage(m_nextPage);
}

void GalleryLevelPage::ShowProgress(float progress) {
  m_progressBar->Set(progress);
  // The left anchor of a star is its threshold: one anchored at 0.5 is earned once the bar is half
  // full.
  for (const auto& star : m_stars) star->SetBool("Earned", progress >= star->Place().AnchorMin().x);
}

// --- tools

void GalleryLevelPage::OnHintButtonClick() {
  m_grid->HintFirstLetter();
  GalleryScreen::PlayEffect("Level_Hint");
}

void GalleryLevelPage::OnTargetButtonClick() {
  m_grid->HintAnyLetter();
  GalleryScreen::PlayEffect("Level_Hint");
}

void GalleryLevelPage::OnShuffleButtonClick() {
  m_ring->Shuffle();
}

void GalleryLevelPage::OnWordButtonClick() {
  if (const auto words = m_grid->MissingWords(); !words.empty()) m_grid->Reveal(words.front());
  GalleryScreen::PlayEffect("Level_Hint");
}

void GalleryTool::OnCreate() {
  SetUses(m_uses);
  // With one use left, a click sets the count to 0, which disables the button.
  Ref(GetComponent<Button>())->onClick.Add(*this, [this] { SetUses(m_uses - 1); });
}

void GalleryTool::SetUses(int uses) {
  m_uses = uses;
  Ref(GetComponentInChildren<Label>(true))->SetText(std::to_string(uses));
  Ref(GetComponent<Button>())->SetInteractable(uses > 0);
}
