/*
 * Waits for the texts, gathers the tips that exist and draws up to two at random. Each activation
 * begins with a full list, and a drawn tip leaves it, so the second label can't get the same entry
 * as the first.
 */
#include "ui/root/HintPanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"

REGISTER_TYPE(HintPanel)

namespace {

constexpr Color HINT_COLOR{0.1f, 0.1f, 0.1f};
constexpr float FADE_TIME = 0.5f;

std::vector<std::string> AllHints() {
  const auto& texts = LocalizationManager::instance();
  std::vector<std::string> hints;
  for (int number = 0; number < HintPanel::MAX_HINTS; ++number) {
    const std::string key = "LoadingText_Default_" + std::to_string(number);
    if (texts.HasText(key)) hints.push_back(texts.GetText(key));
  }
  return hints;
}

std::string TakeAny(std::vector<std::string>& hints) {
  // The list must not be empty; Populate checks that before each call.
  const auto picked = hints.begin() + Random::Range(0, int(hints.size()));
  std::string hint = std::move(*picked);
  hints.erase(picked);
  return hint;
}

}  // namespace

void HintPanel::OnActivated() {
  // An earlier activation may have left the card in full view, and it must not show before the
  // texts are ready.
  if (card) card->alpha = 0;
  StartRoutine(Populate());
}

Routine HintPanel::Populate() {
  while (!LocalizationManager::instance().initialized) co_await EndOfFrame();

  std::vector<std::string> hints = AllHints();
  if (card && !hints.empty()) Tween::Alpha(*card, 1, FADE_TIME).OnGameTime();
  if (hint1Label && !hints.empty()) {
    hint1Label->SetText(TakeAny(hints));
    FadeInFirstHint();
  }
  // If there was just one tip and the first label took it, this label keeps the text it had.
  if (hint2Label && !hints.empty()) hint2Label->SetText(TakeAny(hints));
}

void HintPanel::FadeInFirstHint() {
  // A colour tween from an earlier activation could still be running and would work against the
  // new one.
  Tween::CancelAll(hint1Label->Owner());
  hint1Label->SetColor(HINT_COLOR.WithAlpha(0));
  Tween::TurnColor(*hint1Label, HINT_COLOR, FADE_TIME).OnGameTime();
}
