#pragma once

#include "economy/conditions/BasePrerequisite.h"
#include "economy/conditions/IValidatable.h"

/// A condition that testers can force. Nothing is written while it already gives the answer that they want,
/// or lacks a field.
class BaseValidatablePrerequisite : public BasePrerequisite, public IValidatable {
 public:
  bool Check() const final { return IsComplete() && Holds(); }
  bool TryValidate() final { return IsComplete() && !Holds() && Force(true); }
  bool TryInvalidate() final { return IsComplete() && Holds() && Force(false); }

  BOOST_DESCRIBE_CLASS(BaseValidatablePrerequisite, (BasePrerequisite), (), (), ())

 protected:
  virtual bool IsComplete() const { return true; }  ///< warns of the first field that is missing
  virtual bool Holds() const = 0;
  virtual bool Force(bool passes) = 0;  ///< false when there is nothing that could be written
};
