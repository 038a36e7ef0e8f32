#pragma once

#include <string>

#include "engine/core/DateTime.h"

/// A reminder that the phone shows while the game is closed.
struct LocalNotificationModel {
  DateTime fireDate;  ///< in the device's zone
  std::string message;
};
