#include "content/assets/KeyTable.h"

#include <fmt/core.h>

#include "content/texts/ByteReader.h"
#include "engine/core/Log.h"

void LoadKeyTable(KeyTable& table, const TextAsset& asset, std::string_view fileName,
                  std::string_view configName) {
  ByteReader reader(asset);
  const ByteReader::Row* row = reader.ReadCSV();
  if (!row || row->size() != 2) return;

  table.clear();
  for (; row; row = reader.ReadCSV()) {
    if (row->size() != 2)
      Log::Warning(fmt::format("reading {} config, incorrect row size: {}", configName, row->size()));
    else if (!table.try_emplace(row->front(), row->back()).second)
      Log::Warning(fmt::format("Duplicate key in {} file: {} - ignoring", fileName, row->front()));
  }
}
