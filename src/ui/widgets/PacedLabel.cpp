/*
 * Follows the source label from a coroutine that fades out, takes over the text, fades in and then
 * rests.
 */
#include "ui/widgets/PacedLabel.h"

#include "engine/core/Describe.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"

REGISTER_TYPE(PacedLabel)

void PacedLabel::OnActivated() {
  if (Label* shown = GetComponent<Label>(); shown && source) StartRoutine(Follow(shown));
}

Routine PacedLabel::Follow(Ref<Label> shown) {
  Tween::CancelAll(Owner());
  // An empty text lets the first round skip the fade-out.
  shown->SetText("");
  shown->SetAlpha(0);
  while (true) {
    co_await Until([&] { return source->GetText() != shown->GetText(); });
    if (!shown->GetText().empty()) co_await Tween::Alpha(*shown, 0, fadeTime).Wait();
    // The source is read again here, as it may have changed during the fade-out.
    shown->SetText(source->GetText());
    Tween::Alpha(*shown, 1, fadeTime);
    // By default 0.62 s pass before the next look at the source; texts that came and went
    // meanwhile are skipped.
    co_await RealSeconds(fadeTime + standTime);
  }
}
