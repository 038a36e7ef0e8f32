/*
 * Declares a component whose value is kept in its ProgressBarBehaviour, not here: the private
 * state is just the drain rate, the pause and whether the bar last held something.
 * IncrementCurrentValue and Reset change the value with a fade, OnFrame lowers it, and listeners
 * of the event can read it back through the accessors.
 */
#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class Animator;
class Group;
class Label;
class ProgressBarBehaviour;

/// A multiplier with a bar that drains in game time, and is only seen while it holds something.
class BonusProgressBar : public Component {
 public:
  // The maximum that Populate sets, so that values are percentages: 25 at 5 per second lasts 5
  // seconds.
  static constexpr float FULL = 100;

  Event<BonusProgressBar&> currentValueUpdatedEvent;  ///< after each frame's draining

  Ref<Group> canvasGroup;
  Ref<Label> multiplierText;
  Ref<ProgressBarBehaviour> progressBar;
  Ref<Animator> progressBarAnimator;
  float tweenInTime = 0.2f, tweenOutTime = 0.3f;  ///< unscaled seconds

  void Populate(float decrementPerSecond);  ///< empty and unseen
  void IncrementCurrentValue(float increment);
  void Reset();
  void Pause() { m_paused = true; }
  void Unpause() { m_paused = false; }
  bool paused() const { return m_paused; }
  void SetMultiplierText(std::string text);

  float currentValue() const;
  // Writes to the bar alone; a fade has to wait for the next change through ChangeValueTo.
  void SetCurrentValue(float value);
  float maxValue() const;
  void SetMaxValue(float value);
  Color fillColor() const;
  void SetFillColor(const Color& color);

  void OnCreate() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(BonusProgressBar, (Component),
                       (canvasGroup, multiplierText, progressBar, progressBarAnimator, tweenInTime,
                        tweenOutTime),
                       (), ())

 private:
  bool HasBar() const;
  void ChangeValueTo(float value);

  float m_decrementPerSecond = 0;
  bool m_paused = false, m_visible = false;
};
