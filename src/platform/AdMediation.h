#pragma once

#include <memory>

/// The service that fetches and shows ads. It has to know when the game is in the background.
class AdMediation {
 public:
  /// The one in use: LocalAdMediation, unless another took its place.
  static AdMediation& Current();
  static void Use(std::shared_ptr<AdMediation> mediation);  ///< none goes back to the local one

  virtual ~AdMediation() = default;

  virtual void Pause() = 0;
  virtual void Resume() = 0;
};
