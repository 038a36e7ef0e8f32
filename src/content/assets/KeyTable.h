#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

class TextAsset;

/// Names by key, from a table of two columns without a header. Configuration names sprites and templates by
/// such keys, so that a content pack can change what they lead to.
using KeyTable = std::unordered_map<std::string, std::string>;

/// Replaces all entries, unless the first row shows that the text is no such table. The warnings about bad
/// rows speak of `fileName` and `configName`.
void LoadKeyTable(KeyTable& table, const TextAsset& asset, std::string_view fileName,
                  std::string_view configName);
