/*
 * A condition that reads nothing but its own field: it fails by default and passes when `disabled`
 * is false.
 */
#pragma once

#include "economy/conditions/BasePrerequisite.h"

/// Switches its owner off.
class DisabledPrerequisite : public BasePrerequisite {
 public:
  bool disabled = true;

  bool Check() const override { return !disabled; }

  BOOST_DESCRIBE_CLASS(DisabledPrerequisite, (BasePrerequisite), (disabled), (), ())
};
