#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// 128 bits that stand for some content, such as one version of a pack, a receipt, or an id that has to stay
/// secret: the first half of its SHA-256.
struct ContentHash {
  uint64_t high = 0, low = 0;

  static ContentHash Of(const std::string& bytes);
  static ContentHash OfFile(const std::string& path);  ///< piece by piece
  /// A version of its own for each number, given as a decimal text; invalid for 0 and for other texts.
  static ContentHash FromNumber(const std::string& decimal);
  static std::optional<ContentHash> Parse(std::string_view hex);
  std::string ToString() const;  ///< 32 hexadecimal digits
  bool IsValid() const { return high || low; }
  bool IsNumber() const { return high == 0; }
  auto operator<=>(const ContentHash&) const = default;
};

/// The whole SHA-256, as 64 hexadecimal digits.
std::string Sha256(const std::string& bytes);
