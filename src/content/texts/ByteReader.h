#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class TextAsset;

/// Reads the game's comma-separated tables.
///
///   ByteReader reader(*table);
///   while (const auto* row = reader.ReadCSV()) names.push_back(row->front());
///
/// Cells are not trimmed, and a comma at the end of a row adds none. A cell in double quotes may hold commas,
/// line breaks and doubled quotes. "\n" stands for a line break anywhere.
class ByteReader {
 public:
  using Row = std::vector<std::string>;

  explicit ByteReader(std::string bytes);
  explicit ByteReader(const TextAsset& textAsset);

  bool canRead() const { return mOffset < mBuffer.size(); }
  /// Up to the next line feed or carriage return; none at the end. It lives as long as the reader.
  std::optional<std::string_view> ReadLine(bool skipEmptyLines = true);
  /// The next row, which the next call overwrites and which may have no cells. Null at the end, also when the
  /// text ends inside quotes.
  const Row* ReadCSV();

 private:
  bool AppendLine(bool skipEmptyLines);

  std::string mBuffer;
  size_t mOffset = 0;
  std::string m_rowText;
  Row m_row;
};
