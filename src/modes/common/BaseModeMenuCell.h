#pragma once

#include <cstdint>

#include "content/texts/LocalizationManager.h"
#include "ui/home/BaseFeatureMenuCell.h"

/// The card of a mode that goes by the calendar.
class BaseModeMenuCell : public BaseFeatureMenuCell {
 public:
  Ref<SceneObject> timerPanel;
  Ref<Label> timerText;

  BOOST_DESCRIBE_CLASS(BaseModeMenuCell, (BaseFeatureMenuCell), (timerPanel, timerText), (), ())

 protected:
  void ShowTitle(const LocalizationManager::Replacements& replacements = {});  ///< its class's
  void ShowTimeLeft(int64_t seconds);  ///< hides the timer when there is none
};
