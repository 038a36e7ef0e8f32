/*
 * Runs the interface from one place: it makes the canvas, changes screens and passes requests on
 * to the panels of the canvas. PreInitialize has to come before Initialize, which loads the home
 * screen through the same path as later changes. A change is one routine, held in m_screenChange
 * and guarded by m_loadingScreen; it covers, makes the new screen, empties the old one, fills the
 * new one and uncovers. StopScreenChange can break it off at a wait and clears up what it leaves.
 * Calls to a panel go through Panel, so a missing canvas or panel turns them into nothing or null.
 */
#include "ui/root/ViewManager.h"

#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "foundation/device/PlatformUtil.h"
#include "plate/flights/DooberPanel.h"
#include "services/ads/AdPlatformManager.h"
#include "tools/editor/LevelEditorPanel.h"
#include "ui/dialogs/DialogPanel.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/BaseScenery.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/FullScreenEffectPanel.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ScreenPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ToasterPanel.h"
#include "ui/widgets/TooltipPanel.h"

REGISTER_TYPE(ViewManager)

template <class T>
T* ViewManager::Panel(Ref<T> CanvasPanel::*panel) const {
  // The argument is a pointer to a member, as in Panel(&CanvasPanel::dialogPanel), from which T
  // follows. Callers have one pointer to test, whether the canvas or the panel in it is missing.
  return m_canvasPanel ? ((*m_canvasPanel).*panel).get() : nullptr;
}

void ViewManager::OnCreate() {
  if (!mainCanvas) Log::Error("ViewManager: MainCanvas is null!");
  if (!mainScenery) Log::Error("ViewManager: MainScenery is null!");
}

void ViewManager::OnFrame() {
  // The pace lets this through about once a second instead of in each frame.
  if (m_pace.IsDue()) FeatureLockHelper::EnqueueToasterForFeaturesReadyToUnlock();
}

// --- start-up and restarts

Routine ViewManager::PreInitialize() {
  // A canvas from an earlier start is kept. CreateCanvas reports failure just by leaving
  // m_canvasPanel null, hence the second test.
  if (!m_canvasPanel) CreateCanvas();
  if (!m_canvasPanel) {
    GiveUp("ViewManager: canvasPanel is null.");
    co_return;
  }
  ShowLoadingPanel();
  co_await NextFrame();
}

Routine ViewManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  // LoadScreen would refuse the home screen while m_loadingScreen is still set, so the old change
  // has to go first.
  StopScreenChange();  // one that a late callback has asked for during the restart
  LoadScreen<HomeScreen>(nullptr, /*playTransition=*/false, /*showTransitionElements=*/false);
  // LoadScreen returns without waiting; the handle it stored tells when the home screen has been
  // filled. The loading overlay stays up until the pictures are there too, which is why no
  // transition is asked for.
  co_await m_screenChange;
  co_await WaitForPictures();
  HideLoadingPanel();
  initialized = true;
  co_await NextFrame();
}

// A restart takes two calls: with false the views are halted and the loading overlay goes up, with
// true the home screen is loaded.
Routine ViewManager::Reset(bool initialize) {
  initialized = false;
  if (!initialize) HaltViews();  // not later: by then the restart may have opened an alert of its own
  co_await (initialize ? Initialize() : PreInitialize());
}

void ViewManager::HaltViews() {
  // Comes first, because a change that went on could still put a new screen in place after the
  // rest was halted.
  StopScreenChange();
  // The screen stays in m_activeScreen, so the next change still takes it through
  // UnloadActiveScreen, with its Unpopulate and the event.
  if (m_activeScreen) m_activeScreen->Owner().SetActive(false);  // the next screen change destroys it
  if (TutorialManager::exists()) TutorialManager::instance().DestroyAllActiveTutorials();
  if (auto* dialogs = Panel(&CanvasPanel::dialogPanel)) dialogs->DiscardAllDialogs();
  dialogClosedEvent();
}

CanvasType ViewManager::GetCanvasTypeToLoad() {
  return Quorvane::PlatformUtil::isWeb() ? CanvasType::Landscape : CanvasType::Portrait;
}

void ViewManager::Orient(Canvas& canvas) {
  canvas.landscape = GetCanvasTypeToLoad() == CanvasType::Landscape;
  canvas.OnFrame();  // takes its new size at once
}

void ViewManager::CreateCanvas() {
  m_canvasType = GetCanvasTypeToLoad();
  const Template<CanvasPanel>& original =
      m_canvasType == CanvasType::Landscape ? landscapeCanvasTemplate : portraitCanvasTemplate;
  if (!original) return Log::Error("ViewManager: CanvasPanel template to load is null.", this);
  if (!mainCanvas) return Log::Error("ViewManager: Unable to instantiate CanvasPanel.", this);

  // The canvas is turned before the copy, so that the panel is made inside one that already has
  // its size.
  Orient(*mainCanvas);
  m_canvasPanel = original.Copy(&mainCanvas->Owner());
}

// --- screens

void ViewManager::LoadScreen(const std::string& screenName, std::shared_ptr<IScreenData> data,
                             bool playTransition, bool showTransitionElements) {
  // The flag stays set until the overlay has gone again, so a request during the closing fade is
  // dropped too.
  if (m_loadingScreen) return Log::Warning("Cannot load screen; already loading a screen.", this);
  if (!Panel(&CanvasPanel::screenPanel))
    return Log::Warning("Cannot load screen; canvasPanel or screenPanel is null.", this);
  m_screenChange =
      StartRoutine(LoadScreenInternal(screenName, std::move(data), playTransition, showTransitionElements));
}

void ViewManager::LoadHomeScreenWithPanel(const Type& panelType, bool playTransition,
                                          bool showTransitionElements) {
  LoadScreen<HomeScreen>(std::make_shared<HomeScreen::ScreenData>(&panelType), playTransition,
                         showTransitionElements);
}

static void PlayMusicOf(const BaseScreen& screen) {
  auto& audio = AudioManager::instance();
  const MusicName music = screen.GetOnLoadMusicName();
  // Music that both screens share plays on instead of starting again.
  if (music != audio.activeMusicName) audio.PlayMusic(music, /*fade=*/true, 0);
}

// Name and data are taken by value, because the routine outlives the call that started it and
// references to the caller's arguments would dangle after the first wait.
Routine ViewManager::LoadScreenInternal(std::string screenName, std::shared_ptr<IScreenData> data,
                                        bool playTransition, bool showTransitionElements) {
  m_loadingScreen = true;
  PrepareScreen(screenName);
  if (playTransition) {
    // ShowTransition would return at once with a warning if the overlay were still moving, and the
    // change would then happen in view.
    co_await WaitForTransition();
    co_await ShowTransitionPanel(showTransitionElements);
  }

  // Made before the old screen is touched: if there is no such template, the old one stays active
  // and filled. Until the handover the new one is kept in m_incomingScreen, where StopScreenChange
  // can find it.
  m_incomingScreen = m_canvasPanel->screenPanel->AddScreen(screenName);
  if (m_incomingScreen) {
    PlayMusicOf(*m_incomingScreen);
    if (m_activeScreen) co_await UnloadActiveScreen();
    // The old screen may have put the overlay up for itself, and can't take it down any more.
    if (const auto* overlay = Panel(&CanvasPanel::transitionPanel)) playTransition |= overlay->IsActive();
    co_await PopulateIncomingScreen(std::move(data));
  } else {
    Log::Warning("Cannot laod screen; newScreen is null.", this);
  }

  if (playTransition) {
    // Also reached when no screen could be made, so that the overlay comes down again over the old
    // one.
    co_await WaitForTransition();
    co_await HideTransitionPanel(showTransitionElements);
  }
  m_loadingScreen = false;
}

/// Until the game is on the screen, and from the beginning of a restart, there is nothing to interrupt. A
/// restart under an ad would forget what the ad is to pay.
bool ViewManager::MayInterrupt() {
  const ViewManager& views = instance();
  const BaseScreen* screen = views.activeScreen();
  // Before initialized is set, the other conditions don't count. After that, a change of screen, a
  // run or an ad is each enough for a no; having no active screen counts as having no run.
  return !views.initialized || !(views.loadingScreen() || (screen && screen->IsRunUnderWay()) ||
                                 AdPlatformManager::instance().IsShowingAd());
}

bool ViewManager::MayTakeTime() {
  const BaseScreen* screen = instance().activeScreen();
  // Unlike MayInterrupt, this asks neither for initialized nor for an ad. Without an active screen
  // the answer depends on the loading flag alone.
  return !(instance().loadingScreen() || (screen && screen->HasTimeLeft()));
}

void ViewManager::PrepareScreen(const std::string& screenName) {
  // A missing template is passed over here without a log entry; the warning comes when AddScreen
  // is asked for it.
  if (const auto screen = TemplateManager::instance().GetTemplate(screenName, /*suppressDebugLog=*/true))
    Image::PrepareAll(*screen);
}

/// Those that the active screen is about to show. What covers it goes on moving.
Routine ViewManager::WaitForPictures() {
  if (m_activeScreen) Drawing::PreparePictures(m_activeScreen->Owner());
  co_await Until(Atlas::IsReady);
}

Routine ViewManager::UnloadActiveScreen() {
  // The old screen remains the active one while it empties itself, so activeScreen() still returns
  // it during this wait. The caller has made sure that there is one.
  co_await m_activeScreen->Unpopulate();
  m_activeScreen->Owner().Destroy();
  screenUnloadedEvent(*m_activeScreen);
  m_activeScreen = nullptr;
}

Routine ViewManager::PopulateIncomingScreen(std::shared_ptr<IScreenData> data) {
  // Handed over before it is filled, so activeScreen() already returns the new screen while
  // Populate runs. From here on StopScreenChange no longer destroys it; a screen stopped halfway
  // stays active until the next change unloads it.
  m_activeScreen = std::exchange(m_incomingScreen, nullptr);
  co_await m_activeScreen->Populate(std::move(data));
  screenLoadedEvent(*m_activeScreen);
}

/// The overlay refuses while it moves for somebody else.
Routine ViewManager::WaitForTransition() {
  const Ref<TransitionPanel> overlay = Panel(&CanvasPanel::transitionPanel);
  while (overlay && overlay->IsTransitioning()) co_await NextFrame();
}

// A stopped routine doesn't reach its own last lines, so their work is done here: the flag is
// cleared and the overlay taken down. A screen that was made but not yet handed over is destroyed,
// since nothing else would pick it up. The active screen is left alone.
void ViewManager::StopScreenChange() {
  m_screenChange.Stop();
  m_loadingScreen = false;
  if (const Ref<BaseScreen> screen = std::exchange(m_incomingScreen, nullptr)) screen->Owner().Destroy();
  if (auto* overlay = Panel(&CanvasPanel::transitionPanel)) overlay->SwitchOff();
}

// --- dialogs

BaseDialog* ViewManager::StackDialog(const Type& dialogType, bool hideCurrentDialog) {
  auto* dialogs = Panel(&CanvasPanel::dialogPanel);
  BaseDialog* dialog = dialogs ? dialogs->StackDialog(dialogType, hideCurrentDialog) : nullptr;
  // Sent before the dialog is returned, so listeners run before the caller has filled it.
  dialogOpenedEvent();
  return dialog;
}

void ViewManager::PrepareDialog(const Type& dialogType) {
  if (const auto* dialogs = Panel(&CanvasPanel::dialogPanel)) dialogs->PrepareDialog(dialogType);
}

void ViewManager::CloseDialog(BaseDialog* dialog) {
  if (auto* dialogs = Panel(&CanvasPanel::dialogPanel); dialogs && dialog) dialogs->CloseDialog(*dialog);
  dialogClosedEvent();
}

void ViewManager::CloseAllDialogs(bool escapeKeyForceClose) {
  if (auto* dialogs = Panel(&CanvasPanel::dialogPanel)) dialogs->CloseAllDialogs(escapeKeyForceClose);
  dialogClosedEvent();
}

void ViewManager::CloseEscapableDialogs() {
  if (auto* dialogs = Panel(&CanvasPanel::dialogPanel)) dialogs->CloseEscapableDialogs();
  dialogClosedEvent();
}

BaseDialog* ViewManager::activeDialog() const {
  const auto* dialogs = Panel(&CanvasPanel::dialogPanel);
  return dialogs ? dialogs->activeDialog() : nullptr;
}

bool ViewManager::IsActiveDialog(const BaseDialog& dialogInstance) const {
  // Compares the object itself, so another dialog of the same class doesn't match, nor does one
  // that lies under the active dialog.
  return activeDialog() == &dialogInstance;
}

bool ViewManager::IsActiveDialog(std::string_view dialogName) const {
  const BaseDialog* top = activeDialog();
  return top && top->GetType().name == dialogName;
}

// --- the loading overlay

void ViewManager::ShowLoadingPanel() {
  if (auto* loading = Panel(&CanvasPanel::loadingPanel)) loading->Show();
}

void ViewManager::HideLoadingPanel() {
  if (auto* loading = Panel(&CanvasPanel::loadingPanel)) loading->Hide();
}

void ViewManager::UpdateLoadingProgress(const std::string& localizationKey, int currentProgress,
                                        int maxProgress) {
  if (auto* loading = Panel(&CanvasPanel::loadingPanel))
    loading->UpdateLoadingProgress(localizationKey, currentProgress, maxProgress);
}

void ViewManager::SetDownloadProgressActive(bool value) {
  if (auto* loading = Panel(&CanvasPanel::loadingPanel)) loading->SetDownloadProgressActive(value);
}

void ViewManager::UpdateDownloadProgress(float downloadProgress) {
  if (auto* loading = Panel(&CanvasPanel::loadingPanel)) loading->UpdateDownloadProgress(downloadProgress);
}

// --- the other overlays

Routine ViewManager::ShowTransitionPanel(bool showTransitionElements) {
  auto* overlay = Panel(&CanvasPanel::transitionPanel);
  // Without an overlay the caller gets an empty routine to wait for, so a change goes on without a
  // cover.
  return overlay ? overlay->ShowTransition(showTransitionElements) : Routine();
}

Routine ViewManager::HideTransitionPanel(bool showTransitionElements) {
  const Ref<TransitionPanel> overlay = Panel(&CanvasPanel::transitionPanel);
  if (!overlay) co_return;
  // Waits while the overlay still covers the screen, so that the pictures are ready before it is
  // uncovered. The overlay is held as a Ref because it is used again after this wait.
  co_await WaitForPictures();
  co_await overlay->HideTransition(showTransitionElements);
}

FullScreenEffect* ViewManager::ShowFullScreenEffect(const std::string& effectName) {
  auto* effects = Panel(&CanvasPanel::fullScreenEffectPanel);
  return effects ? effects->ShowFullScreenEffect(effectName) : nullptr;
}

FullScreenEffect* ViewManager::activeFullScreenEffect() const {
  const auto* effects = Panel(&CanvasPanel::fullScreenEffectPanel);
  return effects ? effects->activeEffect() : nullptr;
}

void ViewManager::EnqueueToaster(ToasterOptions options) {
  if (auto* toasts = Panel(&CanvasPanel::toasterPanel)) toasts->EnqueueToaster(std::move(options));
}

void ViewManager::ShowTooltip(const Ref<SceneObject>& targetRectTransform, const std::string& tooltip,
                              TooltipAlignment alignment) {
  if (auto* tooltips = Panel(&CanvasPanel::tooltipPanel))
    tooltips->ShowTooltip(targetRectTransform, tooltip, alignment);
}

void ViewManager::HideTooltip() {
  if (auto* tooltips = Panel(&CanvasPanel::tooltipPanel)) tooltips->HideTooltip();
}

void ViewManager::AddDoobers(const std::string& dooberName, std::shared_ptr<Sprite> sprite, int amount,
                             const Ref<SceneObject>& originTransform,
                             const Ref<SceneObject>& targetTransform) {
  if (auto* doobers = Panel(&CanvasPanel::dooberPanel))
    doobers->AddDoobers(dooberName, std::move(sprite), amount, originTransform, targetTransform);
}

void ViewManager::ShowCutscene(const std::string& cutsceneName, float cutsceneInterval,
                               std::function<bool()> isSkippableCallback,
                               std::function<void()> onCompleteCallback) {
  // Without a canvas both callbacks are dropped uncalled.
  if (!m_canvasPanel) return;
  m_canvasPanel->ShowCutscene(cutsceneName, cutsceneInterval, std::move(isSkippableCallback),
                              std::move(onCompleteCallback));
}

void ViewManager::ToggleLevelEditor() {
  // The active screen goes along as it is, which means null before the first one has been loaded.
  if (auto* panel = Panel(&CanvasPanel::levelEditorPanel)) panel->ToggleLevelEditor(activeScreen());
}

BaseLevelEditor* ViewManager::GetActiveLevelEditor() const {
  const auto* panel = Panel(&CanvasPanel::levelEditorPanel);
  return panel ? panel->activeLevelEditor() : nullptr;
}

// --- the camera and what lies behind the canvas

bool ViewManager::IsMainCameraActive() const {
  return mainCanvas && mainCanvas->IsActive() && mainCanvas->camera;
}

void ViewManager::SetMainCameraEnabled(bool value) {
  if (mainCanvas) mainCanvas->camera = value;
}

/// The camera never moves, so the world is the screen.
Vector2 ViewManager::WorldToScreenPoint(Vector2 worldPosition) const {
  return mainCanvas ? worldPosition : Vector2();
}

Vector2 ViewManager::ScreenToCanvasPosition(Vector2 screenPoint) const {
  // Testing the panel is enough here: CreateCanvas makes none without a mainCanvas.
  return m_canvasPanel ? mainCanvas->ToCanvas(screenPoint) : Vector2();
}

BaseScenery* ViewManager::DisplayScenery(const std::string& sceneryName) {
  // The old scenery goes before the new one is looked up, so an unknown name leaves none at all.
  RemoveActiveScenery();
  const Template<BaseScenery> original = TemplateManager::instance().GetTemplate(sceneryName);
  if (!original) {
    // The template tests false in two cases, and Object() tells them apart: it is set when the
    // template exists but lacks the component.
    Log::Warning(original.Object() ? "Scenery does not have a BaseScenery component."
                                   : "Unable to load scenery template: " + sceneryName,
                 this);
    return nullptr;
  }
  m_activeScenery = original.Copy(mainScenery.get());
  m_activeScenery->Owner().name = sceneryName;
  // A scenery with a camera of its own has to be turned the same way as the main canvas.
  if (m_activeScenery->sceneryCamera) Orient(*m_activeScenery->sceneryCamera);
  return activeScenery();
}

void ViewManager::RemoveActiveScenery() {
  // The member is emptied first, so activeScenery() is already null when the scenery is destroyed,
  // and a repeated call does nothing.
  if (const Ref<BaseScenery> scenery = std::exchange(m_activeScenery, nullptr)) scenery->Owner().Destroy();
}
