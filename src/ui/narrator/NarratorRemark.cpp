/*
 * Fades a line of narration in, and later fades it out and destroys its object at the end; both
 * fades go through one tween handle.
 */
#include "ui/narrator/NarratorRemark.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "ui/narrator/NarratorPanel.h"

REGISTER_TYPE(NarratorRemark)

void NarratorRemark::Say(const std::string& message, std::shared_ptr<const NarratorOptions> speaker) {
  Owner().SetActive(true);
  narratorPanel->ShowNarrator(std::move(speaker));
  messageText->SetText(message);
  group->alpha = 0;
  m_fade = Tween::Alpha(*group, 1, FADE_TIME);
}

void NarratorRemark::Leave() {
  group->catchesTaps = false;
  // A tap may come before the fade-in ends, and two tweens would then pull at the same alpha.
  m_fade.Cancel();
  m_fade = Tween::Alpha(*group, 0, FADE_TIME).OnComplete([this] { Owner().Destroy(); });
}
