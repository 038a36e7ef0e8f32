#pragma once

#include <string>

/// All that a guest logs in with, and so the only way to a guest's progress. It is kept twice, in the
/// settings and in a private file beside them, so that either may be lost.
namespace GuestId {

std::string Read();  ///< empty when there is none
void Write(const std::string& id);

}  // namespace GuestId
