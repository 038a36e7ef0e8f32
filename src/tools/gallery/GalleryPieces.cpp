/*
 * Small components that act on the widgets beside them: a count that runs down with clicks, an
 * animator parameter set at creation, and a film started by a tap.
 */
#include "tools/gallery/GalleryPieces.h"

#include "content/animation/VideoPlayerHelper.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(GalleryTool)
REGISTER_TYPE(GalleryState)
REGISTER_TYPE(GalleryFilm)

void GalleryTool::OnCreate() {
  SetUses(m_uses);
  Ref(GetComponent<Button>())->onClick.Add(*this, [this] { SetUses(m_uses - 1); });
}

void GalleryTool::SetUses(int uses) {
  // Start and click both come through here, so count, label and button stay in step: with one use
  // left, a click shows 0 and disables the button.
  m_uses = uses;
  Ref(GetComponentInChildren<Label>(true))->SetText(std::to_string(uses));
  Ref(GetComponent<Button>())->SetInteractable(uses > 0);
}

void GalleryState::OnCreate() {
  Ref(GetComponent<Animator>())->SetBool(m_parameter, true);
}

void GalleryFilm::OnTap(const PointerEvent&) {
  VideoPlayerHelper::PlayVideo(GetComponentInAncestors<Canvas>(), m_path, /*onPlayBackReady=*/{},
                               /*onPlayBackCompleted=*/{}, /*loopVideo=*/false, /*destroyPlayer=*/false);
}
