#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/StoreBilling.h"

/// All that the local store has sold, in one file, with the key that signs its records: a random one, made
/// at the first sale. A change is on the disk when its call returns, or has not happened. A file that can't
/// be read is set aside, and a new one begun.
class StoreTill {
 public:
  explicit StoreTill(std::string file) : m_file(std::move(file)) {}

  const std::string& File() const { return m_file; }

  /// These two give none when the disk refuses, the second also for a purchase that nobody owns.
  std::optional<StorePurchase> Sell(const std::string& productId, const std::string& payload,
                                    const std::string& buyerId);
  std::optional<StorePurchase> Consume(const std::string& productId, const std::string& orderId);

  std::vector<StorePurchase> GetOwned() const;  ///< not consumed yet; the oldest first
  std::vector<StorePurchase> GetSold() const;   ///< consumed or not
  bool Owns(const std::string& buyerId, const std::string& productId) const;
  bool HasSigned(const StorePurchase& purchase) const;

 private:
  struct Books {
    std::string key;
    std::vector<StorePurchase> owned, consumed;
  };

  Books Read() const;
  bool Write(const Books& books) const;

  std::string m_file;
};
