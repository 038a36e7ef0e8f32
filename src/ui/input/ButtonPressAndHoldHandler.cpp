/*
 * Turns the time a button is held into clicks, carrying over what is left between frames and
 * shortening the interval after each round.
 */
#include "ui/input/ButtonPressAndHoldHandler.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(ButtonPressAndHoldHandler)

void ButtonPressAndHoldHandler::OnCreate() {
  m_button = GetComponent<Button>();
}

void ButtonPressAndHoldHandler::OnFrame() {
  if (!m_pressed || !m_button || !m_button->IsInteractable()) return;
  m_pressedFillTank += Clock::Delta();
  const int clicks = std::min(int(m_pressedFillTank / m_pressInterval), MAX_PURCHASES_PER_UPDATE);
  if (clicks == 0) return;

  // Paid at the old interval, before it shrinks by a fifth: 0.4, 0.32, 0.256 and so on.
  m_pressedFillTank -= float(clicks) * m_pressInterval;
  m_pressInterval = std::max(m_pressInterval * (1 - INTERVAL_DECREASE_PER_UPDATE_PERCENT), MIN_INTERVAL);
  // Checked before every click, since a click's own handlers may remove the button.
  for (int click = 0; click < clicks && m_button; ++click) m_button->Click();
}

void ButtonPressAndHoldHandler::OnRelease(const PointerEvent& event) {
  m_pressed = false;
  m_pressedFillTank = 0;
  m_pressInterval = START_INTERVAL;
}
