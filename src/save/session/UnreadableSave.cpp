/*
 * Finds the key under which an unusable save is set aside, with one search for two stores: the
 * device's settings, which are written here, and an account's data, for which the caller gets only
 * the key.
 */
#include "save/session/UnreadableSave.h"

#include "engine/core/Log.h"
#include "foundation/device/LocalPrefsHelper.h"

namespace UnreadableSave {

/// The first key that is free, or holds this very text.
static std::string FindKey(const std::string& text, const auto& textUnder) {
  for (int number = 1;; ++number) {
    const std::string key = "userUnreadable" + (number > 1 ? std::to_string(number) : "");
    const std::string held = textUnder(key);
    // Setting the same text aside again finds its own key and takes no second one.
    if (held.empty() || held == text) return key;
  }
}

void KeepOnDevice(const std::string& text) {
  const std::string key =
      FindKey(text, [](const std::string& key) { return LocalPrefsHelper::GetString(key); });
  LocalPrefsHelper::SetString(key, text, true);
  Log::Error("A player save cannot be used; it is kept as " + key + '.');
}

std::string KeyIn(const UserData& data, const std::string& text) {
  return FindKey(text, [&](const std::string& key) { return data.contains(key) ? data.at(key) : ""; });
}

}  // namespace UnreadableSave
