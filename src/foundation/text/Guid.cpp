#include "foundation/text/Guid.h"

#include "engine/core/Random.h"

std::string Guid::New() {
  std::string text = Random::SecureHex(16);
  // The two digits that mark an id as drawn at random: its version and its variant.
  text[12] = '4';
  text[16] = "89ab"[std::stoi(text.substr(16, 1), nullptr, 16) % 4];
  for (const size_t place : {8, 13, 18, 23}) text.insert(place, "-");
  return text;
}
