#pragma once

#include <climits>
#include <map>
#include <string>

#include "foundation/managers/BaseManager.h"

/// Sets the frame rate that a phone aims at, and measures the one it reaches for the remote log and
/// analytics.
class PerformanceManager : public BaseManager<PerformanceManager> {
 public:
  static constexpr int MAX_FRAMECOUNT = INT_MAX;  ///< counting stops there

  Routine PreInitialize();
  /// Reports the frame rates to analytics 10, 30 and 60 seconds from now.
  void InitializeTracking();
  void OnFrame() override;

  /// Sets the target by the quality tier and the low power mode.
  void UpdateFPS();

  float averageFPS() const;
  float minFPS() const { return m_minFPS; }  ///< of the worst whole second since start-up; 0 before the first
  bool ValidFrameCount() const { return m_frameCount < MAX_FRAMECOUNT; }

  /// In development mode, logs how long it took from one to the other.
  void StartSample(const std::string& sampleName);
  void EndSample(const std::string& sampleName);

  BOOST_DESCRIBE_CLASS(PerformanceManager, (BaseManager), (PreInitialize), (), ())

 private:
  Routine CheckEverySecond();
  void UpdateSecond();
  Routine TrackAfter(int seconds);

  double m_timeChunk = 0;      ///< real seconds that the counted frames took
  int m_frameCount = 0;        ///< but for those of starts and restarts
  int m_secondFrameCount = 0;  ///< since the last check
  float m_minFPS = 0;
  bool m_initialSecondCheck = false;        ///< the start-up's frames have been discarded
  std::map<std::string, double> m_samples;  ///< the real time at which each open one began
};
