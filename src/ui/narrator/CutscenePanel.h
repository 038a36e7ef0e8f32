#pragma once

#include <functional>
#include <string>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

/// The layer of the canvas that whites out the game, shows a template for a while, and goes again.
class CutscenePanel : public Component {
 public:
  using IsSkippableDelegate = std::function<bool()>;
  using OnCompleteDelegate = std::function<void()>;

  static constexpr float WHITE_OUT_DURATION = 0.8f, FADE_IN_DURATION = 0.4f;  // real seconds

  Ref<Group> mainCanvasGroup;  ///< fades the white, which the panel's own object draws

  /// Holds the template of that name for `cutsceneInterval` seconds of game time. The last callback runs
  /// once, also when there was nothing to show.
  void ShowCutscene(const std::string& cutsceneName, float cutsceneInterval,
                    IsSkippableDelegate isSkippableCallback, OnCompleteDelegate onCompleteCallback);
  void ExitCutscene();
  bool isCutsceneActive() const { return m_isCutsceneActive; }

  void OnCutsceneClick();
  void OnDestroyed() override { ExitCutscene(); }

  BOOST_DESCRIBE_CLASS(CutscenePanel, (Component), (mainCanvasGroup, OnCutsceneClick), (), ())

 private:
  void Refuse(const std::string& warning);
  void WhiteOut();
  void FadeIn();
  void Hold();

  bool m_isCutsceneActive = false;
  bool m_allowSkip = false;
  Ref<SceneObject> m_cutsceneInstance;
  Ref<Group> m_cutsceneCanvasGroup;
  float m_cutsceneInterval = 0;
  Tween m_activeTween;
  IsSkippableDelegate m_isSkippableCallback;
  OnCompleteDelegate m_onCompleteCallback;
};
