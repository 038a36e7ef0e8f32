/*
 * Indexes the configured recipes by name and by category, and turns costs into rewards on request.
 * TryCraftRecipe first looks for an obstacle, and only when there is none does it pay, reward,
 * count, save, track and announce, in that order. The amount chosen in the dialog is kept here but
 * not applied by TryCraftRecipe, whose callers pass their own count. The rating and plan filters
 * live in tags of the player's save, so reading the configuration again leaves them alone.
 */
#include "economy/crafting/CraftingManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Entries.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/costs/CostHelper.h"
#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingRecipeConfig.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "modes/events/UserEventManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"

REGISTER_FEATURE(CraftingManager)

/// Null when nothing speaks against it.
static const char* FindObstacle(const CraftingRecipeConfig* recipe, int count) {
  // The null test must come first, as the others use the recipe. The count is tested before the
  // costs because CheckCosts treats anything below 1 as 1 and would let it through.
  if (!recipe) return "recipeConfig is null";
  if (!recipe->CheckLockedPrerequisites()) return "prerequisites are not met";
  if (count < 1) return "count is not greater than zero";
  if (!CostHelper::CheckCosts(recipe->costs, count)) return "cannot afford costs";
  // Rewards must fit in full: if 5 are asked for and only 3 fit, nothing is crafted.
  if (RewardHelper::CountApplicationsThatFit(recipe->rewards, count) < count)
    return "rewards exceed an item limit";
  return nullptr;
}

void CraftingManager::ReadConfig() {
  // Emptied first, so that reading again keeps no recipe of the earlier configuration. Without a
  // configuration both maps stay empty.
  m_recipesByName.clear();
  m_recipesByCategory.clear();
  m_craftAmount.Reset();
  if (m_config)
    for (const Recipe& recipe : m_config->recipes)
      if (recipe) AddRecipe(recipe);
}

void CraftingManager::AddRecipe(const Recipe& recipe) {
  // The first recipe with a name keeps it. A later one with the same name is still filed under its
  // category, as is a recipe without a name, but neither can be found by name.
  if (!recipe->name.empty() && !m_recipesByName.try_emplace(recipe->name, recipe).second)
    Log::Warning("Duplicate crafting recipe name " + recipe->name, this);
  if (recipe->category.empty())
    Log::Warning("Crafting recipe config is missing category " + recipe->name, this);
  else
    m_recipesByCategory[recipe->category].push_back(recipe);
}

bool CraftingManager::TryCraftRecipe(const Recipe& recipe, int count, SceneObject* dooberOrigin) {
  // Nothing has changed up to here, so a refusal leaves the player's save as it was.
  if (const char* obstacle = FindObstacle(recipe.get(), count)) {
    Log::Warning(fmt::format("Cannot craft recipe; {}.", obstacle), this);
    return false;
  }

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "CraftRecipe";
  row.context = ValueMap{{"recipeName", recipe->name}, {"count", count}};
  UserEventManager::instance().AddActivatedEventToContext(*row.context);
  // The row records the costs that DeductCosts returns as paid, not the configured list.
  row.AddCosts(CostHelper::DeductCosts(recipe->costs, count));
  row.AddRewards(RewardHelper::ApplyRewards(recipe->rewards, count, /*displayMessages=*/false, dooberOrigin));

  auto& statistics = StatisticManager::instance();
  // Both counters grow by the count, not by one per call, and they change before the save so that
  // it includes them.
  statistics.ModifyStatistic(StatisticName::PRE_CRAFTED_CATEGORY + recipe->category, count);
  statistics.ModifyStatistic(StatisticName::PRE_CRAFTED_NAME + recipe->name, count);
  SessionManager::instance().SaveUser();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  // Comes last, so that listeners find the new balances and counters in place.
  recipeCraftedEvent(recipe->name);
  return true;
}

auto CraftingManager::GetCraftingRecipeConfig(const std::string& recipeName, bool suppressDebugLog) const
    -> Recipe {
  Recipe recipe = Entries::Find(m_recipesByName, recipeName);
  // An empty name warns even when suppressDebugLog is set; that flag silences only the warning
  // about an unknown name.
  if (recipeName.empty())
    Log::Warning("Invalid recipe name", this);
  else if (!recipe && !suppressDebugLog)
    Log::Warning("Cannot find crafting recipe config for " + recipeName + ".", this);
  return recipe;
}

auto CraftingManager::GetCraftingRecipeConfigs() const -> Recipes {
  return Entries::Values(m_recipesByName);
}

auto CraftingManager::GetCraftingRecipeConfigsByCategory(const std::string& category) const -> Recipes {
  if (category.empty())
    Log::Warning("Cannot get crafting recipe configs by category; category is null or empty.", this);
  // Recipes without a category are never filed, so an empty category finds none.
  return Entries::Find(m_recipesByCategory, category);
}

std::vector<std::shared_ptr<ResourceCost>> CraftingManager::GetAllResourceCostsForResourceName(
    const std::string& resourceName) const {
  std::vector<std::shared_ptr<ResourceCost>> costs;
  // Adds at most one cost per recipe, the first that asks for the resource. Recipes that can't be
  // found by name are not looked at.
  for (const auto& [name, recipe] : m_recipesByName)
    if (auto cost = CostHelper::GetResourceCost(recipe->costs, resourceName))
      costs.push_back(std::move(cost));
  return costs;
}

void CraftingManager::IncrementCraftAmount() {
  // Goes through 1, 5, 20, 50 and CRAFT_MAX, then back to 1. The step comes before the callbacks,
  // so that listeners read the new amount.
  m_craftAmount.Step();
  craftAmountUpdatedCallbacks();
}

std::string CraftingManager::GetCraftingRatingFilter() const {
  return UserManager::instance().GetTag(CRAFTING_RATING_FILTER_TAG, CRAFTING_RATING_VALUE_DEFAULT);
}

void CraftingManager::SetCraftingRatingNameFilter(const std::string& value) {
  UserManager::instance().SetTag(CRAFTING_RATING_FILTER_TAG, value);
}

std::string CraftingManager::GetCraftingPlanFilter() const {
  return UserManager::instance().GetTag(CRAFTING_PLAN_FILTER_TAG, CRAFTING_PLAN_VALUE_DEFAULT);
}

void CraftingManager::SetCraftingPlanNameFilter(const std::string& value) {
  UserManager::instance().SetTag(CRAFTING_PLAN_FILTER_TAG, value);
}
