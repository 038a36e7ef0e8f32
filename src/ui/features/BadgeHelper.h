#pragma once

#include <memory>
#include <string>

#include "engine/core/Ref.h"
#include "foundation/config/IPrerequisite.h"

class Badge;
class SceneObject;

struct BadgesConfig {
  Prerequisites prereqs;  ///< unless all hold, badges stay as they are
  int maxCount = 99;      ///< more than this shows as "99+"

  BOOST_DESCRIBE_CLASS(BadgesConfig, (), (prereqs, maxCount), (), ())
};

/// Puts numbers on things. Whoever shows one keeps a slot for it:
///
///   BadgeHelper::TryRefreshBadge(badgeCorner, ownedCount, m_badge);
namespace BadgeHelper {

std::shared_ptr<BadgesConfig> GetConfig();
Prerequisites GetPrerequisites();
bool IsEnabled();
int GetMaxCount();
std::string FormatCount(int count);

/// Shows the count in the middle of `parent`, or takes the badge away when there is nothing to count. False,
/// and nothing changes, while badges are switched off.
bool TryRefreshBadge(const Ref<SceneObject>& parent, int badgeCount, Ref<Badge>& badge);
/// Gives it back to its pool and empties the slot.
void ReleaseBadge(Ref<Badge>& badge);

}  // namespace BadgeHelper
