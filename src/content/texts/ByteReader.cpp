/*
 * Cuts a text into lines and builds table rows from them. ReadCSV() gathers lines in m_rowText,
 * with their escapes already replaced, and fetches a further line whenever the text so far ends
 * inside quotes. ReadLine() and ReadCSV() advance the same mOffset, so each goes on where the
 * other stopped.
 */
#include "content/texts/ByteReader.h"

#include <algorithm>

#include "engine/assets/Asset.h"

namespace {

constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

/// Appends `text` with `meaning` in place of each `escape`.
void AppendUnescaped(std::string& to, std::string_view text, std::string_view escape, char meaning) {
  for (size_t at; (at = text.find(escape)) != text.npos; text.remove_prefix(at + escape.size())) {
    to += text.substr(0, at);
    to += meaning;
  }
  to += text;
}

}  // namespace

ByteReader::ByteReader(std::string bytes) : mBuffer(std::move(bytes)) {
  if (mBuffer.starts_with(BYTE_ORDER_MARK)) mOffset = BYTE_ORDER_MARK.size();
}

ByteReader::ByteReader(const TextAsset& textAsset) : ByteReader(textAsset.text) {}

std::optional<std::string_view> ByteReader::ReadLine(bool skipEmptyLines) {
  while (skipEmptyLines && canRead() && static_cast<unsigned char>(mBuffer[mOffset]) < ' ') ++mOffset;
  if (!canRead()) return std::nullopt;

  const auto start = mBuffer.begin() + mOffset;
  const std::string_view line(
      start, std::find_if(start, mBuffer.end(), [](char c) { return c == '\n' || c == '\r'; }));
  // Steps over the line break too. After a last line without one, the offset lies past the end,
  // which canRead() also takes as the end.
  mOffset += line.size() + 1;
  return line;
}

bool ByteReader::AppendLine(bool skipEmptyLines) {
  const auto line = ReadLine(skipEmptyLines);
  if (line) AppendUnescaped(m_rowText, *line, "\\n", '\n');
  return line.has_value();
}

const ByteReader::Row* ByteReader::ReadCSV() {
  m_row.clear();
  m_rowText.clear();
  if (!AppendLine(true)) return nullptr;

  const std::string& text = m_rowText;
  size_t cellStart = 0;
  bool inQuotes = false;
  for (size_t i = 0; cellStart < text.size(); ++i) {
    // Makes its view afresh on each call, since AppendLine() may move the characters of m_rowText.
    const auto cell = [&] { return std::string_view(text).substr(cellStart, i - cellStart); };
    if (i == text.size()) {
      if (!inQuotes) {
        m_row.emplace_back(cell());
        break;
      }
      m_rowText += '\n';
      if (!AppendLine(false)) return nullptr;
    } else if (!inQuotes) {
      if (text[i] == ',') m_row.emplace_back(cell());
      if (text[i] == ',' || text[i] == '"') cellStart = i + 1;
      inQuotes = text[i] == '"';
    } else if (text[i] == '"' && text[i + 1] == '"') {
      ++i;
    } else if (text[i] == '"') {
      AppendUnescaped(m_row.emplace_back(), cell(), "\"\"", '"');
      inQuotes = false;
      if (i + 1 == text.size()) break;
      // Takes the comma along, or it would add an empty cell. In "a",b with its quotes, the
      // closing one is at 2, i becomes 3 and the next cell starts at 4.
      if (text[i + 1] == ',') cellStart = ++i + 1;
    }
  }
  return &m_row;
}
