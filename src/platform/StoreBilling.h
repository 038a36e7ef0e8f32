#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"

struct StoreProduct {
  std::string productId;
  std::string title;
  std::string price;  ///< as the store writes it
  std::string description;
  std::string currencyCode;
};

/// What the store's record of a purchase says.
struct StoreReceipt {
  std::string orderId;
  std::string productId;
  std::string buyerId;  ///< as the game named the buyer
  bool isPaid = false;

  /// Empty for a record that can't be read. It proves nothing unless the store has signed the record.
  static StoreReceipt Read(const std::string& purchaseJson);
};

/// A purchase that has been made and not yet consumed.
struct StorePurchase {
  std::string productId;
  std::string signature;  ///< of the record. Together they are worth money: never log them
  std::string purchaseJson;
};

/// The store that sells for real money. Each request is answered by one of two events, on a later frame; a
/// store on a bad day may also answer twice, or never.
class StoreBilling {
 public:
  using Failure = Event<const std::string&>;

  /// The one in use: LocalStore, unless another took its place.
  static StoreBilling& Current();
  static void Use(std::shared_ptr<StoreBilling> store);  ///< none goes back to the local one

  virtual ~StoreBilling() = default;

  virtual void Start() = 0;
  Event<> billingSupportedEvent;
  Failure billingNotSupportedEvent;

  /// The answer has all purchases of this device, whoever the buyer, and those of the products that exist.
  virtual void QueryInventory(const std::vector<std::string>& productIds) = 0;
  Event<const std::vector<StorePurchase>&, const std::vector<StoreProduct>&> inventorySucceededEvent;
  Failure inventoryFailedEvent;

  /// Asks the player. A buyer can't have a product again before it has been consumed.
  virtual void Buy(const std::string& productId, const std::string& payload, const std::string& buyerId) = 0;
  Event<const StorePurchase&> purchaseSucceededEvent;
  /// With the product, the reason and a response code.
  Event<const std::string&, const std::string&, int> purchaseFailedEvent;
  virtual bool IsAskingPlayer() const = 0;  ///< then the back key is the store's

  virtual void Consume(const std::string& productId, const std::string& orderId) = 0;
  Event<const StorePurchase&> consumptionSucceededEvent;
  Event<const std::string&, const std::string&> consumptionFailedEvent;  ///< with the order and the reason

  virtual bool HasSigned(const StorePurchase& purchase) = 0;
};
