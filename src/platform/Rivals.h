#pragma once

#include <string>
#include <vector>

/// The made-up players that fill the local backend's leaderboards. Their names say that they are not people.
namespace Rivals {

struct Rival {
  std::string id;
  std::string name;
};

const std::vector<Rival>& All();

/// A level and a score, packed as the game packs them. Always the same for one board, and another on the
/// next.
int ValueOn(const std::string& board, const Rival& rival);

}  // namespace Rivals
