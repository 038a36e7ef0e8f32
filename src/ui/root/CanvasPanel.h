#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

class CutscenePanel;
class DialogPanel;
class DooberPanel;
class FullScreenEffectPanel;
class LevelEditorPanel;
class LoadingPanel;
class ScreenPanel;
class ToasterPanel;
class TooltipPanel;
class TransitionPanel;

/// Holds an object for each layer of the interface; here they stand as they are drawn, from the bottom up.
class CanvasPanel : public Component {
 public:
  static constexpr float FULL_SCREEN_EFFECT_PANEL_BOTTOM_PADDING_HEIGHT_ON_BANNER_AD = 250;

  Ref<ScreenPanel> screenPanel;
  Ref<FullScreenEffectPanel> fullScreenEffectPanel;
  Ref<LevelEditorPanel> levelEditorPanel;  ///< below the dialogs, some of which are its own
  Ref<LoadingPanel> loadingPanel;
  Ref<DialogPanel> dialogPanel;  ///< above the loading overlay: alerts during start-up must be answered
  Ref<TooltipPanel> tooltipPanel;
  Ref<DooberPanel> dooberPanel;
  Ref<ToasterPanel> toasterPanel;
  Ref<TransitionPanel> transitionPanel;
  Ref<CutscenePanel> cutscenePanel;

  void OnCreate() override;
  void OnStart() override;
  void OnLateFrame() override;

  float GetWidth() const;
  float GetHeight() const;

  /// Without a cutscene panel it is over at once.
  void ShowCutscene(const std::string& cutsceneName, float cutsceneInterval,
                    std::function<bool()> isSkippableCallback, std::function<void()> onCompleteCallback);

  BOOST_DESCRIBE_CLASS(CanvasPanel, (Component),
                       (screenPanel, fullScreenEffectPanel, loadingPanel, dialogPanel, tooltipPanel,
                        dooberPanel, toasterPanel, transitionPanel, cutscenePanel, levelEditorPanel),
                       (), ())

 private:
  void BannerAdDisplayed();
  void BannerAdHidden();
};
