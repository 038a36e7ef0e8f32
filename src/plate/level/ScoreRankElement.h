#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"

class Animator;
class Particles;

/// A star on the score bar, which fills when the score reaches it.
class ScoreRankElement : public BaseBehaviour {
 public:
  std::shared_ptr<Sprite> emptySprite, filledSprite;
  Ref<Image> lineImage;     ///< across the bar
  Ref<Image> displayImage;  ///< the star
  Ref<Particles> fillParticleSystem;
  Ref<Animator> animator;
  float tweenDuration = 0.5f;  ///< real seconds of the pulse when it fills
  float tweenScale = 1.2f;
  Ref<Label> points;  ///< shows its rank

  void Populate(int score, int rank, Vector2 anchoredPosition, bool showLine);
  void Fill();

  int score() const { return m_score; }
  bool isFilled() const { return m_isFilled; }

  BOOST_DESCRIBE_CLASS(ScoreRankElement, (BaseBehaviour),
                       (emptySprite, filledSprite, lineImage, displayImage, fillParticleSystem, animator,
                        tweenDuration, tweenScale, points),
                       (), ())

 private:
  void ShowStar(const std::shared_ptr<Sprite>& sprite);
  void Pulse();

  int m_score = 0;
  bool m_isFilled = false;
};
