/*
 * Appends records as lines of JSON and reads them back from the full file and the current one.
 * Add() swaps the files before it writes, and Read() skips lines it cannot parse.
 */
#include "platform/Journal.h"

#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

void Journal::Add(const std::string& kind, const ValueMap& record) {
  std::error_code error;
  const uintmax_t size = std::filesystem::file_size(m_path, error);
  // The size is checked before writing, so the last record may exceed the limit. A missing file
  // gives an error and is not moved.
  if (!error && size >= m_limit) std::filesystem::rename(m_path, OldPath(), error);

  ValueMap line{{"kind", kind}, {"time", Clock::UnixTime()}};
  // A record's own "kind" or "time" replaces the one set above.
  for (const auto& [key, value] : record) line[key] = value;

  // The line break comes first, so that a line which a kill cut short does not spoil the next one.
  std::ofstream file(m_path, std::ios::app);
  file << '\n' + WriteJson(Value(std::move(line))) << std::flush;
  if (!file && !std::exchange(m_warned, true)) Log::Warning("Cannot write " + m_path);
}

ValueList Journal::Read(const std::string& kind) const {
  ValueList records;
  for (const std::string& path : {OldPath(), m_path}) {
    std::ifstream file(path);
    // std::ws skips the empty line at the file's start.
    for (std::string line; std::getline(file >> std::ws, line);) try {
        Value record = ReadJsonValue(line);
        if (kind.empty() || record["kind"].ToText() == kind) records.push_back(std::move(record));
      } catch (const JsonError&) {  // cut short
      }
  }
  return records;
}
