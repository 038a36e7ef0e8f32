/*
 * Runs the two cards of the local ad service. An ad adds up the seconds it has been watched,
 * reports onWatched at the end and then closes; an offer passes a tap on to onChosen. While
 * onClosed is empty, an ad neither counts nor heeds the back key.
 */
#include "platform/StandInAd.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Input.h"
#include "engine/widgets/ProgressBar.h"

REGISTER_TYPE(StandInAd)
REGISTER_TYPE(StandInOffer)

void StandInAd::OnCreate() {
  auto& canvas = *Ref(GetComponent<Canvas>());
  canvas.landscape = Device::Profile().IsWeb();  // as the game's own, so that their units are the same
  canvas.OnFrame();
  ShowTimeLeft();
}

void StandInAd::OnFrame() {
  if (!onClosed) return;
  if (Input::WasReleased(Key::Escape)) return Close();
  if (seconds > 0) CountDown();
}

void StandInAd::CountDown() {
  m_secondsWatched = std::min(m_secondsWatched + Clock::UnscaledDelta(), seconds);
  ShowTimeLeft();
  if (m_secondsWatched < seconds) return;
  if (onWatched) onWatched();
  Close();
}

void StandInAd::ShowTimeLeft() {
  // Rounded up: of 5 seconds with 3.2 watched it shows 2, and 0 appears only at the end.
  if (countdownText) countdownText->SetText(std::to_string(int(std::ceil(seconds - m_secondsWatched))));
  if (progressBar) progressBar->Set(m_secondsWatched, seconds);
}

void StandInAd::Close() {
  // Emptied before the call, so a second Close, such as the one from OnDestroyed, finds nothing to
  // call.
  if (const auto closed = std::exchange(onClosed, nullptr)) closed();
}

void StandInOffer::OnCreate() {
  creditsText->SetText("+" + std::to_string(credits));
}

void StandInOffer::SetDone(bool isDone) {
  button->Owner().SetActive(!isDone);
  doneMark->SetActive(isDone);
}

void StandInOffer::OnButtonClick() {
  if (onChosen) onChosen(*this);
}
