#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Template.h"
#include "foundation/managers/BaseManager.h"
#include "foundation/time/Pace.h"
#include "ui/dialogs/BaseDialog.h"

class BaseLevelEditor;
class BaseScenery;
class BaseScreen;
class Canvas;
class CanvasPanel;
class FullScreenEffect;
class IScreenData;
struct ToasterOptions;
enum class TooltipAlignment;

enum class CanvasType { None, Portrait, Landscape };
BOOST_DESCRIBE_ENUM(CanvasType, None, Portrait, Landscape)

/// The root of the interface: the canvas with its one screen, the stack of dialogs and the overlays. Until
/// PreInitialize has made the canvas, all that needs it does nothing.
class ViewManager : public BaseManager<ViewManager> {
 public:
  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two looks for features to unlock

  /// After the new screen was filled; after the old one was emptied.
  inline static Event<BaseScreen&> screenLoadedEvent, screenUnloadedEvent;
  inline static Event<> dialogOpenedEvent, dialogClosedEvent;  ///< also after a call that changed nothing

  Ref<Canvas> mainCanvas;
  Ref<SceneObject> mainScenery;
  Template<CanvasPanel> portraitCanvasTemplate, landscapeCanvasTemplate;

  void OnCreate() override;
  void OnFrame() override;

  Routine PreInitialize();  ///< makes the canvas and shows the loading overlay
  Routine Initialize();     ///< loads the home screen and hides the overlay
  /// Every restart begins with Reset(false), which stops all that could still touch the player's save: the
  /// screen, a change of it, the dialogs and the tutorials.
  Routine Reset(bool initialize);

  CanvasPanel* canvasPanel() const { return m_canvasPanel.get(); }  ///< outlives soft restarts
  CanvasType canvasType() const { return m_canvasType; }
  static CanvasType GetCanvasTypeToLoad();  ///< landscape on the web
  static void Orient(Canvas& canvas);       ///< turns it that way

  // --- screens; a declaration of the class is enough: `class HomeScreen;`
  /// Replaces the active screen by one from the template that is named after the class. While another change
  /// runs the request is dropped, with a warning.
  template <class T>
  void LoadScreen(std::shared_ptr<IScreenData> data, bool playTransition, bool showTransitionElements) {
    LoadScreen(NameOf<T>(), std::move(data), playTransition, showTransitionElements);
  }
  void LoadScreen(const std::string& screenName, std::shared_ptr<IScreenData> data, bool playTransition,
                  bool showTransitionElements);
  /// The home screen, with its page of that class in view.
  template <class T>
  void LoadHomeScreenWithPanel(bool playTransition, bool showTransitionElements) {
    LoadHomeScreenWithPanel(TypeOf<T>(), playTransition, showTransitionElements);
  }
  void LoadHomeScreenWithPanel(const Type& panelType, bool playTransition, bool showTransitionElements);

  /// Reads the template and the pictures of one that is likely to come, so that it holds up no frame then.
  void PrepareScreen(const std::string& screenName);
  template <class T>
  void PrepareScreen() {
    PrepareScreen(NameOf<T>());
  }

  BaseScreen* activeScreen() const { return m_activeScreen.get(); }
  bool loadingScreen() const { return m_loadingScreen; }  ///< a change runs, its transition included
  /// Whether an alert or a restart that the player has not asked for may come now. During a run it would cost
  /// all that went into the run, and a screen that is loading may be the way to one.
  static bool MayInterrupt();
  /// Whether the game may offer or tell something now that takes time: not at the cost of a run's clock.
  static bool MayTakeTime();

  // --- dialogs
  /// The new top of the stack, for the caller to fill; null, with a warning, when it could not be made.
  template <std::derived_from<BaseDialog> T>
  T* StackDialog(bool hideCurrentDialog) {
    return static_cast<T*>(StackDialog(TypeOf<T>(), hideCurrentDialog));
  }
  BaseDialog* StackDialog(const Type& dialogType, bool hideCurrentDialog);
  /// Reads the template and the pictures of one that is sure to come, so that it holds up no frame then.
  void PrepareDialog(const Type& dialogType);
  /// Takes it off the stack at once. BaseDialog::Close is the way with motion, sound and hooks.
  void CloseDialog(BaseDialog* dialog);
  /// From the top, without motion. The back key closes only what was open when it was pressed, and stops at
  /// an IBlockForceEscapableDialog, and at an offer that the player doesn't see.
  void CloseAllDialogs(bool escapeKeyForceClose);
  /// All but those that the back key must not close.
  void CloseEscapableDialogs();

  BaseDialog* activeDialog() const;
  bool IsActiveDialog(const BaseDialog& dialogInstance) const;
  bool IsActiveDialog(std::string_view dialogName) const;
  template <class T>
  bool IsActiveDialog() const {  ///< of exactly that class
    return IsActiveDialog(NameOf<T>());
  }

  // --- the loading overlay
  void ShowLoadingPanel();
  void HideLoadingPanel();
  /// Shows the text "LoadingMessage_" + key; a maximum of 0 hides the bar.
  void UpdateLoadingProgress(const std::string& localizationKey, int currentProgress, int maxProgress);
  void SetDownloadProgressActive(bool value);
  void UpdateDownloadProgress(float downloadProgress);  ///< 0 to 1

  // --- the other overlays
  /// For a screen that changes its own content out of sight. From the first to the end of the second the
  /// overlay takes all taps.
  Routine ShowTransitionPanel(bool showTransitionElements);
  Routine HideTransitionPanel(bool showTransitionElements);

  FullScreenEffect* ShowFullScreenEffect(const std::string& effectName);
  FullScreenEffect* activeFullScreenEffect() const;

  void EnqueueToaster(ToasterOptions options);  ///< ToasterWindow::Options

  void ShowTooltip(const Ref<SceneObject>& targetRectTransform, const std::string& tooltip,
                   TooltipAlignment alignment);
  void HideTooltip();

  /// Flies reward icons; without a target, to the view that claims their name.
  void AddDoobers(const std::string& dooberName, std::shared_ptr<Sprite> sprite, int amount,
                  const Ref<SceneObject>& originTransform, const Ref<SceneObject>& targetTransform = nullptr);

  void ShowCutscene(const std::string& cutsceneName, float cutsceneInterval,
                    std::function<bool()> isSkippableCallback, std::function<void()> onCompleteCallback);

  void ToggleLevelEditor();
  bool IsLevelEditorActive() const { return GetActiveLevelEditor() != nullptr; }
  BaseLevelEditor* GetActiveLevelEditor() const;

  // --- the camera and what lies behind the canvas
  /// While the camera is off, because something else covers the game, the canvas is neither drawn nor tapped.
  bool IsMainCameraActive() const;
  void SetMainCameraEnabled(bool value);
  Vector2 WorldToScreenPoint(Vector2 worldPosition) const;
  Vector2 ScreenToCanvasPosition(Vector2 screenPoint) const;  ///< from the lower left corner

  /// In place of the one before; null, with a warning, when there is no such template.
  BaseScenery* DisplayScenery(const std::string& sceneryName);
  void RemoveActiveScenery();
  BaseScenery* activeScenery() const { return m_activeScenery.get(); }

  BOOST_DESCRIBE_CLASS(ViewManager, (BaseManager),
                       (mainCanvas, mainScenery, portraitCanvasTemplate, landscapeCanvasTemplate,
                        PreInitialize, Initialize, Reset),
                       (), ())

 private:
  void CreateCanvas();
  void HaltViews();

  Routine LoadScreenInternal(std::string screenName, std::shared_ptr<IScreenData> data, bool playTransition,
                             bool showTransitionElements);
  Routine UnloadActiveScreen();
  Routine PopulateIncomingScreen(std::shared_ptr<IScreenData> data);
  Routine WaitForTransition();
  Routine WaitForPictures();
  void StopScreenChange();

  /// Null while there is no canvas, or the canvas has none.
  template <class T>
  T* Panel(Ref<T> CanvasPanel::*panel) const;

  Ref<CanvasPanel> m_canvasPanel;
  CanvasType m_canvasType = CanvasType::None;
  Ref<BaseScreen> m_activeScreen;
  Ref<BaseScreen> m_incomingScreen;  // made, and waiting for the active one to empty itself
  RoutineHandle m_screenChange;
  bool m_loadingScreen = false;
  Ref<BaseScenery> m_activeScenery;
  Pace m_pace{UPDATE_INTERVAL};
};
