#pragma once

#include "ui/features/BaseFeatureButton.h"

/// The home screen's play button, until the progression has come to its end.
class CoreCrossFeatureButton : public BaseFeatureButton {
 public:
  void Refresh() override;
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(CoreCrossFeatureButton, (BaseFeatureButton), (), (), ())

 protected:
  bool IsVisible() const override;
};
