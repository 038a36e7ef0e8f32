/*
 * Keeps the local store's books in a JSON file and signs each sale with an HMAC. Nothing is
 * cached: a query reads the whole file anew, and a change also writes it back whole, so two
 * changes must not overlap. Sell puts a purchase among the owned and Consume moves it to the
 * consumed; both hand it out only after the write has succeeded.
 */
#include "platform/StoreTill.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"

namespace {

// HMAC-SHA256 in lower-case hex: 32 bytes become 64 digits, and a byte of 10 is written 0a. The
// key is used as the text it is, not decoded from hex.
std::string Sign(const std::string& key, const std::string& record) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  HMAC(EVP_sha256(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(record.data()),
       record.size(), digest, &size);
  return fmt::format("{:02x}", fmt::join(digest, digest + size, ""));
}

std::vector<StorePurchase> ReadPurchases(const Value& list) {
  // Read catches this, so one missing list makes the whole file count as damaged.
  if (!list.List()) throw JsonError("expected a list");
  std::vector<StorePurchase> purchases;
  for (const Value& entry : *list.List())
    purchases.push_back({entry["productId"].ToText(), entry["signature"].ToText(), entry["record"].ToText()});
  return purchases;
}

ValueList WritePurchases(const std::vector<StorePurchase>& purchases) {
  ValueList list;
  for (const StorePurchase& purchase : purchases)
    list.push_back(ValueMap{{"productId", purchase.productId},
                            {"signature", purchase.signature},
                            {"record", purchase.purchaseJson}});
  return list;
}

}  // namespace

std::optional<StorePurchase> StoreTill::Sell(const std::string& productId, const std::string& payload,
                                             const std::string& buyerId) {
  Books books = Read();
  // Made once and saved along with the first purchase. Another key later would make HasSigned
  // refuse all older records.
  if (books.key.empty()) books.key = Random::SecureHex(32);

  const std::string record = WriteJson(Value(ValueMap{{"orderId", "TEST." + Random::SecureHex(8)},
                                                      {"packageName", Device::Profile().applicationId},
                                                      {"productId", productId},
                                                      {"buyerId", buyerId},
                                                      {"developerPayload", payload},
                                                      {"purchaseTime", Clock::UnixTime()},
                                                      {"purchaseState", "Purchased"}}));
  // The signature covers this exact text, so the text itself is stored; writing the record anew
  // could change a byte and break it.
  const StorePurchase purchase{productId, Sign(books.key, record), record};
  books.owned.push_back(purchase);
  return Write(books) ? std::optional(purchase) : std::nullopt;
}

std::optional<StorePurchase> StoreTill::Consume(const std::string& productId, const std::string& orderId) {
  Books books = Read();
  // The order is compared too, as one product may be owned under several orders.
  const auto isMeant = [&](const StorePurchase& owned) {
    return owned.productId == productId && StoreReceipt::Read(owned.purchaseJson).orderId == orderId;
  };
  const auto found = std::ranges::find_if(books.owned, isMeant);
  if (found == books.owned.end()) return std::nullopt;

  // Copied first, since erasing invalidates the iterator.
  const StorePurchase purchase = *found;
  std::erase_if(books.owned, isMeant);
  books.consumed.push_back(purchase);
  return Write(books) ? std::optional(purchase) : std::nullopt;
}

std::vector<StorePurchase> StoreTill::GetOwned() const {
  return Read().owned;
}

std::vector<StorePurchase> StoreTill::GetSold() const {
  Books books = Read();
  // The consumed come first, so the result need not be in the order of sale.
  books.consumed.insert(books.consumed.end(), books.owned.begin(), books.owned.end());
  return books.consumed;
}

bool StoreTill::Owns(const std::string& buyerId, const std::string& productId) const {
  return std::ranges::any_of(GetOwned(), [&](const StorePurchase& owned) {
    // Buyer and product come from the signed record; the productId stored beside it isn't covered
    // by the signature.
    const StoreReceipt receipt = StoreReceipt::Read(owned.purchaseJson);
    return receipt.buyerId == buyerId && receipt.productId == productId && HasSigned(owned);
  });
}

bool StoreTill::HasSigned(const StorePurchase& purchase) const {
  const std::string key = Read().key;
  if (key.empty()) return false;
  const std::string expected = Sign(key, purchase.purchaseJson);
  // The sizes are compared first because CRYPTO_memcmp reads that many bytes from both. Its
  // duration doesn't depend on where they differ.
  return purchase.signature.size() == expected.size() &&
         CRYPTO_memcmp(purchase.signature.data(), expected.data(), expected.size()) == 0;
}

auto StoreTill::Read() const -> Books {
  const auto text = Files::Read(m_file);
  if (!text) return {};
  try {
    const Value books = ReadJsonValue(*text);
    return {books["key"].ToText(), ReadPurchases(books["owned"]), ReadPurchases(books["consumed"])};
  } catch (const JsonError& error) {
    // The next sale then begins new books with a new key, under which the old signatures no longer
    // hold.
    Files::SetAside(m_file, std::string("The test store's file is damaged: ") + error.what());
    return {};
  }
}

bool StoreTill::Write(const Books& books) const {
  const Value document = ValueMap{{"key", books.key},
                                  {"owned", WritePurchases(books.owned)},
                                  {"consumed", WritePurchases(books.consumed)}};
  // For the owner alone, as the file holds the signing key.
  return Files::Replace(m_file, WriteJson(document, /*indented=*/true), Files::Readers::OwnerOnly);
}
