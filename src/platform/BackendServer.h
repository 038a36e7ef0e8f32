#pragma once

#include <string>

#include "platform/BackendMessages.h"

class BackendStore;
class TicketVerifier;

/// The rules of the local backend: what each request does to the store, and what it is answered.
namespace BackendServer {

constexpr int MOST_ROWS = 1000;               ///< of a leaderboard's page
constexpr size_t LONGEST_DISPLAY_NAME = 256;  ///< bytes
constexpr size_t LARGEST_EVENT = 32 * 1024;   ///< bytes of its body

/// Carries out a request of a player ("" for somebody who is not logged in) as one transaction. A refusal is
/// an answer like any other, and has changed nothing; trouble with the file throws a DatabaseError.
BackendReply Serve(const BackendRequest& request, const std::string& player, BackendStore& store,
                   TicketVerifier& publisher);

}  // namespace BackendServer
