#pragma once

#include <string>
#include <vector>

/// What no screen may show, a line each: a text key or a placeholder, a class name, the missing-sprite
/// picture, a text that does not fit or leaves the screen, a control too small for a finger.
std::vector<std::string> FindFlaws();

/// The same but for sizes and places, which mean nothing while things move.
std::vector<std::string> FindMissingContent();

/// Whether a key or a placeholder was left in a text.
bool HoldsKey(const std::string& text);
