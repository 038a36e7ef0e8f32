#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class Image;
class Label;
class Slider;
class Sprite;

/// A value out of a maximum, as a bar and as a text like "3/10". Set the maximum first, then jump to a value
/// or let the bar run to it. Each of its parts may be missing.
class ProgressBarBehaviour : public Component {
 public:
  /// Of a run; one that is cut short never completes.
  Event<ProgressBarBehaviour&> onTweenStartEvent, onTweenUpdateEvent, onTweenCompleteEvent;

  Ref<Image> icon, fill;
  Ref<Slider> slider;
  Ref<Label> label;
  Ease sliderTweenType = Ease::QuadOut;
  float sliderTweenTime = 0.75f;  ///< real seconds of a run, whatever its distance
  bool clampToMaxValue = true;
  bool displayWholeNumbers = true;
  std::function<std::string(const ProgressBarBehaviour&)> textFormatter;  ///< in place of the default text

  void OnCreate() override;
  void OnDestroyed() override;

  float maxValue() const { return m_maxValue; }
  void SetMaxValue(float value);
  float currentValue() const { return m_currentValue; }
  void SetCurrentValue(float value);                                ///< jumps, and ends a run
  std::optional<float> tweenValue() const { return m_tweenValue; }  ///< where it is running to
  void SetTweenValue(float value);
  void CancelSliderTween();  ///< the bar stays where it is

  std::shared_ptr<Sprite> iconSprite() const;
  void SetIconSprite(std::shared_ptr<Sprite> sprite);
  std::shared_ptr<Sprite> fillSprite() const;
  void SetFillSprite(std::shared_ptr<Sprite> sprite);
  Color fillColor() const;
  void SetFillColor(const Color& color);

  void Refresh();
  virtual std::string FormatDefaultText() const;

  BOOST_DESCRIBE_CLASS(ProgressBarBehaviour, (Component),
                       (icon, fill, slider, label, sliderTweenType, sliderTweenTime, clampToMaxValue,
                        displayWholeNumbers),
                       (), ())

 private:
  float Clamped(float value) const;
  void RefreshSlider();
  void RefreshText();
  void OnTweenUpdate(float value);
  void OnTweenComplete();

  float m_maxValue = 0, m_currentValue = 0;
  std::optional<float> m_tweenValue;
  Tween m_sliderTween;
};
