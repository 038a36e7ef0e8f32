#pragma once

#include <string>

#include "ui/home/BaseNavigator.h"

/// Closes the dialogs, and turns the home screen to a page.
class HomePageNavigator : public BaseNavigator {
 public:
  std::string page = "MainHomeScreenPanel";  ///< its class

  bool CanNavigate() const override;

  BOOST_DESCRIBE_CLASS(HomePageNavigator, (BaseNavigator), (page), (), ())

 protected:
  void NavigateInternal() override;
};

/// Closes the dialogs, and does what the main page's play button does.
class PlayNavigator : public HomePageNavigator {
  BOOST_DESCRIBE_CLASS(PlayNavigator, (HomePageNavigator), (), (), ())

  void NavigateInternal() override;
};
