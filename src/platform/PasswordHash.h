#pragma once

#include <string>

/// What is kept in place of a password: PBKDF2 with SHA-256, written as "rounds:salt:hash". Both functions
/// are slow on purpose.
namespace PasswordHash {

std::string Make(const std::string& password);  ///< with a new salt each time
bool Matches(const std::string& stored, const std::string& password);

}  // namespace PasswordHash
