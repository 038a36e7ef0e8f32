#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/costs/AmountChoice.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

class CraftingConfig;
class CraftingRecipeConfig;
class ResourceCost;

/// Holds the recipes and crafts them. Without a document it is enabled and has none.
class CraftingManager : public FeatureManager<CraftingManager, CraftingConfig> {
 public:
  static constexpr bool IS_CONFIG_OPTIONAL = true;

  using Recipe = std::shared_ptr<CraftingRecipeConfig>;
  using Recipes = std::vector<Recipe>;

  static constexpr char CRAFTING_RATING_FILTER_TAG[] = "CraftingFilterRating";
  static constexpr char CRAFTING_PLAN_FILTER_TAG[] = "CraftingFilterPlan";
  static constexpr char CRAFTING_RATING_NAME_PREFIX[] = "CraftingRatingName_";
  static constexpr char CRAFTING_PLAN_NAME_PREFIX[] = "CraftingPlanName_";
  static constexpr char CRAFTING_RATING_VALUE_DEFAULT[] = "CraftingRatingName_All";
  static constexpr char CRAFTING_PLAN_VALUE_DEFAULT[] = "CraftingPlanName_1";
  static constexpr int CRAFT_MAX = AmountChoice::MAX;

  inline static Event<> craftAmountUpdatedCallbacks;
  inline static Event<const std::string&> recipeCraftedEvent;

  /// `count` times, or with a warning not at all.
  bool TryCraftRecipe(const Recipe& recipe, int count, SceneObject* dooberOrigin = nullptr);

  Recipe GetCraftingRecipeConfig(const std::string& recipeName, bool suppressDebugLog = false) const;
  Recipes GetCraftingRecipeConfigs() const;  ///< one for each name
  Recipes GetCraftingRecipeConfigsByCategory(const std::string& category) const;
  /// What each recipe that needs the resource asks of it.
  std::vector<std::shared_ptr<ResourceCost>> GetAllResourceCostsForResourceName(
      const std::string& resourceName) const;

  /// How many at once the player has chosen in the crafting dialog.
  const AmountChoice& craftAmount() const { return m_craftAmount; }
  void IncrementCraftAmount();

  std::string GetCraftingRatingFilter() const;
  void SetCraftingRatingNameFilter(const std::string& value);
  std::string GetCraftingPlanFilter() const;
  void SetCraftingPlanNameFilter(const std::string& value);

  BOOST_DESCRIBE_CLASS(CraftingManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  void AddRecipe(const Recipe& recipe);

  OrderedMap<std::string, Recipe> m_recipesByName;
  OrderedMap<std::string, Recipes> m_recipesByCategory;
  AmountChoice m_craftAmount{{1, 5, 20, 50, CRAFT_MAX}};
};
