#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Template.h"
#include "foundation/managers/BaseManager.h"
#include "ui/dialogs/BaseDialog.h"

class BaseScreen;
class Canvas;
class CanvasPanel;
class DialogPanel;
class LoadingPanel;

enum class CanvasType { None, Portrait, Landscape };
BOOST_DESCRIBE_ENUM(CanvasType, None, Portrait, Landscape)

/// The root of the interface: the canvas with its one screen, the stack of dialogs and the overlays. Until
/// PreInitialize has made the canvas, all that needs it does nothing.
class ViewManager : public BaseManager<ViewManager> {
 public:
  inline static Event<BaseScreen&> screenLoadedEvent, screenUnloadedEvent;
  inline static Event<> dialogOpenedEvent, dialogClosedEvent;  ///< also after a call that changed nothing

  Ref<Canvas> mainCanvas;
  Template<CanvasPanel> portraitCanvasTemplate, landscapeCanvasTemplate;

  Ref<CanvasPanel> canvasPanel;  ///< outlives soft restarts
  CanvasType canvasType = CanvasType::None;
  Ref<BaseScreen> activeScreen;

  void OnCreate() override;

  Routine PreInitialize();  ///< makes the canvas and shows the loading overlay
  Routine Initialize();     ///< loads the first screen and hides the overlay
  Routine Reset(bool initialize);

  static CanvasType GetCanvasTypeToLoad();  ///< landscape on the web
  static void Orient(Canvas& canvas);       ///< turns it that way

  // --- dialogs
  /// The new top of the stack, for the caller to fill; null, with a warning, when it could not be made.
  template <std::derived_from<BaseDialog> T>
  T* StackDialog(bool hideCurrentDialog) {
    return static_cast<T*>(StackDialog(TypeOf<T>(), hideCurrentDialog));
  }
  BaseDialog* StackDialog(const Type& dialogType, bool hideCurrentDialog);
  /// Takes it off the stack at once. BaseDialog::Close is the way with motion, sound and hooks.
  void CloseDialog(BaseDialog* dialog);
  /// From the top, without motion. For the back key it stops at an IBlockForceEscapableDialog.
  void CloseAllDialogs(bool escapeKeyForceClose);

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

  bool IsLevelEditorActive() const;

  /// While the camera is off, because something else covers the game, the canvas is neither drawn nor tapped.
  bool IsMainCameraActive() const;
  void SetMainCameraEnabled(bool value);

  BOOST_DESCRIBE_CLASS(ViewManager, (BaseManager),
                       (mainCanvas, portraitCanvasTemplate, landscapeCanvasTemplate, PreInitialize,
                        Initialize, Reset),
                       (), ())

 private:
  void CreateCanvas();
  Routine ChangeScreen(std::string name);
  Routine UnloadActiveScreen();
  DialogPanel* Dialogs() const;
  LoadingPanel* Loading() const;
};
