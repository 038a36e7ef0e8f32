/*
 * Drives a bar that IncrementCurrentValue fills and OnFrame drains. Both go through ChangeValueTo,
 * as does Reset, so the fade in or out follows from the value crossing zero. Populate comes first,
 * since it sets the drain rate, the maximum and the hidden state on which later changes build.
 */
#include "plate/flights/BonusProgressBar.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/text/StringUtil.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(BonusProgressBar)

static std::string FormatAsPercent(const ProgressBarBehaviour& bar) {
  // Rounded down, so 49.9 of 100 reads as 49; a maximum of 0 gives 0 in place of a division by
  // zero.
  const float percent = bar.maxValue() > 0 ? bar.currentValue() * 100 / bar.maxValue() : 0;
  return Quorvane::StringUtil::FormatPercent(std::floor(percent));
}

void BonusProgressBar::OnCreate() {
  if (progressBarAnimator && Quorvane::QualitySettingsHelper::IsLowEndDevice())
    progressBarAnimator->SetEnabled(false);
}

void BonusProgressBar::Populate(float decrementPerSecond) {
  m_decrementPerSecond = decrementPerSecond;
  if (progressBar) {
    progressBar->textFormatter = FormatAsPercent;
    progressBar->SetMaxValue(FULL);
    progressBar->SetCurrentValue(0);
  }
  m_visible = false;
  if (!canvasGroup) return;
  // A fade still running would write over the alpha set below.
  Tween::CancelAll(canvasGroup->Owner());
  canvasGroup->alpha = 0;
}

// --- filling and draining

void BonusProgressBar::IncrementCurrentValue(float increment) {
  if (progressBarAnimator) progressBarAnimator->SetTrigger("Click");
  ChangeValueTo(currentValue() + increment);
}

void BonusProgressBar::Reset() {
  ChangeValueTo(0);
}

void BonusProgressBar::OnFrame() {
  // The frame that empties the bar still raises the event; after it this returns early, so
  // listeners hear of the emptying once.
  if (m_paused || currentValue() <= 0) return;
  ChangeValueTo(currentValue() - Clock::Delta() * m_decrementPerSecond);
  currentValueUpdatedEvent(*this);
}

void BonusProgressBar::ChangeValueTo(float value) {
  SetCurrentValue(value);
  const bool visible = currentValue() > 0;
  // Stores the new state and goes on only if it differs from the old one, so draining from 80 to
  // 79 starts no fade.
  if (std::exchange(m_visible, visible) == visible || !canvasGroup) return;

  // The opposite fade may still be running and would fight over the same alpha.
  Tween::CancelAll(canvasGroup->Owner());
  canvasGroup->alpha = visible ? 0 : 1;
  Tween::Alpha(*canvasGroup, visible ? 1 : 0, visible ? tweenInTime : tweenOutTime);
}

// --- its parts

void BonusProgressBar::SetMultiplierText(std::string text) {
  if (multiplierText) multiplierText->SetText(std::move(text));
}

bool BonusProgressBar::HasBar() const {
  if (!progressBar) Log::Warning("Progress bar is not set.", this);
  return bool(progressBar);
}

// Does without HasBar, since OnFrame asks in every unpaused frame and a missing bar would log a
// warning each time.
float BonusProgressBar::currentValue() const {
  return progressBar ? progressBar->currentValue() : 0;
}

void BonusProgressBar::SetCurrentValue(float value) {
  if (HasBar()) progressBar->SetCurrentValue(value);
}

float BonusProgressBar::maxValue() const {
  return progressBar ? progressBar->maxValue() : 0;
}

void BonusProgressBar::SetMaxValue(float value) {
  if (HasBar()) progressBar->SetMaxValue(value);
}

Color BonusProgressBar::fillColor() const {
  return progressBar && progressBar->fill ? progressBar->fill->GetColor() : Color{0, 0, 0, 0};
}

void BonusProgressBar::SetFillColor(const Color& color) {
  if (!progressBar || !progressBar->fill) return Log::Warning("Progress bar and/or fill is not set.", this);
  progressBar->SetFillColor(color);
}
