/*
 * Draws numbers from one generator that all calls share, so Seed makes the whole sequence
 * repeatable. SecureHex doesn't touch it and asks OpenSSL instead.
 */
#include "engine/core/Random.h"

#include <fmt/core.h>
#include <openssl/rand.h>

#include <random>
#include <stdexcept>

namespace Random {

static std::mt19937_64& Generator() {
  static std::mt19937_64 generator{std::random_device()()};
  return generator;
}

void Seed(uint64_t seed) {
  Generator().seed(seed);
}

int Range(int minimum, int maximum) {
  if (maximum <= minimum) return minimum;
  // The distribution includes both ends, hence the 1 less: Range(0, 3) gives 0, 1 or 2.
  return std::uniform_int_distribution<int>(minimum, maximum - 1)(Generator());
}

float Range(float minimum, float maximum) {
  // 2^24 steps reach both ends exactly.
  const float fraction = float(Generator()() >> 40) / float((1 << 24) - 1);
  // Returning the maximum itself avoids a rounding error at the upper end.
  return fraction >= 1 ? maximum : minimum + (maximum - minimum) * fraction;
}

std::string SecureHex(int bytes) {
  std::vector<unsigned char> drawn(bytes);
  if (RAND_bytes(drawn.data(), bytes) != 1) throw std::runtime_error("no secure random source");
  std::string text;
  for (unsigned char byte : drawn) text += fmt::format("{:02x}", byte);
  return text;
}

}  // namespace Random
