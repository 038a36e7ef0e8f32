#pragma once

#include "engine/scene/Component.h"

class DialogPanel;
class LoadingPanel;
class ScreenPanel;

/// Holds an object for each layer of the interface; here they stand as they are drawn, from the bottom up.
class CanvasPanel : public Component {
 public:
  static constexpr float FULL_SCREEN_EFFECT_PANEL_BOTTOM_PADDING_HEIGHT_ON_BANNER_AD = 250;

  Ref<ScreenPanel> screenPanel;
  Ref<SceneObject> fullScreenEffectPanel;
  Ref<LoadingPanel> loadingPanel;
  Ref<DialogPanel> dialogPanel;  ///< above the loading overlay: alerts during start-up must be answered
  Ref<SceneObject> tooltipPanel;
  Ref<SceneObject> dooberPanel;
  Ref<SceneObject> toasterPanel;
  Ref<SceneObject> transitionPanel;
  Ref<SceneObject> cutscenePanel;
  Ref<SceneObject> levelEditorPanel;

  void OnCreate() override;
  void OnStart() override;
  void OnDestroyed() override;

  float GetWidth() const;
  float GetHeight() const;

  BOOST_DESCRIBE_CLASS(CanvasPanel, (Component),
                       (screenPanel, fullScreenEffectPanel, loadingPanel, dialogPanel, tooltipPanel,
                        dooberPanel, toasterPanel, transitionPanel, cutscenePanel, levelEditorPanel),
                       (), ())

 private:
  void BannerAdDisplayed();
  void BannerAdHidden();
};
