#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/assets/ContentPack.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

class NarratorConfirmDialog;
struct PackRequest;

/// One request for a pack.
struct ContentPackRequestEntry {
  std::string name;
  std::string url;
  ContentHash hash;
  std::shared_ptr<PackRequest> request;  ///< none until it is sent
  bool isCached = false;                 ///< when it was sent: then nothing was downloaded
  int retries = 0;
  double notBefore = 0;  ///< real time
};

/// Fetches packs, from the cache or the server, a few at a time in the order in which they were asked for. A
/// request goes from queued to sent to successful; after an error it is queued again, and in the end failed.
class ContentPackDownloader {
 public:
  static constexpr int64_t MINIMUM_BYTES_REQUIRED = 100'000'000;
  static constexpr int DEFAULT_CONCURRENT_LIMIT = 3, LOW_END_CONCURRENT_LIMIT = 2;
  static constexpr int MAX_RETRIES = 3;
  static constexpr float RETRY_WAIT = 2;  // seconds

  using EntriesByName = OrderedMap<std::string, ContentPackRequestEntry>;

  int concurrentLimit = DEFAULT_CONCURRENT_LIMIT;
  bool lowStorageDetected = false;  ///< the player was told so, which happens once
  Ref<NarratorConfirmDialog> lowStorageAlert;
  std::deque<ContentPackRequestEntry> queuedRequestEntries;
  EntriesByName sentRequestEntriesByName, successfulRequestEntriesByName, failedRequestEntriesByName;

  /// Once a frame: sorts what has ended and sends what there is room for.
  void UpdateSentRequests();
  /// Cancels what is under way and forgets what has ended.
  void Clear();

  const ContentPackRequestEntry* GetQueuedRequestEntry(const std::string& bundleName) const;
  const ContentPackRequestEntry* GetSentRequestEntry(const std::string& bundleName) const;
  bool IsRequestQueued(const std::string& bundleName) const { return GetQueuedRequestEntry(bundleName); }
  bool IsRequestSent(const std::string& bundleName) const { return GetSentRequestEntry(bundleName); }
  bool IsDownloadingBundle(const std::string& bundleName) const {
    return IsRequestQueued(bundleName) || IsRequestSent(bundleName);
  }
  bool IsIdle() const { return queuedRequestEntries.empty() && sentRequestEntriesByName.empty(); }
  float GetProgress(const std::string& bundleName) const;  ///< 0 to 1
  bool HasDownloadedAny() const;                           ///< of those that were successful

 private:
  void SendRequest(ContentPackRequestEntry requestEntry);
  void OnRequestEnded(ContentPackRequestEntry requestEntry);
  void WarnOfLowStorage();
};
