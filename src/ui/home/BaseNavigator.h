#pragma once

#include "engine/core/Type.h"

/// Takes the player to where something can be done; a trophy's configuration may have one.
class INavigator {
 public:
  virtual ~INavigator() = default;
  virtual bool CanNavigate() const = 0;
  virtual void Navigate() = 0;

  BOOST_DESCRIBE_CLASS(INavigator, (), (), (), ())
};

/// Leads nowhere by itself.
class BaseNavigator : public INavigator {
 public:
  bool CanNavigate() const override { return true; }
  void Navigate() final;

  BOOST_DESCRIBE_CLASS(BaseNavigator, (INavigator), (), (), ())

 protected:
  virtual void NavigateInternal() {}
};
