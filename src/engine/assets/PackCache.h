#pragma once

#include "engine/assets/ContentPack.h"

/// Takes a pack from the cache, or downloads it into the cache first.
struct PackRequest {
  bool done = false;
  std::string error;
  float progress = 0;
  std::shared_ptr<ContentPack> pack;
  void Cancel();  ///< it is never done then
  struct Work;
  std::shared_ptr<Work> work;
};

namespace PackCache {

/// Packs are kept by address and version. A file whose content does not have the version's hash is refused,
/// unless the version was made from a number. Packs that were not used for long make room for new ones.
std::shared_ptr<PackRequest> Request(const std::string& url, ContentHash version);
bool Has(const std::string& url, ContentHash version);  ///< a request needs no network then
void Remove(const std::string& url, ContentHash version);
void Clear();

}  // namespace PackCache
