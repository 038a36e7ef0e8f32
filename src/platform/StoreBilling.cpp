/*
 * Turns the store's JSON record into a receipt; the state must be exactly "Purchased" to count as
 * paid, so an unreadable record is also unpaid.
 */
#include "platform/StoreBilling.h"

#include "engine/core/Json.h"

StoreReceipt StoreReceipt::Read(const std::string& purchaseJson) {
  try {
    const Value record = ReadJsonValue(purchaseJson);
    return {.orderId = record["orderId"].ToText(),
            .productId = record["productId"].ToText(),
            .buyerId = record["buyerId"].ToText(),
            .isPaid = record["purchaseState"].ToText() == "Purchased"};
  } catch (const JsonError&) {
    return {};
  }
}
