#pragma once

#include <functional>

#include "ui/root/BaseViewBehaviour.h"

class Animator;

/// A landscape behind the canvas, whose animators reveal it stage by stage. They hear of a stage by its index
/// plus 1, and of none by 0.
class BaseScenery : public BaseViewBehaviour {
 public:
  Ref<Canvas> sceneryCamera;  ///< a canvas of its own, ordered below the interface's
  Ref<Animator> mainAnimator;

  void OnStart() override;

  /// The active screen's controls are off until a clip tells of CampaignStageRevealDone.
  void TriggerStageReveal(int stageIndex, std::function<void()> stageRevealDoneCallback);
  void TriggerStageIdle(int stageIndex);
  void GoToWorldIdle();

  BOOST_DESCRIBE_CLASS(BaseScenery, (BaseViewBehaviour), (sceneryCamera, mainAnimator), (), ())

 private:
  void OnStageRevealDone();

  std::function<void()> m_stageRevealDoneCallback;
};
