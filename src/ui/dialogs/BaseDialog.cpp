/*
 * Moves a dialog through its life: it grows and fades in, slides off to the left when hidden,
 * slides back, and shrinks away on closing. Show, Hide and Close set their flags and start tweens,
 * whose completion calls OnOpened, OnUnstacked, OnHidden or OnClosed; without motion these are
 * called at once. Closing is final, as later calls to Show and Hide return early. Motion, alpha
 * and taps apply to root(), which is the frame's object if there is a frame.
 */
#include "ui/dialogs/BaseDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/log/LogManager.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/scene/ComponentUtil.h"
#include "ui/dialogs/BaseDialogFrame.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BaseDialog)

namespace {

constexpr float SMALL_SCALE = 0.5f;  // where opening begins and closing ends
constexpr Vector2 HIDDEN_POSITION{-900, 0};
constexpr Color COVERED_TINT{0.42f, 0.48f, 0.6f};

}  // namespace

/// A window grows and shrinks. What fills the screen stays where it is: it would drag its dimmed ground
/// along.
static float GetSmallScale(const SceneObject& root) {
  return root.placement.IsStretched() ? 1 : SMALL_SCALE;
}

SceneObject& BaseDialog::root() const {
  return frame ? frame->Owner() : Owner();
}

// --- coming and going

void BaseDialog::Show(bool isUnstacking) {
  if (m_closing) return;
  AddBreadcrumb(isUnstacking ? "Show:True" : "Show:False");
  const bool wasHidden = std::exchange(m_hidden, false);
  if (isUnstacking && !wasHidden) return OnUnstacked();  // it has been in sight all the while
  m_slide.Cancel();
  // Hide may have left it at x = -900; a fresh opening grows in its resting place instead of
  // sliding back.
  if (wasHidden && !isUnstacking) root().placement.SetAnchoredPosition({});
  RefreshTaps();
  SetDialogActive(true);

  if (!MovesOnShowAndHide()) {
    isUnstacking ? OnUnstacked() : OnOpened();
  } else if (isUnstacking) {
    Slide({}).OnComplete(Bound(*this, [this] { OnUnstacked(); }));
    // Starts from the present alpha: one called back when it has faded to 0.4 goes on from 0.4 to
    // 1.
    Fade(RootGroup().alpha, 1).SetEase(Ease::ExpoOut);
  } else {
    root().placement.SetScale(GetSmallScale(root()));
    // For a stretched root this runs from 1 to 1 and serves to time OnOpened.
    Zoom(1).OnComplete(Bound(*this, [this] { OnOpened(); }));
    Fade(0, 1).SetEase(Ease::ExpoOut);
  }
  PlaySound("UI_DialogShow");
}

void BaseDialog::Hide() {
  if (m_closing) return;
  m_hidden = true;
  RefreshTaps();
  if (!MovesOnShowAndHide()) return OnHidden();

  // The object stays active until the slide is over, so that it can be seen leaving.
  Slide(HIDDEN_POSITION).OnComplete(Bound(*this, [this] { OnHidden(); }));
  Fade(RootGroup().alpha, 0).OnGameTime();  // one that is hidden as it opens has not been seen yet
}

void BaseDialog::Close(bool skipTween) {
  if (m_closing) {
    // A second call that skips the tween ends the shrinking now, and with it comes OnClosed.
    if (skipTween) m_zoom.Finish();
    return;
  }
  BeginClosing();
  PlaySound("UI_DialogClose");
  if (skipTween || tweenDisabled) return OnClosed();

  // With staysOnClose the dialog does not shrink; the tween then just delays OnClosed.
  Zoom(staysOnClose ? 1 : GetSmallScale(root())).OnComplete(Bound(*this, [this] { OnClosed(); }));
  if (!staysOnClose) Fade(RootGroup().alpha, 0);
  root().SetSiblingIndex(0);
}

// Ends the dialog without sound, motion or OnClosed, so afterClosing does not run.
void BaseDialog::Abandon() {
  BeginClosing();
  SetDialogActive(false);
}

void BaseDialog::BeginClosing() {
  m_closing = true;
  RefreshTaps();
  // Both are cancelled so that OnOpened, OnUnstacked or OnHidden cannot follow once closing has
  // begun.
  m_slide.Cancel();
  m_zoom.Cancel();
}

void BaseDialog::RefreshTaps() {
  Group& group = RootGroup();
  // Hiding or closing switches off the controls but does not by itself let taps through, as being
  // covered does.
  group.catchesTaps = !m_covered;
  group.interactable = !m_hidden && !m_closing;
}

void BaseDialog::SetCovered(bool covered) {
  if (std::exchange(m_covered, covered) == covered) return;
  RefreshTaps();

  Group* group = &RootGroup();
  m_dimming.Cancel();
  // The present tint is the start, so a reversal half-way does not jump.
  const Color from = group->tint, to = covered ? COVERED_TINT : Color();
  m_dimming = Tween::Value(root(), 0, 1, MovesOnShowAndHide() ? TWEEN_TIME : 0,
                           Bound(*group, [=](float progress) { group->tint = Lerp(from, to, progress); }));
  m_dimming.SetEase(Ease::ExpoOut);
}

void BaseDialog::OnHidden() {
  SetDialogActive(false);
}

void BaseDialog::OnClosed() {
  // Taken out before CloseDialog and run last, so what follows comes after the ViewManager has
  // been told.
  const auto afterwards = std::exchange(afterClosing, {});
  ViewManager::instance().CloseDialog(this);
  OnDialogClosed(*this);
  if (afterwards) afterwards();
}

void BaseDialog::OnCloseButtonClick() {
  AddBreadcrumb("OnCloseButtonClick");
  Close(false);
}

/// While it still grows, the tap is the second one of those that opened it.
void BaseDialog::OnBackgroundPanelClick() {
  if (!forceClose && !m_zoom.IsRunning()) Close(false);
}

// --- its parts

void BaseDialog::SetDialogActive(bool value) {
  if (frame) frame->Owner().SetActive(value);
  Owner().SetActive(value);
}

void BaseDialog::SetDefaultTitleText() {
  const auto& texts = LocalizationManager::instance();
  // A class ShopDialog looks for "DialogTitle_ShopDialog"; without such a text the title is empty.
  const std::string key = "DialogTitle_" + ClassName(*this);
  SetTitleText(texts.HasText(key) ? texts.GetText(key) : "");
}

void BaseDialog::SetTitleText(const std::string& title) {
  if (frame)
    frame->SetTitleText(title);
  else if (titleText)
    titleText->SetText(title);
}

void BaseDialog::SetCloseButtonActive(bool active) {
  if (frame)
    frame->SetCloseButtonActive(active);
  else if (closeButton)
    closeButton->Owner().SetActive(active);
}

void BaseDialog::SetCloseButtonInteractable(bool interactable) {
  if (frame)
    frame->SetCloseButtonInteractable(interactable);
  else if (closeButton)
    closeButton->SetInteractable(interactable);
}

void BaseDialog::DisableSelectableComponents(bool keepsCloseButton, bool showSpinner) {
  std::vector<Ref<Control>> stayUsable;
  // The close button may belong to the dialog or to its frame, so both are kept.
  if (keepsCloseButton) stayUsable = {closeButton, frame ? frame->closeButton : nullptr};
  DisableSelectableComponents(stayUsable);
  if (showSpinner && frame) frame->SetSpinnerActive(true);
}

void BaseDialog::ReenableSelectableComponents() {
  BaseViewBehaviour::ReenableSelectableComponents();
  if (frame) frame->SetSpinnerActive(false);
}

// --- motion and sound

Group& BaseDialog::RootGroup() const {
  // Created at first need, so a dialog can do without one in its layout.
  return *ComponentUtil::GetOrCreateComponent<Group>(root());
}

bool BaseDialog::MovesOnShowAndHide() const {
  return !tweenDisabled && !Quorvane::QualitySettingsHelper::IsLowEndDevice();
}

Tween& BaseDialog::Slide(Vector2 position) {
  // One slide at a time: the old one would pull towards its own target, and its completion would
  // still arrive.
  m_slide.Cancel();
  m_slide = Tween::Move(root(), position, TWEEN_TIME);
  return m_slide.SetEase(Ease::ExpoOut);
}

Tween& BaseDialog::Zoom(float scale) {
  m_zoom.Cancel();
  m_zoom = Tween::Scale(root(), {scale, scale}, TWEEN_TIME);
  return m_zoom.SetEase(Ease::ExpoOut);
}

Tween& BaseDialog::Fade(float from, float to) {
  m_fade.Cancel();
  // Set at once, or the old alpha could show until the tween's first step.
  UpdateCanvasGroupAlpha(from);
  return m_fade = Tween::Value(root(), from, to, TWEEN_TIME,
                               Bound(*this, [this](float alpha) { UpdateCanvasGroupAlpha(alpha); }));
}

void BaseDialog::UpdateCanvasGroupAlpha(float tweenValue) {
  RootGroup().alpha = tweenValue;
}

void BaseDialog::PlaySound(const std::string& effect) const {
  // Two that open at once are heard once.
  if (!muteSound) AudioManager::instance().PlayEffect(effect, /*loop=*/false, /*supressWarning=*/true);
}

void BaseDialog::AddBreadcrumb(const std::string& action) const {
  LogManager::instance().AddBreadcrumb(ClassName(*this) + ':' + action);
}
