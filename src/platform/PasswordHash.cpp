/*
 * Turns a password into a text that carries its own salt and rounds. Matches reads both back,
 * derives the text again from the password offered and compares the two as a whole.
 */
#include "platform/PasswordHash.h"

#include <fmt/format.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <array>
#include <cstdio>
#include <stdexcept>

#include "engine/core/Random.h"

namespace PasswordHash {

namespace {

// May be changed without spoiling stored hashes, as Matches uses the rounds they name.
constexpr int ROUNDS = 600'000;
constexpr int SALT_BYTES = 16;

std::string Derive(const std::string& password, const std::string& salt, int rounds) {
  std::array<unsigned char, 32> hash{};
  if (!PKCS5_PBKDF2_HMAC(password.data(), int(password.size()),
                         reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), rounds,
                         EVP_sha256(), int(hash.size()), hash.data()))
    throw std::runtime_error("a password cannot be hashed");
  return fmt::format("{}:{}:{:02x}", rounds, salt, fmt::join(hash, ""));
}

}  // namespace

std::string Make(const std::string& password) {
  return Derive(password, Random::SecureHex(SALT_BYTES), ROUNDS);
}

bool Matches(const std::string& stored, const std::string& password) {
  int rounds = 0;
  // Room for 32 characters, the most that the pattern below reads, and the closing zero.
  char salt[33] = {};
  if (std::sscanf(stored.c_str(), "%7d:%32[^:]", &rounds, salt) != 2 || rounds < 1) return false;
  const std::string derived = Derive(password, salt, rounds);
  // Lengths must agree first, since the comparison reads equally many bytes from both.
  return derived.size() == stored.size() && CRYPTO_memcmp(derived.data(), stored.data(), stored.size()) == 0;
}

}  // namespace PasswordHash
