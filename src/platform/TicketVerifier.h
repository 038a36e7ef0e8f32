#pragma once

#include <optional>
#include <string>

/// What a backend asks of the publisher before it lets somebody in with a publisher account.
class TicketVerifier {
 public:
  virtual ~TicketVerifier() = default;

  /// The account's user name when the ticket was issued to this user (the id in decimal) and still holds.
  virtual std::optional<std::string> VerifyTicket(const std::string& userId, const std::string& ticket) = 0;
};
