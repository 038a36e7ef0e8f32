/*
 * Reveals a stage's comic picture by picture and fits the page to the room it has. Populate loads
 * the pictures and texts and sets m_canContinue, without which ShowNextPanel reveals nothing. Each
 * tap that counts fires the next animator trigger, and the later pictures also start a routine
 * that holds back further taps for a while.
 */
#include "ui/narrator/ComicsPanel.h"

#include <fmt/core.h>

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"

REGISTER_TYPE(ComicsPanel)

/// From this picture on the player is given time to look.
static constexpr int FIRST_PANEL_WITH_A_WAIT = 3;

void ComicsPanel::OnStart() {
  if (page) m_pageScale = page->placement.Scale();
}

void ComicsPanel::OnLateFrame() {
  const auto* canvas = GetComponentInAncestors<Canvas>();
  if (!page || !canvas) return;
  const float fullHeight = canvas->landscape ? canvas->referenceSize.x : canvas->referenceSize.y;
  // Always scales from the size stored in OnStart, so the shrinking doesn't add up over the
  // frames. With 800 of 1000 units the factor is 0.8; with 1200 it is capped at 1.
  page->placement.SetScale(m_pageScale * std::min(1.f, Place().Size().y / fullHeight));
}

void ComicsPanel::Populate() {
  auto& progression = ProgressionManager::instance();
  const std::string stageKey =
      fmt::format("{}_{}_{}", progression.GetWorld(), progression.GetScene(), progression.GetStage());
  for (size_t i = 0; i < images.size(); ++i)
    if (images[i])
      images[i]->SetSprite(
          SpriteManager::instance().LoadPrefixedSprite("ComicStrip_", fmt::format("{}_{}", stageKey, i + 1)));

  const auto& texts = LocalizationManager::instance();
  SetText(stageRevealContinueText, texts.GetText("MainHomeScreenPanel_StageRevealContinueText"));
  SetContinueTextVisibility(false);
  SetText(comicText, texts.GetPrefixedText("ComicsPanelText_", stageKey));
  m_canContinue = true;
}

bool ComicsPanel::ShowNextPanel() {
  // Tested before the count, so the last picture also finishes its reveal and its wait before a
  // tap can return false.
  if (IsRevealPlaying() || !m_canContinue) return true;
  if (m_panelsShown >= MAX_PANELS) return false;
  if (!animator) return true;

  // The count goes up first: a new panel fires "Reveal_1", and one set to the final reveal (3)
  // fires "Reveal_4".
  animator->SetTrigger(ANIMATOR_REVEAL_TRIGGER_NAME_PREFIX + std::to_string(++m_panelsShown));
  if (m_panelsShown >= FIRST_PANEL_WITH_A_WAIT)
    StartRoutine(WaitAndAllowContinue(ProgressionManager::instance().GetComicRevealContinueDelayTime()));
  return true;
}

void ComicsPanel::SetContinueTextVisibility(bool visible) {
  SetActive(stageRevealContinueText, visible);
}

bool ComicsPanel::IsRevealPlaying() const {
  return m_panelsShown > 0 && animator && animator->CurrentState() != "Idle" &&
         animator->NormalisedTime() < 1;
}

Routine ComicsPanel::WaitAndAllowContinue(float time) {
  m_canContinue = false;
  co_await Seconds(time);
  m_canContinue = true;
}
