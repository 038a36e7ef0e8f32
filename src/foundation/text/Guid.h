#pragma once

#include <string>

namespace Guid {

/// A new id that nobody can guess, fit to serve as a credential: "3f2b8c1e-9a47-4d05-b6e3-0c1d2e3f4a5b".
std::string New();

}  // namespace Guid
