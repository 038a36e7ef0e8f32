/*
 * Keeps a current value and a maximum and mirrors both to a slider and a label. SetCurrentValue
 * jumps, while SetTweenValue starts a tween that feeds OnTweenUpdate until OnTweenComplete clears
 * the target. A change of either number ends in Refresh, which draws both parts from the same two
 * fields.
 */
#include "ui/widgets/ProgressBarBehaviour.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/system/Device.h"
#include "engine/text/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/text/Numbers.h"

REGISTER_TYPE(ProgressBarBehaviour)

namespace {

std::string WholeNumber(float value) {
  return std::to_string(RoundToInt(value));
}

// Where the device's decimal separator is a comma, "3.5" becomes "3,5".
std::string DecimalNumber(float value) {
  std::string text = PlainText(value);
  if (const size_t point = text.find('.'); point != text.npos)
    text.replace(point, 1, Device::Profile().decimalSeparator);
  return text;
}

}  // namespace

void ProgressBarBehaviour::OnCreate() {
  if (!slider) return;
  // The bar only displays, so it takes no input; whole steps are off because a run passes through
  // fractions.
  slider->SetInteractable(false);
  slider->SetWhole(false);
  slider->SetRange(0, 1);
}

void ProgressBarBehaviour::OnDestroyed() {
  // The tween's callbacks capture this, so the tween must not outlive the component.
  CancelSliderTween();
}

// --- values

float ProgressBarBehaviour::Clamped(float value) const {
  // The maximum starts at 0, where clamping turns any value into 0. Hence the maximum comes first:
  // a 5 set before a maximum of 10 is stored as 0.
  return clampToMaxValue ? std::max(0.f, std::min(value, m_maxValue)) : value;
}

void ProgressBarBehaviour::SetMaxValue(float value) {
  if (value == m_maxValue) return;
  m_maxValue = value;
  Refresh();
}

void ProgressBarBehaviour::SetCurrentValue(float value) {
  if (value == m_currentValue) return;
  CancelSliderTween();
  m_currentValue = Clamped(value);
  Refresh();
}

void ProgressBarBehaviour::SetTweenValue(float value) {
  // Asking again for the target that a run already has does not restart it.
  if (value == m_tweenValue) return;
  CancelSliderTween();
  m_tweenValue = Clamped(value);
  if (m_tweenValue == m_currentValue) return;

  m_sliderTween = Tween::Value(Owner(), m_currentValue, *m_tweenValue, sliderTweenTime,
                               [this](float reached) { OnTweenUpdate(reached); });
  m_sliderTween.SetEase(sliderTweenType).OnComplete([this] { OnTweenComplete(); });
  // Fired last, when listeners can already read the target.
  onTweenStartEvent(*this);
}

void ProgressBarBehaviour::CancelSliderTween() {
  m_sliderTween.Cancel();
  // With the target cleared, the same value can be asked for again later.
  m_tweenValue.reset();
}

void ProgressBarBehaviour::OnTweenUpdate(float value) {
  m_currentValue = Clamped(value);
  Refresh();
  onTweenUpdateEvent(*this);
}

void ProgressBarBehaviour::OnTweenComplete() {
  // Cleared before the event, so that a listener may start the next run without losing its target
  // here.
  m_tweenValue.reset();
  Refresh();
  onTweenCompleteEvent(*this);
}

// --- what is shown

void ProgressBarBehaviour::Refresh() {
  RefreshSlider();
  RefreshText();
}

void ProgressBarBehaviour::RefreshSlider() {
  if (!slider) return;
  // The range goes first, so that the value meets the new maximum and not the old one.
  slider->SetRange(0, m_maxValue);
  slider->SetValue(Clamped(m_currentValue));
}

void ProgressBarBehaviour::RefreshText() {
  // A formatter replaces FormatDefaultText altogether, including an override in a derived class.
  if (label) label->SetText(textFormatter ? textFormatter(*this) : FormatDefaultText());
}

std::string ProgressBarBehaviour::FormatDefaultText() const {
  // Both numbers share one format; in whole numbers, 2.6 out of 10 reads "3/10".
  const auto format = displayWholeNumbers ? WholeNumber : DecimalNumber;
  return format(m_currentValue) + '/' + format(m_maxValue);
}

std::shared_ptr<Sprite> ProgressBarBehaviour::iconSprite() const {
  return icon ? icon->GetSprite() : nullptr;
}

void ProgressBarBehaviour::SetIconSprite(std::shared_ptr<Sprite> sprite) {
  if (icon) icon->SetSprite(std::move(sprite));
}

std::shared_ptr<Sprite> ProgressBarBehaviour::fillSprite() const {
  return fill ? fill->GetSprite() : nullptr;
}

void ProgressBarBehaviour::SetFillSprite(std::shared_ptr<Sprite> sprite) {
  if (fill) fill->SetSprite(std::move(sprite));
}

// Without a fill this is a default Color, which a caller cannot tell from a real one.
Color ProgressBarBehaviour::fillColor() const {
  return fill ? fill->GetColor() : Color();
}

void ProgressBarBehaviour::SetFillColor(const Color& color) {
  if (fill) fill->SetColor(color);
}
