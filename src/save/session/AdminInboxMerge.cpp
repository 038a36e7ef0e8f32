/*
 * Pairs the gifts of two JSON inboxes by timestamp and name, and carries claims from one to the
 * other. Each match is struck from a working list, so that duplicates pair off one to one. Claims
 * are edited through copied values, whose members are shared with the parsed inbox that is then
 * written out.
 */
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

auto FindGift(ValueList& gifts, const Value& gift) {
  return std::ranges::find_if(gifts, [&](const Value& other) { return IsSameGift(gift, other); });
}

bool IsClaimed(const Value& gift) {
  return gift["claimTimestamp"].ToInt64() > 0;
}

}  // namespace

std::string MergeAdminInbox(const std::string& stored, const std::string& rescued) {
  try {
    const Value inbox = ReadJsonValue(stored);
    ValueList known = ItemsOf(ReadJsonValue(rescued));
    for (Value gift : ItemsOf(inbox)) {  // which shares its members with the inbox
      const auto own = FindGift(known, gift);
      // A gift that the rescued copy lacks keeps its stored state; one that only the copy has is
      // not added.
      if (own == known.end() || !gift.Map()) continue;
      if (IsClaimed(*own)) (*gift.Map())["claimTimestamp"] = (*own)["claimTimestamp"];
      known.erase(own);
    }
    return WriteJson(inbox);
  } catch (const JsonError&) {
    return rescued;
  }
}

std::string AddGifts(const std::string& inbox, const std::string& other) {
  if (inbox.empty()) return other;
  try {
    Value sum = ReadJsonValue(inbox);
    ValueList gifts = ItemsOf(sum);
    for (Value& gift : gifts)
      if (gift.Map()) gift.Map()->erase("claimTimestamp");
    // Copied after the claims are erased; a claim set through this list later still reaches gifts,
    // for both share the members.
    ValueList known = gifts;
    const Value added = other.empty() ? Value() : ReadJsonValue(other);
    for (const Value& gift : ItemsOf(added)) {
      const auto own = FindGift(known, gift);  // which shares its members with the inbox
      if (own != known.end()) {
        if (IsClaimed(gift) && own->Map()) (*own->Map())["claimTimestamp"] = gift["claimTimestamp"];
        known.erase(own);
      } else if (!IsClaimed(gift)) {
        gifts.push_back(gift);
      }
    }
    // The list itself was a copy, so added gifts enter the inbox only here.
    if (sum.Map()) (*sum.Map())["inboxItems"] = std::move(gifts);
    return WriteJson(sum);
  } catch (const JsonError&) {
    return inbox;
  }
}
