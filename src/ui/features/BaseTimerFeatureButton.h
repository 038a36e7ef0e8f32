#pragma once

#include <cstdint>

#include "ui/features/BaseFeatureButton.h"

/// A feature button with a countdown.
class BaseTimerFeatureButton : public BaseFeatureButton {
 public:
  Ref<SceneObject> timerPanel;
  Ref<Label> timerText;

  void Refresh() override;

  BOOST_DESCRIBE_CLASS(BaseTimerFeatureButton, (BaseFeatureButton), (timerPanel, timerText), (), ())

 protected:
  virtual int64_t GetTimer() const { return 0; }  ///< seconds left; below 1 no countdown shows
};
