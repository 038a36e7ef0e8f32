#pragma once

#include <functional>
#include <string>

class ICost;

/// Something that a player buys to keep a run going: time, moves, room on a meter, a checkpoint.
struct Extension {
  std::string type, summary;  ///< of the economy row
  std::string origin;         ///< the screen or dialog that offers it
  std::string content;        ///< for the shop, should the player be short

  /// Pays, delivers and reports it. A player who lacks a resource is shown the way to the shop instead.
  bool TryBuy(ICost& cost, const std::function<void()>& deliver = {}) const;
};
