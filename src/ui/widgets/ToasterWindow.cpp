/*
 * Runs one toast through its states: Ready, TweeningIn, Displaying, TweeningOut, Cooldown and back
 * to Ready, where readyEvent asks for the next. The ends of the two slides move it out of the
 * tweening states, while the timer in OnFrame ends Displaying and Cooldown. ShowToaster starts the
 * round only from Ready and on a screen that welcomes toasts. A tap cuts it short through
 * InstantHide.
 */
#include "ui/widgets/ToasterWindow.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/SystemInfoHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/IToastStand.h"
#include "ui/widgets/ToasterConfig.h"

REGISTER_TYPE(ToasterWindow)

using enum ToasterWindow::ToasterState;

static constexpr float SHORTEST_STAND = 1.5f;  // seconds, also when its screen is left: it won't come again

/// The way to the next level has one, too, though the screen stays.
static bool IsBehindTransition() {
  const CanvasPanel* canvas = ViewManager::instance().canvasPanel();
  return canvas && canvas->transitionPanel && canvas->transitionPanel->IsActive();
}

void ToasterWindow::OnCreate() {
  ResetWindow();
  SetState(Ready);
}

void ToasterWindow::OnFrame() {
  if (m_state != Displaying && m_state != Cooldown) return;
  // Returning before the timer is advanced stops the clock of a standing toast. A cooldown runs on
  // behind the transition.
  if (m_state == Displaying && IsBehindTransition()) return;  // where nobody can read it
  m_displayTimer += Clock::Delta();
  // With a displayTime of 4, a toast stands for 4 seconds on a screen that allows it. If the
  // player moves to a listed screen after 1 second, it stays for another half second; after 2
  // seconds, it leaves in the next frame.
  if (m_state == Displaying &&
      m_displayTimer > (CanActiveScreenDisplayToaster() ? GetDisplayTime() : SHORTEST_STAND))
    TweenOut();
  else if (m_state == Cooldown && m_displayTimer > GetCooldownTime())
    BecomeReady();
}

void ToasterWindow::SetState(ToasterState state) {
  m_state = state;
  m_displayTimer = 0;
}

bool ToasterWindow::IsInSight() const {
  return m_state == TweeningIn || m_state == Displaying || m_state == TweeningOut;
}

// --- whether a toast may show

const ToasterConfig* ToasterWindow::GetConfig() const {
  // Only a config that was found is kept. As long as there is none, each call asks again.
  if (!m_config) m_config = ConfigManager::instance().GetConfig<ToasterConfig>("config", "ToasterConfig");
  return m_config.get();
}

float ToasterWindow::GetDisplayTime() const {
  const ToasterConfig* config = GetConfig();
  return config ? config->displayTime : 0;
}

float ToasterWindow::GetCooldownTime() const {
  const ToasterConfig* config = GetConfig();
  return config ? config->cooldownTime : 0;
}

bool ToasterWindow::IsToasterEnabled() const {
  const ToasterConfig* config = GetConfig();
  return config && config->IsEnabled();
}

bool ToasterWindow::CanActiveScreenDisplayToaster() const {
  const ViewManager& views = ViewManager::instance();
  const BaseScreen* screen = views.activeScreen();
  // IsToasterEnabled is false without a config, so the last line of this method may use
  // GetConfig() unchecked.
  if (!screen || !views.initialized || IsBehindTransition() || !IsToasterEnabled()) return false;
  // An active dialog that implements IToastStand decides alone, and the list of screens is not
  // consulted. With another dialog, or none, the screen and the home page below decide.
  if (const auto* stand = dynamic_cast<const IToastStand*>(views.activeDialog()))
    return stand->WelcomesToasts();
  const HomeScreen* home = HomeScreen::GetActive();
  const std::string page =
      home && home->homeScreenPanelGroup ? home->homeScreenPanelGroup->GetActivePanelName() : "";
  return !GetConfig()->IsScreenInBlackList(screen->GetType().name) && !GetConfig()->IsScreenInBlackList(page);
}

bool ToasterWindow::CanShowToster() const {
  return m_state == Ready && CanActiveScreenDisplayToaster();
}

// --- showing it

void ToasterWindow::ShowToaster(Options options) {
  if (!IsToasterEnabled()) return;
  if (!CanShowToster()) {
    // Ready must be left before the toast is handed back: a panel that finds the window Ready
    // passes the toast straight in again. None also makes the panel's OnFrame look for a better
    // screen. The other states are kept, as they lead to Ready by themselves.
    if (m_state == Ready) SetState(None);
    return ViewManager::instance().EnqueueToaster(std::move(options));
  }
  Fill(options);
  TweenIn();
  // This comes after TweenIn, whose ResetWindow has just switched taps off.
  SetTappable(true);
}

static void ShowUnlessEmpty(const Ref<Label>& label, const std::string& text) {
  if (!label) return;
  label->SetText(text);
  label->Owner().SetActive(!text.empty());
}

void ToasterWindow::Fill(const Options& options) {
  ShowUnlessEmpty(titleText, Utf8::ToUpper(options.title));
  ShowUnlessEmpty(descriptionText, options.description);
  if (!icon) return;
  icon->SetSprite(options.sprite);
  icon->Owner().SetActive(options.sprite != nullptr);
}

float ToasterWindow::GetShowYTarget() const {
  return Quorvane::SystemInfoHelper::IsIphone10() ? iPhoneXTopOffset : 0;
}

void ToasterWindow::TweenIn() {
  // Cancels a slide that is still under way and puts the window back at 300, so that it comes down
  // the full way to 0, or to iPhoneXTopOffset below a notch.
  ResetWindow();
  SetState(TweeningIn);
  Slide(GetShowYTarget(), tweenInTime).SetEase(Ease::BounceOut).OnComplete([this] { DisplayWait(); });
}

void ToasterWindow::TweenOut() {
  SetState(TweeningOut);
  Slide(WINDOW_HIDE_TWEEN_Y, tweenOutTime).SetEase(Ease::ExpoOut).OnComplete([this] {
    OnTweenOutComplete();
  });
}

void ToasterWindow::OnTweenOutComplete() {
  CleanupTextures();
  SetState(Cooldown);
}

void ToasterWindow::InstantHide() {
  CleanupTextures();
  ResetWindow();
  // Skips the slide out and the cooldown. It has to be the last step, because readyEvent may fill
  // the window with the next toast at once, and the cleanup would then take away the new icon.
  BecomeReady();
}

void ToasterWindow::BecomeReady() {
  // The state is set before the event, whose listener may show a toast right away and needs to
  // find the window Ready.
  SetState(Ready);
  readyEvent();
}

void ToasterWindow::ResetWindow() {
  m_slide.Cancel();
  Place().SetAnchoredPosition({Place().AnchoredPosition().x, WINDOW_HIDE_TWEEN_Y});
  SetTappable(false);
}

Tween& ToasterWindow::Slide(float y, float seconds) {
  // The slide is kept in m_slide so that ResetWindow can cancel it, and callers add their easing
  // and completion to that same tween.
  return m_slide = Tween::Move(Owner(), {Place().AnchoredPosition().x, y}, seconds);
}

void ToasterWindow::SetTappable(bool tappable) {
  if (canvasGroup) canvasGroup->interactable = canvasGroup->catchesTaps = tappable;
}

/// A picture that nobody else shows goes with this reference.
void ToasterWindow::CleanupTextures() {
  if (icon) icon->SetSprite(nullptr);
}
