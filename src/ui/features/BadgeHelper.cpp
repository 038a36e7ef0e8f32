/*
 * Lends pooled number badges to whoever holds a slot for one. A refresh first asks the config's
 * prerequisites, then releases, updates or attaches a badge depending on the count, and the badge
 * comes back here to have its number formatted. The caller's slot is the only record of a badge on
 * show.
 */
#include "ui/features/BadgeHelper.h"

#include "content/pools/AssetPoolManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/startup/GameManager.h"
#include "ui/features/Badge.h"

REGISTER_TYPE(BadgesConfig)

namespace BadgeHelper {

static Badge* AddBadge(const Ref<SceneObject>& parent, int badgeCount) {
  if (!parent) return ComponentUtil::Refuse("Cannot add badge; parent is null.", /*suppressDebugLog=*/false);
  SceneObject* object = AssetPoolManager::instance().LoadAsset("Badge");
  if (!object) return nullptr;

  SceneObjectUtil::AttachChild(parent, object);
  object->SetSiblingIndex(parent->ChildCount());
  auto* badge = ComponentUtil::GetComponent<Badge>(object);
  if (badge) badge->SetCount(badgeCount);
  return badge;
}

std::shared_ptr<BadgesConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<BadgesConfig>("config", "BadgesConfig");
}

Prerequisites GetPrerequisites() {
  const auto config = GetConfig();
  return config ? config->prereqs : Prerequisites();
}

bool IsEnabled() {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites());
}

int GetMaxCount() {
  const auto config = GetConfig();
  return config ? config->maxCount : 0;
}

std::string FormatCount(int count) {
  const int maxCount = GetMaxCount();
  // With a maximum of 99, a count of 99 gives "99" and 100 gives "99+".
  return count > 0 && count > maxCount ? std::to_string(maxCount) + "+" : std::to_string(count);
}

// A filled slot keeps its badge where it was first attached, whatever the parent is now. If adding
// one fails the slot stays null, so the next refresh tries again.
bool TryRefreshBadge(const Ref<SceneObject>& parent, int badgeCount, Ref<Badge>& badge) {
  if (!IsEnabled()) return false;
  if (badgeCount <= 0)
    ReleaseBadge(badge);
  else if (badge)
    badge->SetCount(badgeCount);
  else
    badge = AddBadge(parent, badgeCount);
  return true;
}

void ReleaseBadge(Ref<Badge>& badge) {
  // While the game quits, or once the pool manager is gone, the slot is merely emptied.
  if (badge && !GameManager::quitting && AssetPoolManager::exists())
    AssetPoolManager::instance().ReleaseAsset(badge->Owner());
  badge = nullptr;
}

}  // namespace BadgeHelper
