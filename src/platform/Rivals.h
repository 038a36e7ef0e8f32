#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"

/// The made-up players that fill the local backend's leaderboards. Their names say that they are not people.
/// The game makes up the names of boards as it goes; the way a name begins tells what is played on it.
namespace Rivals {

struct Rival {
  std::string id;
  std::string name;
};

const std::vector<Rival>& All();

/// What a person could reach on that board, packed as its mode packs it. Always the same for one board, and
/// another on the next; a daily board, whose name comes round each month, is another board then. On an
/// event's board it grows until the event is over.
int ValueOn(const std::string& board, const Rival& rival, DateTime now);

/// A board that nobody has posted to since then is over, and begins anew.
DateTime KeptSince(const std::string& board, DateTime now);

}  // namespace Rivals
