#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

/// The one generator that serves all draws of the game.
namespace Random {

void Seed(uint64_t seed);

int Range(int minimum, int maximum);        ///< the maximum is excluded; an empty range gives the minimum
float Range(float minimum, float maximum);  ///< both ends included
inline float Value() {
  return Range(0.f, 1.f);
}

/// Throws for an empty list.
template <class T>
T& Pick(std::vector<T>& items) {
  return items.at(Range(0, int(items.size())));
}
template <class T>
const T& Pick(const std::vector<T>& items) {
  return items.at(Range(0, int(items.size())));
}
template <class T>
void Shuffle(std::vector<T>& items) {
  for (int i = int(items.size()) - 1; i > 0; --i) std::swap(items[i], items[Range(0, i + 1)]);
}

/// Bytes from the system's secure source, as hexadecimal text: for whatever serves as a credential.
std::string SecureHex(int bytes);

}  // namespace Random
