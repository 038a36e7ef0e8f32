/*
 * Reduces the digits of an id to an index into a list that is loaded on first demand, so that
 * equal ids and tables give equal entries.
 */
#include "save/names/PlayerLottery.h"

#include "content/assets/AssetManager.h"
#include "content/texts/ByteReader.h"

// Other characters are skipped, and nine digits fit even 32 bits. "A1B2" gives 12, so index 2 of
// five entries; an id without digits gives 0.
static size_t LotNumber(std::string_view playFabId) {
  constexpr int MAX_DIGITS = 9;
  size_t number = 0;
  int digits = 0;
  for (const char character : playFabId)
    if (character >= '0' && character <= '9' && digits++ < MAX_DIGITS)
      number = number * 10 + (character - '0');
  return number;
}

const std::vector<std::string>& PlayerLottery::Entries() {
  if (!m_entries) m_entries = ReadTable();
  return *m_entries;
}

std::string PlayerLottery::Draw(std::string_view playFabId) {
  const auto& entries = Entries();
  return entries.empty() ? "" : entries[LotNumber(playFabId) % entries.size()];
}

std::vector<std::string> PlayerLottery::ReadTable() const {
  const auto table = AssetManager::instance().LoadAsset<TextAsset>(m_assetPath);
  if (!table) {
    Log::Warning(m_missingWarning);
    return {};
  }
  std::vector<std::string> entries;
  ByteReader reader(*table);
  // Skipped rows take no index, so filling one in may change what many ids draw.
  while (const auto* row = reader.ReadCSV())
    if (!row->empty() && !row->front().empty()) entries.push_back(row->front());
  return entries;
}
