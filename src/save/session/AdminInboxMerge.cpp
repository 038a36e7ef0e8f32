#include "save/session/AdminInboxMerge.h"

#include <algorithm>

#include "engine/core/Json.h"

namespace {

ValueList ItemsOf(const Value& inbox) {
  const ValueList* items = inbox["inboxItems"].List();
  return items ? *items : ValueList();
}

/// Gifts have no ids, and the game writes a reward in other words than the backend's tools do.
bool IsSameGift(const Value& a, const Value& b) {
  return a["awardTimestamp"].ToInt64() == b["awardTimestamp"].ToInt64() &&
         a["customName"].ToText() == b["customName"].ToText();
}

}  // namespace

std::string MergeAdminInbox(const std::string& stored, const std::string& rescued) {
  try {
    const Value inbox = ReadJsonValue(stored);
    ValueList known = ItemsOf(ReadJsonValue(rescued));
    for (Value gift : ItemsOf(inbox)) {  // which shares its members with the inbox
      const auto own =
          std::ranges::find_if(known, [&](const Value& other) { return IsSameGift(gift, other); });
      if (own == known.end() || !gift.Map()) continue;
      if ((*own)["claimTimestamp"].ToInt64() > 0) (*gift.Map())["claimTimestamp"] = (*own)["claimTimestamp"];
      known.erase(own);
    }
    return WriteJson(inbox);
  } catch (const JsonError&) {
    return rescued;
  }
}
