/*
 * Lets a bubble appear and vanish in an endless loop, fading its images while it scales the parent
 * object. OnStart notes the parent's scale, which later scalings multiply by a factor. The first
 * Populate starts the loop, and further calls only change the icon.
 */
#include "ui/narrator/SceneThoughtBubble.h"

#include <fmt/core.h>

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Tween.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(SceneThoughtBubble)

void SceneThoughtBubble::OnStart() {
  for (const Ref<Image>& image : {backgroundSprite, iconSprite})
    if (image) image->SetAlpha(0);

  m_parent = Owner().Parent();
  if (!m_parent) return Log::Warning("Cannot find parent RectTransform for SceneThoughtBubble.", this);
  // Has to be read before the next line scales the parent to 0, or there would be no size left to
  // grow back to.
  m_parentOriginalScale = m_parent->placement.Scale();
  UpdateParentTransform(0);
  // A mirrored holder turns the bubble's tail, not the thing in it.
  if (iconSprite && m_parentOriginalScale.x < 0) iconSprite->SetFlipped(true);
}

void SceneThoughtBubble::OnDestroyed() {
  // The parent may outlive the bubble, so it gets its full scale back.
  UpdateParentTransform(1);
}

void SceneThoughtBubble::Populate(int world, int scene, int stage) {
  if (iconSprite)
    iconSprite->SetSprite(SpriteManager::instance().LoadPrefixedSprite(
        "ObjectiveMarker_", fmt::format("{}_{}_{}_Icon", world, scene, stage)));
  // The exchange yields the old flag, so a second call starts no second loop, which would fight
  // the first over alpha and scale.
  if (!std::exchange(m_animationStarted, true)) StartRoutine(StartAnimation());
}

Routine SceneThoughtBubble::StartAnimation() {
  const float shown = UserManager::instance().GetThoughtBubbleShowDuration();
  const float hidden = UserManager::instance().GetThoughtBubbleReappearWait();
  co_await Seconds(UserManager::instance().GetThoughtBubbleFirstShowWait());
  while (true) {
    TweenTo(1, SHOW_TWEEN_DURATION);
    // The tweens run alongside this routine, so the wait covers their 0.75 seconds as well as the
    // time in view.
    co_await Seconds(SHOW_TWEEN_DURATION + shown);
    TweenTo(0, HIDE_TWEEN_DURATION);
    co_await Seconds(HIDE_TWEEN_DURATION + hidden);
  }
}

/// 1 is in full view, 0 gone.
void SceneThoughtBubble::TweenTo(float target, float seconds) {
  for (const Ref<Image>& image : {backgroundSprite, iconSprite})
    if (image) Tween::Alpha(*image, target, seconds);
  // Starts from the opposite end: a target of 1 runs from 0 to 1, a target of 0 from 1 to 0.
  Tween::Value(Owner(), 1 - target, target, seconds, [this](float value) {
    UpdateParentTransform(value);
  }).SetEase(Ease::BackOut);
}

void SceneThoughtBubble::UpdateParentTransform(float tweenValue) {
  if (m_parent) m_parent->placement.SetScale(m_parentOriginalScale * tweenValue);
}
