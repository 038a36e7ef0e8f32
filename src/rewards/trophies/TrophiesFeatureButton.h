#pragma once

#include <string>
#include <vector>

#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/BaseFeatureButton.h"

class BaseDialog;

class TrophiesFeatureButton : public BaseFeatureButton {
 public:
  std::vector<std::string> trophyCategories;  ///< the tabs of the dialog that it opens

  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(TrophiesFeatureButton, (BaseFeatureButton), (trophyCategories), (), ())

 private:
  bool IsVisible() const override;
};

/// Counts the trophies that are ready behind the button below which it lies.
class TrophiesFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(TrophiesFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
  int CountReadyTrophies() const;
  void OnDialogClosed(BaseDialog& dialog);
};
