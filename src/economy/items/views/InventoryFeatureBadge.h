#pragma once

#include "ui/features/BaseFeatureBadge.h"

class BaseDialog;

/// Counts the items that the player has not seen in the inventory yet.
class InventoryFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(InventoryFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
  void OnDialogClosed(BaseDialog& dialog);
};
