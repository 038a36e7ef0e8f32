#pragma once

#include <functional>

#include "engine/core/Ref.h"
#include "stage/FrameWatch.h"

class AdPlatformManager;

/// The side of the monkey that is shown ads, by a service that has its bad days too. It keeps books of the
/// rewards that the service has reported, and of those that the game has paid.
class PatientViewer : public Object {
 public:
  explicit PatientViewer(std::function<int(int sides)> roll) : m_roll(std::move(roll)) {}

  void HarmService();
  void SeeAd();  ///< in a game that is playable
  void Audit();  ///< when the service is well, and nothing is late any more

 private:
  void LookForNewLife();

  std::function<int(int sides)> m_roll;
  Ref<AdPlatformManager> m_game;  // it ends with each life, and what the service still owes with it
  bool m_isRewardDue = false;
  int m_reported = 0, m_paid = 0;
  FrameWatch m_watch{[this] { LookForNewLife(); }};
};
