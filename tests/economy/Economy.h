#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "economy/costs/ICost.h"
#include "economy/resources/ResourceManager.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Json.h"
#include "foundation/config/IPrerequisite.h"
#include "stage/Stage.h"

/// What tests of any feature need of the economy.

/// Without a start-up: an empty save, and only these resources (the JSON list of their configurations).
void LoadResources(Stage& stage, const std::string& resources);
/// Without a start-up: makes this the resource of a running event that has this theme.
void ThemeResource(Stage& stage, const std::string& resourceName, const std::string& theme);

/// Runs the steps of a manager that no start-up list names.
template <class Manager>
Manager& StartByHand(Stage& stage) {
  Manager& manager = Manager::instance();
  manager.StartRoutine(manager.PreInitialize());
  manager.StartRoutine(manager.Initialize());
  stage.Wait(0.1f);
  return manager;
}

int AmountOf(const std::string& resourceName);
void SetAmount(const std::string& resourceName, int amount);  ///< as play would change it

int64_t ServerTime();
/// Moves the clocks on by exactly so much, without playing a frame.
void SkipSeconds(int64_t seconds);

/// From JSON with the class's name in front: `ReadReward(R"(ItemReward "name": "Hint")")`.
std::shared_ptr<IPrerequisite> ReadCondition(const std::string& text);
std::shared_ptr<IReward> ReadReward(const std::string& text);
std::shared_ptr<ICost> ReadCost(const std::string& text);
