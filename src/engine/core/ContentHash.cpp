/*
 * Turns strings, files and decimal numbers into 128-bit hashes, and hashes into text and back.
 * Strings and files both go through SHA-256 and then FirstHalf, so the same bytes give the same
 * hash by either road. A number skips the digest and goes into the low half as it is.
 */
#include "engine/core/ContentHash.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>
#include <openssl/sha.h>

#include <array>
#include <charconv>
#include <fstream>
#include <memory>

using Digest = std::array<unsigned char, SHA256_DIGEST_LENGTH>;

static ContentHash FirstHalf(const Digest& digest) {
  ContentHash hash;
  // The first byte of the digest becomes the highest of `high` and the ninth the highest of `low`,
  // so ToString gives the first 32 digits of Sha256.
  for (int i = 0; i < 8; ++i) {
    hash.high = hash.high << 8 | digest[i];
    hash.low = hash.low << 8 | digest[i + 8];
  }
  return hash;
}

static Digest DigestOf(const std::string& bytes) {
  Digest digest;
  SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest.data());
  return digest;
}

ContentHash ContentHash::Of(const std::string& bytes) {
  return FirstHalf(DigestOf(bytes));
}

ContentHash ContentHash::OfFile(const std::string& path) {
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> sum(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  EVP_DigestInit_ex(sum.get(), EVP_sha256(), nullptr);
  std::ifstream file(path, std::ios::binary);
  // A last, shorter piece sets the stream's fail state, so the loop goes by the bytes read and not
  // by the stream.
  for (std::string piece(1 << 20, 0); file.read(piece.data(), ssize_t(piece.size())), file.gcount() > 0;)
    EVP_DigestUpdate(sum.get(), piece.data(), size_t(file.gcount()));
  Digest digest;
  EVP_DigestFinal_ex(sum.get(), digest.data(), nullptr);
  return FirstHalf(digest);
}

ContentHash ContentHash::FromNumber(const std::string& decimal) {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(decimal.data(), decimal.data() + decimal.size(), number);
  const bool isNumber = error == std::errc() && end == decimal.data() + decimal.size();
  // "42" gives {0, 42}; "0" and "42x" both give zeros, which IsValid refuses.
  return isNumber ? ContentHash{0, uint64_t(number)} : ContentHash();
}

std::optional<ContentHash> ContentHash::Parse(std::string_view hex) {
  ContentHash hash;
  const auto parse = [](std::string_view digits, uint64_t& number) {
    return std::from_chars(digits.data(), digits.data() + digits.size(), number, 16).ptr ==
           digits.data() + digits.size();
  };
  if (hex.size() != 32 || !parse(hex.substr(0, 16), hash.high) || !parse(hex.substr(16), hash.low))
    return std::nullopt;
  return hash;
}

std::string ContentHash::ToString() const {
  return fmt::format("{:016x}{:016x}", high, low);
}

std::string Sha256(const std::string& bytes) {
  return fmt::format("{:02x}", fmt::join(DigestOf(bytes), ""));
}
