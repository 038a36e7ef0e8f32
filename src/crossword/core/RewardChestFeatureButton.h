#pragma once

#include <memory>

#include "ui/features/BaseFeatureButton.h"

class ProgressBarBehaviour;
class RewardChestConfig;

/// The chest on the home screen, with a bar that shows how full it is.
class RewardChestFeatureButton : public BaseFeatureButton {
 public:
  Ref<ProgressBarBehaviour> progressBar;

  void Refresh() override;
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(RewardChestFeatureButton, (BaseFeatureButton), (progressBar), (), ())

 private:
  bool IsVisible() const override;

  /// Found once: only a win changes it, and the home screen is made anew after that.
  std::shared_ptr<RewardChestConfig> m_rewardChestConfig;
};
