#pragma once

#include <string>

#include "platform/StoreBilling.h"
#include "stage/Stage.h"

/// What tests of any feature need of the shop and the store.
namespace Shop {

// --- before the start

/// In place of the game's items and bundles: the entries of the two lists, as JSON. The store has a product
/// for the ids "a" and "b", at $4.99.
void Provide(Stage& stage, const std::string& items, const std::string& bundles = "");
/// The offer "Test" of the game's hint pack, which that screen shows unasked so many times.
void ProvideOffer(Stage& stage, const std::string& origin, int prompts);
/// A purchase that was paid for and never consumed. Without a buyer it is anybody's.
StorePurchase LeaveInStore(const std::string& androidProductId, const std::string& buyerId = "");

// --- in play

int CountOffersSeen();  ///< of "Test"
/// Answer the store's sheet, and wait until it has gone.
void Pay(Stage& stage);
void Decline(Stage& stage);

}  // namespace Shop
