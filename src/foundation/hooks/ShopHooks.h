/*
 * Lets callers open shop dialogs, look up offers and bundles, and restore purchases through
 * replaceable functions, without including the shop itself. An offer found for an origin can be
 * checked against its prerequisites, then displayed or tied to a button. Until functions are
 * assigned, lookups find nothing and actions do nothing.
 */
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "economy/conditions/IPrerequisite.h"

// Declarations are enough here, since the signatures hold these classes only by reference, pointer
// or shared_ptr. Code that reads their members must include their headers.
class BaseFeatureButton;
class IAPBundleConfig;
class IAPPurchase;
class ResourceCost;
class ShopInterstitialConfig;

namespace FeatureHooks {

inline std::function<void()> processPendingProvisions = [] {};

/// The shop as a dialog, with its dialog categories.
inline std::function<void(const std::string& origin)> displayShopDialog = [](auto&&...) {};
inline std::function<void(const ResourceCost& cost, const std::string& origin, const std::string& content)>
    displayNotEnoughResources = [](auto&&...) {};

using InterstitialOffer = std::shared_ptr<ShopInterstitialConfig>;
// Null when no function is assigned, so test the offer before reading it.
inline std::function<InterstitialOffer(const std::string& origin)> getActiveShopInterstitialConfigForOrigin =
    [](auto&&...) { return nullptr; };
/// Whether the offer's `promptPrereqs` pass.
inline std::function<bool(const InterstitialOffer& offer)> checkInterstitialPromptPrereqs = [](auto&&...) {
  // Passes by default, even for a null offer; a true answer does not show that there is an offer.
  return true;
};
inline std::function<void(const InterstitialOffer& offer, const std::string& origin)>
    displayInterstitialDialog = [](auto&&...) {};
/// A tap on the button then displays the offer, with this origin.
inline std::function<void(BaseFeatureButton& button, const InterstitialOffer& offer,
                          const std::string& origin)>
    populateShopInterstitialFeatureButton = [](auto&&...) {};

inline std::function<bool()> allowNonConsumablePurchaseRestoration = [] { return false; };
// The default calls neither callback, so a caller that waits for one of them would wait forever.
inline std::function<void(const std::string& origin, std::function<void(const IAPPurchase*)> onRestored,
                          std::function<void(const std::string& error)> onFailed)>
    restoreNonConsumablePurchases = [](auto&&...) {};
inline std::function<std::shared_ptr<IAPBundleConfig>(const std::string& productId)>
    getBundleConfigByProductId = [](auto&&...) { return nullptr; };

/// None for a bundle or an item that does not exist.
inline std::function<std::optional<bool>(const std::string& bundleName)> isBundleActive = [](auto&&...) {
  // Test the value, not just the optional: `if (isBundleActive(name))` is also true for a bundle
  // that exists but is inactive, as the optional then holds false.
  return std::nullopt;
};
inline std::function<std::optional<bool>(const std::string& itemName)> isShopItemActive = [](auto&&...) {
  return std::nullopt;
};
inline std::function<Prerequisites(const std::string& itemName)> getShopItemPrerequisites = [](auto&&...) {
  return Prerequisites();
};
inline std::function<std::shared_ptr<IAPBundleConfig>(const std::string& bundleName)> getBundleConfig =
    [](auto&&...) { return nullptr; };
/// 0 and false for a bundle that does not exist.
inline std::function<int(const std::string& bundleName)> getBundlePurchaseCounter = [](auto&&...) {
  return 0;
};
inline std::function<bool(const std::string& bundleName, int value)> setBundlePurchaseCounter =
    [](auto&&...) { return false; };

}  // namespace FeatureHooks
