#pragma once

#include "engine/scene/Component.h"
#include "ui/widgets/Pulse.h"

/// Lets its object pop on request: to a scale and back.
class ScaleTween : public Component {
 public:
  Ease easeType = Ease::QuadOut;
  float tweenScale = 1;
  float tweenTime = 1;  ///< real seconds, there and back

  void OnCreate() override { m_pulse = Pulse(Owner()); }

  void StartTween() { m_pulse.Start(tweenScale, tweenTime, easeType); }
  void CancelTween() { m_pulse.Cancel(); }

  BOOST_DESCRIBE_CLASS(ScaleTween, (Component), (easeType, tweenScale, tweenTime, StartTween, CancelTween),
                       (), ())

 private:
  Pulse m_pulse;
};
