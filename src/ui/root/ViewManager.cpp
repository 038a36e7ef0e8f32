#include "ui/root/ViewManager.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "foundation/device/PlatformUtil.h"
#include "ui/dialogs/DialogPanel.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ScreenPanel.h"

REGISTER_TYPE(ViewManager)

static constexpr const char* FIRST_SCREEN = "StandInScreen";

void ViewManager::OnCreate() {
  if (!mainCanvas) Log::Error("ViewManager: MainCanvas is null!");
}

// --- start-up and restarts

Routine ViewManager::PreInitialize() {
  if (!canvasPanel) CreateCanvas();
  if (!canvasPanel) {
    GiveUp("ViewManager: canvasPanel is null.");
    co_return;
  }
  ShowLoadingPanel();
  SetDirty();
  co_await NextFrame();
}

Routine ViewManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  co_await ChangeScreen(FIRST_SCREEN);
  HideLoadingPanel();
  initialized = true;
  SetDirty();
  co_await NextFrame();
}

Routine ViewManager::Reset(bool initialize) {
  initialized = false;
  co_await (initialize ? Initialize() : PreInitialize());
}

CanvasType ViewManager::GetCanvasTypeToLoad() {
  return Quorvane::PlatformUtil::isWeb() ? CanvasType::Landscape : CanvasType::Portrait;
}

void ViewManager::Orient(Canvas& canvas) {
  canvas.landscape = GetCanvasTypeToLoad() == CanvasType::Landscape;
  canvas.OnFrame();  // takes its new size at once
}

void ViewManager::CreateCanvas() {
  canvasType = GetCanvasTypeToLoad();
  const Template<CanvasPanel>& original =
      canvasType == CanvasType::Landscape ? landscapeCanvasTemplate : portraitCanvasTemplate;
  if (!original) return Log::Error("ViewManager: CanvasPanel template to load is null.", this);
  if (!mainCanvas) return Log::Error("ViewManager: Unable to instantiate CanvasPanel.", this);

  Orient(*mainCanvas);
  canvasPanel = original.Copy(&mainCanvas->Owner());
}

// --- screens

Routine ViewManager::ChangeScreen(std::string name) {
  if (!canvasPanel || !canvasPanel->screenPanel) {
    Log::Warning("Cannot load screen; canvasPanel or screenPanel is null.", this);
    co_return;
  }
  const Ref<BaseScreen> screen = canvasPanel->screenPanel->AddScreen(name);
  if (!screen) {
    Log::Warning("Cannot laod screen; newScreen is null.", this);
    co_return;
  }
  auto& audio = AudioManager::instance();
  if (const MusicName music = screen->GetOnLoadMusicName(); music != audio.activeMusicName)
    audio.PlayMusic(music, true, 0);

  if (activeScreen) co_await UnloadActiveScreen();
  activeScreen = screen;
  co_await screen->Populate(nullptr);
  screenLoadedEvent(*screen);
}

Routine ViewManager::UnloadActiveScreen() {
  co_await activeScreen->Unpopulate();
  activeScreen->Owner().Destroy();
  screenUnloadedEvent(*activeScreen);
  activeScreen = nullptr;
}

// --- dialogs

DialogPanel* ViewManager::Dialogs() const {
  return canvasPanel ? canvasPanel->dialogPanel.get() : nullptr;
}

BaseDialog* ViewManager::StackDialog(const Type& dialogType, bool hideCurrentDialog) {
  BaseDialog* dialog = Dialogs() ? Dialogs()->StackDialog(dialogType, hideCurrentDialog) : nullptr;
  dialogOpenedEvent();
  return dialog;
}

void ViewManager::CloseDialog(BaseDialog* dialog) {
  if (Dialogs() && dialog) Dialogs()->CloseDialog(*dialog);
  dialogClosedEvent();
}

void ViewManager::CloseAllDialogs(bool escapeKeyForceClose) {
  if (Dialogs()) Dialogs()->CloseAllDialogs(escapeKeyForceClose);
  dialogClosedEvent();
}

BaseDialog* ViewManager::activeDialog() const {
  return Dialogs() ? Dialogs()->activeDialog() : nullptr;
}

bool ViewManager::IsActiveDialog(const BaseDialog& dialogInstance) const {
  return activeDialog() == &dialogInstance;
}

bool ViewManager::IsActiveDialog(std::string_view dialogName) const {
  const BaseDialog* top = activeDialog();
  return top && top->GetType().name == dialogName;
}

// --- the loading overlay

LoadingPanel* ViewManager::Loading() const {
  return canvasPanel ? canvasPanel->loadingPanel.get() : nullptr;
}

void ViewManager::ShowLoadingPanel() {
  if (Loading()) Loading()->Show();
}

void ViewManager::HideLoadingPanel() {
  if (Loading()) Loading()->Hide();
}

void ViewManager::UpdateLoadingProgress(const std::string& localizationKey, int currentProgress,
                                        int maxProgress) {
  if (Loading()) Loading()->UpdateLoadingProgress(localizationKey, currentProgress, maxProgress);
}

void ViewManager::SetDownloadProgressActive(bool value) {
  if (Loading()) Loading()->SetDownloadProgressActive(value);
}

void ViewManager::UpdateDownloadProgress(float downloadProgress) {
  if (Loading()) Loading()->UpdateDownloadProgress(downloadProgress);
}

// --- the level editor and the camera

bool ViewManager::IsLevelEditorActive() const {
  return canvasPanel && canvasPanel->levelEditorPanel && canvasPanel->levelEditorPanel->ChildCount() > 0;
}

bool ViewManager::IsMainCameraActive() const {
  return mainCanvas && mainCanvas->IsActive() && mainCanvas->camera;
}

void ViewManager::SetMainCameraEnabled(bool value) {
  if (mainCanvas) mainCanvas->camera = value;
}
