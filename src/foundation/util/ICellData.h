#pragma once

#include <string>

/// What a cell list can show.
class ICellData {
 public:
  virtual ~ICellData() = default;
  /// Its identity within one list. One with an empty id is listed, but can't be looked up.
  virtual std::string GetId() const = 0;
};
