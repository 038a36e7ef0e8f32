#pragma once

#include <array>
#include <functional>
#include <string>

#include "content/pools/IAssetPoolable.h"
#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"

class ObjectiveMarker;

/// What a word has earned: rises from the grid, and then shrinks away towards the score.
class CrossFlyup : public BaseBehaviour, public IAssetPoolable {
 public:
  using CrossFlyupDelegate = std::function<void(CrossFlyup&)>;

  static constexpr float FLYUP_APPEAR_TIME = 0.9f, FLYUP_DISAPPEAR_TIME = 0.8f;  // seconds
  static constexpr float FLYUP_RANDOM_INITIAL_ROTATION_RANGE = 15;               ///< degrees, either way
  static constexpr float FLYUP_APPEARANCE_INITIAL_SCALE = 0.25f;
  static constexpr const char* FLYUP_OBJECTIVE_PREFIX_TEXT = "CrossFlyup_ObjectiveFlyupPrefixText";
  static constexpr const char* FLYUP_COMBO_TEXT = "CrossFlyup_ComboFlyupText";

  Ref<ObjectiveMarker> objectiveMarker;
  Ref<Label> leftText, rightText, titleText;
  float moveAmountY = 0;

  void Populate();  ///< with the objective of the current stage, as it comes out of its pool
  void ShowText(const std::string& text);  ///< instead of the objective

  /// From a point of the screen. Without a target it goes on rising while it shrinks.
  Routine Flyup(Vector2 position, Ref<SceneObject> target, CrossFlyupDelegate onComplete);

  void OnCreate() override;
  void AssetPoolAwake() override { Populate(); }
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(CrossFlyup, (BaseBehaviour),
                       (objectiveMarker, leftText, rightText, titleText, moveAmountY), (), ())

 private:
  Routine TweenAppearance(Vector2 position);
  Routine TweenDisappearance(Ref<SceneObject> target);
  Vector2 KeepOnScreen(Vector2 position) const;
  void Rise();
  Routine RotateTextGradientFull(Ref<Label> label, float time);
  Routine RotateTextGradientQuarter(Ref<Label> label, float time);

  std::array<Color, 4> m_textGradient;  // that the template has
};
