#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "content/animation/AnimatorRandomDurationTrigger.h"
#include "engine/scene/Component.h"

class Animator;

/// What a clip can tell the game: `{ "time": 1, "call": "DispatchAnimationEvent", "with": "…" }`.
enum class AnimationEventType { None, CampaignStageRevealDone };
BOOST_DESCRIBE_ENUM(AnimationEventType, None, CampaignStageRevealDone)

/// How views drive the Animator on the same object. A parameter that its controller lacks is skipped, and so
/// is everything while the animator is inactive or switched off. It can also make an idle view fidget.
class QuorvaAnimator : public Component {
 public:
  std::vector<AnimatorRandomDurationTrigger> randomDurationTriggers;

  /// Looked up when it is needed: a view above may ask before this component's OnCreate has run.
  Animator* animator() const;

  void SetTrigger(int parameterId);
  void SetBool(int parameterId, bool value);
  void SetInteger(int parameterId, int value);
  void SetFloat(int parameterId, float value);
  bool IsValidParameter(int parameterId) const;

  void SetTrigger(std::string_view parameterName);
  void SetBool(std::string_view parameterName, bool value);
  void SetInteger(std::string_view parameterName, int value);
  void SetFloat(std::string_view parameterName, float value);
  bool IsValidParameter(std::string_view parameterName) const;

  /// For clips: tells the AnimatorManager's listeners at the end of the frame.
  Routine DispatchAnimationEvent(AnimationEventType eventType);

  void OnActivated() override;
  void OnDeactivated() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(QuorvaAnimator, (Component), (randomDurationTriggers, DispatchAnimationEvent), (), ())

 private:
  Animator* RunningAnimator(const char* operation) const;
  void InitializeRandomDurationTriggers();
  void UpdateRandomDurationTriggers(float deltaTime);
};
