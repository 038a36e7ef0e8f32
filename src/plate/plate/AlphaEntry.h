#pragma once

#include <memory>
#include <vector>

/// The value of one tile. Entries are compared by identity: two of the same letter are different tiles.
struct AlphaEntry {
  const char letter;
  const int points;

  AlphaEntry(char letter, int points) : letter(letter), points(points) {}
  AlphaEntry(const AlphaEntry&) = delete;
};

using AlphaEntries = std::vector<std::shared_ptr<AlphaEntry>>;
