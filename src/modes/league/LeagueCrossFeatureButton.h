#pragma once

#include "ui/features/BaseFeatureButton.h"

/// The home screen's play button once the progression has come to its end.
class LeagueCrossFeatureButton : public BaseFeatureButton {
 public:
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(LeagueCrossFeatureButton, (BaseFeatureButton), (), (), ())

 protected:
  bool IsVisible() const override;
};
