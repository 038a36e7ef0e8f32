/*
 * Moves one pooled icon through its life: AssetPoolAwake restores its looks, Fly queues the
 * tweens, and the last of them ends in Land, which hands it back to the pool. OnFrame watches the
 * target meanwhile and shrinks the icon early when that goes; the flight runs on unseen, so the
 * release still happens.
 */
#include "plate/flights/Doober.h"

#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Tween.h"
#include "ui/dialogs/BaseDialog.h"

REGISTER_TYPE(Doober::Options)
REGISTER_TYPE(Doober)

// Seconds.
static constexpr float LINGER_TIME = 0.5f;  // on its target
static constexpr float LOST_TIME = 0.15f;   // until it is gone when its target goes

// A closing dialog still exists, so a target inside it is not null yet, but counts as gone
// already.
static bool IsLeaving(const SceneObject& target) {
  const auto* dialog = target.GetComponentInAncestors<BaseDialog>();
  return dialog && dialog->IsClosing();
}

void Doober::OnCreate() {
  if (image) m_templateSprite = image->GetSprite();
}

// The last use left the icon shrunk to nothing, and perhaps with another sprite.
void Doober::AssetPoolAwake() {
  SetSprite(m_templateSprite);
  Place().SetScale(1);
}

void Doober::SetSprite(std::shared_ptr<Sprite> sprite) {
  if (image) image->SetSprite(std::move(sprite));
}

void Doober::Fly(Vector2 from, Vector2 to, Ref<SceneObject> target, float startDelay,
                 const std::string& landingSound) {
  m_target = target;
  m_isSeen = true;
  const auto scatter = [](float range) { return Random::Range(-range, range); };
  Place().SetLocalPosition(from);
  Place().SetRotation(scatter(options.initialRotation));

  Tween::Rotate(Owner(), 0, options.tweenUpTime)
      .SetEase(Ease::ExpoIn)
      .SetDelay(options.tweenDelay)
      .OnGameTime();
  const Vector2 burst{scatter(options.randomSpawnRange), scatter(options.randomSpawnRange)};
  Tween::MoveLocal(Owner(), from + burst, options.tweenToPositionTime).SetEase(Ease::CubicOut).OnGameTime();
  // With the default options and no start delay, the flight begins at 0.2 seconds and lands at
  // 1.4.
  Tween::MoveLocal(Owner(), to, options.tweenUpTime)
      .SetEase(Ease::CubicIn)
      .SetDelay(options.tweenDelay + options.tweenToPositionTime + startDelay)
      .OnGameTime()
      .OnComplete([this, landingSound] { Land(landingSound); });
}

void Doober::OnFrame() {
  if (!m_target || IsLeaving(*m_target)) Vanish(LOST_TIME);
}

void Doober::Vanish(float time) {
  // The exchange lets one shrink through per flight, though OnFrame calls this in each frame
  // without a target.
  if (std::exchange(m_isSeen, false)) Tween::Scale(Owner(), {0, 0}, time).SetEase(Ease::BackIn).OnGameTime();
}

void Doober::Land(const std::string& sound) {
  if (m_isSeen) AudioManager::instance().PlayEffect(sound, /*loop=*/false, /*supressWarning=*/true);
  Vanish(LINGER_TIME / 2);  // into its counter, whose number it would hide
  // The shrinking takes half of LINGER_TIME, so it is over before the release.
  AssetPoolManager::instance().ReleaseAsset(Owner(), LINGER_TIME);
}
