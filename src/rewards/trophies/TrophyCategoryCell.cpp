/*
 * Draws the tab of a category and counts for the badge on it. The category's name serves as the
 * id, by which text, visibility and count are looked up. Selection is set from outside, since a
 * tap only hands the config to the callback. The badge asks for a recount when any category
 * refreshes, not just its own.
 */
#include "rewards/trophies/TrophyCategoryCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "rewards/trophies/TrophyManager.h"

REGISTER_TYPE(TrophyCategoryCell)
REGISTER_TYPE(TrophyCategoryCellLayout)
REGISTER_TYPE(TrophyCategoryFeatureBadge)

std::string TrophyCategoryCellData::GetId() const {
  return trophyCategoryConfig ? trophyCategoryConfig->category : "";
}

void TrophyCategoryCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (categoryText)
    categoryText->SetText(LocalizationManager::instance().GetPrefixedText("TrophyCategoryName_", GetId()));
}

void TrophyCategoryCell::Refresh() {
  // A category whose prerequisites aren't met has its tab hidden, not removed, so a later refresh
  // can bring it back.
  SetActive(TrophyManager::instance().IsCategoryEnabled(GetId()));
}

void TrophyCategoryCell::SetAsSelected(bool value) {
  SetActive(selectedImage, value, /*suppressDebugLog=*/true);
  SetActive(unselectedImage, !value, /*suppressDebugLog=*/true);
  if (categoryText) categoryText->SetColor(value ? selectedTextColor : unselectedTextColor);
}

void TrophyCategoryCell::OnClick() {
  if (data && data->onClick) data->onClick(data->trophyCategoryConfig);
}

void TrophyCategoryFeatureBadge::OnCreate() {
  TrophyManager::onTrophyCategoryRefresh.Add(*this,
                                             [this](const std::string&) { ForceRefreshOnNextUpdate(); });
  // The first count can't wait for an event, which may not come until something changes.
  ForceRefreshOnNextUpdate();
}

Routine TrophyCategoryFeatureBadge::RefreshBadgeCount() {
  const auto& trophies = TrophyManager::instance();
  const auto* tab = Owner().GetComponentInAncestors<TrophyCategoryCell>();
  if (!tab)
    Log::Warning("Cannot refresh badge count; trophyCategoryCell is not set.", this);
  else if (trophies.IsCategoryEnabled(tab->GetId()))
    m_refreshBadgeCount = trophies.GetReadyToClaimTrophiesCount(tab->GetId());
  co_await NextFrame();
}
