#pragma once

#include "ui/home/HomeNavigators.h"

/// Opens today's card, above the dialog that leads there. Until there are cards, it leads to where they will
/// come.
class DailyScratchNavigator : public HomePageNavigator {
  BOOST_DESCRIBE_CLASS(DailyScratchNavigator, (HomePageNavigator), (), (), ())

  void NavigateInternal() override;
};
