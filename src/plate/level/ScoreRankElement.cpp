/*
 * Shows one star on a score bar. Populate places it, labels it with its rank and starts it on the
 * empty sprite, and Fill then swaps in the filled one and sets off the pulse, particles and
 * animation.
 */
#include "plate/level/ScoreRankElement.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Particles.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"

REGISTER_TYPE(ScoreRankElement)

void ScoreRankElement::Populate(int score, int rank, Vector2 anchoredPosition, bool showLine) {
  m_score = score;
  Place().SetAnchoredPosition(anchoredPosition);
  SetActive(lineImage, showLine, /*suppressDebugLog=*/!showLine);
  ShowStar(emptySprite);
  if (points) points->SetText(std::to_string(rank));
}

void ScoreRankElement::Fill() {
  if (m_isFilled) return;
  m_isFilled = true;
  ShowStar(filledSprite);
  Pulse();
  if (fillParticleSystem) fillParticleSystem->Play();
  if (animator) animator->SetTrigger("StarEarned");
}

void ScoreRankElement::ShowStar(const std::shared_ptr<Sprite>& sprite) {
  if (!displayImage) return;
  displayImage->SetSprite(sprite);
  // A null sprite hides the star's whole object.
  displayImage->Owner().SetActive(sprite != nullptr);
}

void ScoreRankElement::Pulse() {
  if (!displayImage || tweenDuration <= 0) return;
  // Half the time goes each way: 0.5 s gives 0.25 s up to 1.2 and 0.25 s back.
  Tween::Scale(displayImage->Owner(), {tweenScale, tweenScale}, tweenDuration / 2)
      .SetEase(Ease::BackOut)
      .Loop(1, /*thereAndBack=*/true);
}
