#pragma once

#include <string>

#include "ui/features/BaseFeatureBadge.h"

/// Counts the items that can be claimed.
class InboxFeatureBadge : public BaseFeatureBadge {
 public:
  std::string inboxTag;  ///< only those that have it, if there is one

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(InboxFeatureBadge, (BaseFeatureBadge), (inboxTag), (), ())

 private:
  Routine RefreshBadgeCount() override;
};
