#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A list from which each player draws by their backend id: the same entry on every device. It is the first
/// column of a table, read at its first use and kept, also when the table was missing.
class PlayerLottery {
 public:
  PlayerLottery(std::string assetPath, std::string missingWarning)
      : m_assetPath(std::move(assetPath)), m_missingWarning(std::move(missingWarning)) {}

  const std::vector<std::string>& Entries();
  /// By the first nine digits in the id; "" from an empty list.
  std::string Draw(std::string_view playFabId);

 private:
  std::vector<std::string> ReadTable() const;

  std::string m_assetPath, m_missingWarning;
  std::optional<std::vector<std::string>> m_entries;
};
