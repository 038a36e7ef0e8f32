#include "save/session/AdminInboxMerge.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "foundation/text/StringUtil.h"

using Quorvane::StringUtil::ReplaceAll;

namespace {

/// Under its own name it would make an object of each gift: one that lacks what only a later build knows, or
/// none at all.
constexpr std::string_view TYPE = R"("$type")", TYPE_AS_TEXT = R"("$typeAsText")";

Value ReadAsWritten(const std::string& inbox) {
  return ReadJsonValue(ReplaceAll(inbox, TYPE, TYPE_AS_TEXT));
}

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
    const Value inbox = ReadAsWritten(stored);
    ValueList known = ItemsOf(ReadAsWritten(rescued));
    for (Value gift : ItemsOf(inbox)) {  // which shares its members with the inbox
      const auto own =
          std::ranges::find_if(known, [&](const Value& other) { return IsSameGift(gift, other); });
      if (own == known.end() || !gift.Map()) continue;
      if ((*own)["claimTimestamp"].ToInt64() > 0) (*gift.Map())["claimTimestamp"] = (*own)["claimTimestamp"];
      known.erase(own);
    }
    return ReplaceAll(WriteJson(inbox), TYPE_AS_TEXT, TYPE);
  } catch (const JsonError&) {
    return rescued;
  }
}
