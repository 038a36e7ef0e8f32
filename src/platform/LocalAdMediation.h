#pragma once

#include "platform/AdMediation.h"

/// Has no ads to show; it only knows whether it would be allowed to.
class LocalAdMediation : public AdMediation {
 public:
  static LocalAdMediation& instance();

  void Pause() override { isPaused = true; }
  void Resume() override { isPaused = false; }

  bool isPaused = false;
};
