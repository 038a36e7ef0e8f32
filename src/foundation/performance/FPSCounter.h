#pragma once

#include "engine/scene/Component.h"

class Canvas;

namespace Quorvane {

/// Shows how long frames take, in the top left corner of the screen.
class FPSCounter : public Component {
 public:
  static constexpr double UPDATE_INTERVAL = 0.25;  ///< real seconds
  /// The local flag that brings it back at the next start.
  static constexpr const char* SETTING = "FPSCounter";

  void OnStart() override;
  void OnFrame() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(FPSCounter, (Component), (), (), ())

 private:
  void Show(double secondsPerFrame);

  Ref<Canvas> m_readout;
  double m_lastUpdate = 0;  ///< the real time of the last frame
  double m_deltaTime = 0;   ///< since the readout last changed, as is the count
  int m_frameCount = 0;
};

}  // namespace Quorvane
