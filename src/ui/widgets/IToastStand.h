#pragma once

/// A dialog that says for itself when toasts may show over it, whatever screen is below.
class IToastStand {
 public:
  virtual ~IToastStand() = default;

  virtual bool WelcomesToasts() const = 0;
};
