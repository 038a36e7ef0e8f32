#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Type.h"

struct OfferWallCredit {
  std::string id, player, offer;
  int credits = 0;
  int day = 0;  ///< on which it was earned, counted from 1970
  bool isConfirmed = false;

  BOOST_DESCRIBE_CLASS(OfferWallCredit, (), (id, player, offer, credits, day, isConfirmed), (), ())
};

/// What players have earned on the local offer wall, in a file: a credit outlasts the process until the game
/// has confirmed it. A player can do each offer once a day.
class OfferWallBook {
 public:
  explicit OfferWallBook(std::string path) : m_path(std::move(path)) {}

  bool IsDoneToday(const std::string& player, const std::string& offer) const;
  /// None when it is done already, or can't be written down.
  std::optional<OfferWallCredit> Complete(const std::string& player, const std::string& offer, int credits);
  std::vector<OfferWallCredit> GetUnconfirmed(const std::string& player) const;  ///< the oldest first
  void Confirm(const std::string& creditId);

 private:
  std::vector<OfferWallCredit> Read() const;
  bool Write(std::vector<OfferWallCredit> credits) const;

  std::string m_path;
};
