#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Value.h"

/// Where a local service sends its records: a file with one line of JSON for each. When it is full it takes
/// the place of the full one before it ("….old"), so the two never hold much more than twice the limit.
class Journal {
 public:
  explicit Journal(std::string path, uintmax_t limit = 1 << 20) : m_path(std::move(path)), m_limit(limit) {}

  /// Writes the record behind its "kind" and the device's "time". A record is never worth stopping the game
  /// for: when the disk refuses it, it is lost.
  void Add(const std::string& kind, const ValueMap& record);
  /// Those of one kind, or all; the oldest first, earlier runs included.
  ValueList Read(const std::string& kind = "") const;

 private:
  std::string OldPath() const { return m_path + ".old"; }

  std::string m_path;
  uintmax_t m_limit;  // bytes
  bool m_warned = false;
};
