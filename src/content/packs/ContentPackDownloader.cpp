/*
 * Moves entries between a queue and three maps by name: a queued entry gets a request and becomes
 * a sent one, and when that ends it goes to the successful or failed map or back to the end of the
 * queue. UpdateSentRequests drives all of this, so nothing advances unless it keeps being called.
 * The container that holds an entry is its state, and the queries read just that.
 */
#include "content/packs/ContentPackDownloader.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "engine/assets/PackCache.h"
#include "engine/core/Clock.h"
#include "foundation/device/PlatformBindings.h"
#include "ui/dialogs/DialogHelper.h"

// Ended requests are sorted first, so that the places they free can be filled in the same call.
void ContentPackDownloader::UpdateSentRequests() {
  for (auto sent = sentRequestEntriesByName.begin(); sent != sentRequestEntriesByName.end();) {
    if (!sent->second.request->done) {
      ++sent;
      continue;
    }
    OnRequestEnded(std::move(sent->second));
    sent = sentRequestEntriesByName.erase(sent);
  }

  // Only the front entry is looked at: while it waits out its notBefore, those behind it wait too.
  while (std::ssize(sentRequestEntriesByName) < concurrentLimit && !queuedRequestEntries.empty() &&
         queuedRequestEntries.front().notBefore <= Clock::RealTime()) {
    SendRequest(std::move(queuedRequestEntries.front()));
    queuedRequestEntries.pop_front();
  }
}

void ContentPackDownloader::SendRequest(ContentPackRequestEntry requestEntry) {
  // Asked before the request is made, so that it tells what the cache held beforehand;
  // HasDownloadedAny relies on it.
  requestEntry.isCached = PackCache::Has(requestEntry.url, requestEntry.hash);
  if (!requestEntry.isCached) WarnOfLowStorage();
  requestEntry.request = PackCache::Request(requestEntry.url, requestEntry.hash);
  sentRequestEntriesByName.insert_or_assign(requestEntry.name, requestEntry);
}

void ContentPackDownloader::OnRequestEnded(ContentPackRequestEntry requestEntry) {
  const std::string error = requestEntry.request->error;
  if (error.empty()) return successfulRequestEntriesByName.insert_or_assign(requestEntry.name, requestEntry);

  Log::Error("Download " + requestEntry.url + " failed with \nError: " + error);
  // With MAX_RETRIES at 3 a pack gets four attempts: failures with retries at 0, 1 and 2 queue it
  // again, the fourth is final.
  if (requestEntry.retries == MAX_RETRIES)
    return failedRequestEntriesByName.insert_or_assign(requestEntry.name, requestEntry);

  requestEntry.request = nullptr;
  requestEntry.notBefore = Clock::RealTime() + RETRY_WAIT;
  ++requestEntry.retries;
  queuedRequestEntries.push_back(std::move(requestEntry));
}

void ContentPackDownloader::WarnOfLowStorage() {
  if (lowStorageDetected || Quorvane::PlatformBindings::HasStorageAvailableForBytes(MINIMUM_BYTES_REQUIRED))
    return;
  lowStorageDetected = true;
  lowStorageAlert = DialogHelper::DisplayNarratorAlertDialog(
      LocalizationManager::instance().GetText("Low_Storage_Detected"), nullptr, nullptr,
      /*hideCurrentDialog=*/false);
}

// Only sent entries have a request to cancel. lowStorageDetected stays set, so the warning is not
// repeated.
void ContentPackDownloader::Clear() {
  for (const auto& [name, entry] : sentRequestEntriesByName) entry.request->Cancel();
  queuedRequestEntries.clear();
  sentRequestEntriesByName.clear();
  successfulRequestEntriesByName.clear();
  failedRequestEntriesByName.clear();
}

const ContentPackRequestEntry* ContentPackDownloader::GetQueuedRequestEntry(
    const std::string& bundleName) const {
  const auto queued = std::ranges::find(queuedRequestEntries, bundleName, &ContentPackRequestEntry::name);
  return queued == queuedRequestEntries.end() ? nullptr : &*queued;
}

const ContentPackRequestEntry* ContentPackDownloader::GetSentRequestEntry(
    const std::string& bundleName) const {
  const auto sent = sentRequestEntriesByName.find(bundleName);
  return sent == sentRequestEntriesByName.end() ? nullptr : &sent->second;
}

// A queued, failed or unknown pack counts as 0, so one that fails at 0.6 drops back to 0 until its
// retry is sent.
float ContentPackDownloader::GetProgress(const std::string& bundleName) const {
  if (successfulRequestEntriesByName.contains(bundleName)) return 1;
  const ContentPackRequestEntry* sent = GetSentRequestEntry(bundleName);
  return sent ? sent->request->progress : 0;
}

bool ContentPackDownloader::HasDownloadedAny() const {
  return std::ranges::any_of(successfulRequestEntriesByName,
                             [](const auto& arrived) { return !arrived.second.isCached; });
}
