#pragma once

/// For testers: what can be made to pass or to fail, by rewriting the player's state that it reads. Both
/// tell whether something was rewritten.
class IValidatable {
 public:
  virtual ~IValidatable() = default;
  virtual bool TryValidate() = 0;
  virtual bool TryInvalidate() = 0;
};
