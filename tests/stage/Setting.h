#pragma once

#include <cstdlib>

/// A number from the environment: how a short test is asked for its long form.
inline int Setting(const char* name, int otherwise) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}
