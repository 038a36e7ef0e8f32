/*
 * Adds an info text to the balance cell, joined from the resource's description and its generation
 * text, and rebuilds it on each refresh, so also when the balance changes.
 */
#include "economy/crafting/views/CraftingResourceCell.h"

#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(CraftingResourceCell)

void CraftingResourceCell::Refresh() {
  ResourceCell::Refresh();
  const auto& resources = ResourceManager::instance();
  SetText(infoText,
          Quorvane::StringUtil::AppendWithNewLines(resources.LocalizeResourceDescription(resourceName()),
                                                   resources.LocalizeResourceGeneration(resourceName()), 2));
}
