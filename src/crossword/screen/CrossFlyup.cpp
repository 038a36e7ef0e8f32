/*
 * Animates one flyup from its appearance to its end. Coming out of the pool it shows the
 * objective, and ShowText replaces that with a text. Flyup then runs two stages in turn, growing
 * while it rises and shrinking towards the target, and calls back when both are over. The tweens
 * are started without being awaited; waits of fixed length keep the stages in step.
 * AssetPoolRelease undoes what an interrupted flight leaves behind.
 */
#include "crossword/screen/CrossFlyup.h"

#include "content/texts/LocalizationManager.h"
#include "crossword/grid/ObjectiveMarker.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"

REGISTER_TYPE(CrossFlyup)

void CrossFlyup::OnCreate() {
  // Kept from the untouched label, so that AssetPoolRelease can put the colours back.
  m_textGradient = rightText->CornerColors();
}

void CrossFlyup::Populate() {
  objectiveMarker->SetActive(true);
  objectiveMarker->PopulateWithCurrentStage();
  SetText(leftText, LocalizationManager::instance().GetText(FLYUP_OBJECTIVE_PREFIX_TEXT));
  SetText(titleText, "");
  SetText(rightText, "");
}

void CrossFlyup::ShowText(const std::string& text) {
  // The title needs no clearing, as Populate has left it empty.
  objectiveMarker->SetActive(false);
  SetText(leftText, "");
  SetText(rightText, text);
}

void CrossFlyup::AssetPoolRelease() {
  // A tween still running would go on moving the object after its next user has taken it from the
  // pool. It must end before the colours are reset, or it could turn them again.
  Tween::CancelAll(Owner());
  const auto& colors = m_textGradient;  // it may be half turned
  rightText->SetCornerColors(colors[0], colors[1], colors[2], colors[3]);
}

Routine CrossFlyup::Flyup(Vector2 position, Ref<SceneObject> target, CrossFlyupDelegate onComplete) {
  co_await TweenAppearance(position);
  co_await TweenDisappearance(target);
  if (onComplete) onComplete(*this);
}

Routine CrossFlyup::TweenAppearance(Vector2 position) {
  Place().SetPosition(KeepOnScreen(position));
  Place().SetRotation(
      Random::Range(-FLYUP_RANDOM_INITIAL_ROTATION_RANGE, FLYUP_RANDOM_INITIAL_ROTATION_RANGE));
  Place().SetScale(FLYUP_APPEARANCE_INITIAL_SCALE);

  Rise();
  Tween::Rotate(Owner(), 0, FLYUP_APPEAR_TIME).SetEase(Ease::CubicOut).OnGameTime();
  Tween::Scale(Owner(), {1, 1}, FLYUP_APPEAR_TIME).SetEase(Ease::CubicOut).OnGameTime();
  // Not awaited, since its single turn spans both stages, 0.9 + 0.8 = 1.7 seconds.
  StartRoutine(RotateTextGradientFull(rightText, FLYUP_APPEAR_TIME + FLYUP_DISAPPEAR_TIME));
  co_await Seconds(FLYUP_APPEAR_TIME);
}

Routine CrossFlyup::TweenDisappearance(Ref<SceneObject> target) {
  Tween::Scale(Owner(), {0, 0}, FLYUP_DISAPPEAR_TIME).SetEase(Ease::CircOut).OnGameTime();
  if (target)
    Tween::MoveWorld(Owner(), target->placement.Position(), FLYUP_DISAPPEAR_TIME)
        .SetEase(Ease::CubicOut)
        .OnGameTime();
  else
    Rise();
  co_await Seconds(FLYUP_DISAPPEAR_TIME);
}

Vector2 CrossFlyup::KeepOnScreen(Vector2 position) const {
  const float halfWidth = Place().Size().x / 2 * Owner().Parent()->placement.ToWorld().a;
  // With a half width of 100 on a screen 1080 wide, 30 becomes 100 and 1050 becomes 980. If the
  // flyup is wider than the screen, the left limit wins. The height is left as it is.
  return {std::max(halfWidth, std::min(position.x, World::ScreenSize().x - halfWidth)), position.y};
}

void CrossFlyup::Rise() {
  // Measured from where it stands now, so a second call adds another moveAmountY to the first.
  const Vector2 above = Place().LocalPosition() + Vector2{0, moveAmountY};
  Tween::MoveLocal(Owner(), above, FLYUP_APPEAR_TIME).SetEase(Ease::CubicOut).OnGameTime();
}

Routine CrossFlyup::RotateTextGradientFull(Ref<Label> label, float time) {
  // Four quarters bring each colour back to its own corner. The label is checked before each one,
  // as it may be gone by then.
  for (int quarter = 0; label && quarter < 4; ++quarter) co_await RotateTextGradientQuarter(label, time / 4);
}

Routine CrossFlyup::RotateTextGradientQuarter(Ref<Label> label, float time) {
  // A label lists its corners clockwise, so each takes the colour of the one before it.
  const auto turn = [label, start = label->CornerColors()](float t) {
    label->SetCornerColors(Lerp(start[0], start[3], t), Lerp(start[1], start[0], t),
                           Lerp(start[2], start[1], t), Lerp(start[3], start[2], t));
  };
  co_await Tween::Value(Owner(), 0, 1, time, turn).SetEase(Ease::QuadIn).OnGameTime().Wait();
}
