/*
 * Decides whether an inbox item can be claimed and which icon and texts it shows. A custom name or
 * description comes first; without one, the tags are tried in a fixed order for the end of a text
 * key, down to "Generic". The analytics methods turn the same tags and the name of a reward set
 * into values.
 */
#include "rewards/inbox/InboxItemModel.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/rewards/RewardSetReward.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/util/Lists.h"
#include "rewards/inbox/InboxTag.h"

REGISTER_TYPE(InboxItemModel)
REGISTER_TYPE(InboxModel)

namespace {

constexpr char NAME_PREFIX[] = "InboxItemName_";
constexpr char DESCRIPTION_PREFIX[] = "InboxItemDescription_";

// With NAME_PREFIX, "Welcome" gives the text of "InboxItemName_Welcome" if there is one, and
// otherwise stays "Welcome" as it is.
std::string LocalizeCustom(const char* prefix, const std::string& keyOrText) {
  const auto& texts = LocalizationManager::instance();
  return texts.HasPrefixedText(prefix, keyOrText) ? texts.GetPrefixedText(prefix, keyOrText) : keyOrText;
}

}  // namespace

bool InboxItemModel::HasTag(const std::string& tagToCheck) const {
  return !tagToCheck.empty() && Contains(tags, tagToCheck);
}

bool InboxItemModel::HaveTags(const Tags& tagsToCheck) const {
  // all_of is true for an empty range, so an empty list has to be ruled out first.
  return !tagsToCheck.empty() &&
         std::ranges::all_of(tagsToCheck, [this](const std::string& tag) { return Contains(tags, tag); });
}

bool InboxItemModel::CanBeClaimed() const {
  if (!reward || IsClaimed()) return false;
  // A reward that is no ILimitedReward has no limit to check. InboxReward is one, and passes the
  // question on to the reward it carries.
  const auto* limited = dynamic_cast<const ILimitedReward*>(reward.get());
  return !limited || limited->IsWithinLimit(1);
}

// --- what the player sees

std::shared_ptr<Sprite> InboxItemModel::GetIcon() const {
  return reward ? reward->GetIcon() : nullptr;
}

std::string InboxItemModel::LocalizeName() const {
  if (!customName.empty()) return LocalizeCustom(NAME_PREFIX, customName);
  return LocalizationManager::instance().GetPrefixedText(NAME_PREFIX, GetNameKey());
}

std::string InboxItemModel::LocalizeDescription() const {
  // A custom description gets no replacements; the reward's text goes only into those that the
  // tags choose.
  if (!customDescription.empty()) return LocalizeCustom(DESCRIPTION_PREFIX, customDescription);
  LocalizationManager::Replacements replacements;
  if (reward) replacements["rewards"] = reward->Localize(1);
  return LocalizationManager::instance().GetPrefixedText(DESCRIPTION_PREFIX, GetDescriptionKey(),
                                                         replacements);
}

const char* InboxItemModel::GetNameKey() const {
  // Comes before the loop, so an item with both ADMIN_GRANT and EVENT_REWARD is named "Admin".
  if (HasTag(InboxTag::ADMIN_GRANT)) return "Admin";
  // The tag itself ends the text key, as in "InboxItemName_EventReward", so a renamed tag needs a
  // renamed text.
  for (const char* tag :
       {InboxTag::PERIODIC_BLITZ_REWARD, InboxTag::EVENT_REWARD, InboxTag::OFFERWALL_CREDIT_REWARD})
    if (HasTag(tag)) return tag;
  return "Generic";
}

const char* InboxItemModel::GetDescriptionKey() const {
  if (HasTag(InboxTag::ADMIN_GRANT)) return HasTag(InboxTag::GRANT_TO_EVENT) ? "AdminUserEvent" : "Admin";
  // OFFERWALL_CREDIT_REWARD is not among these: such an item has its own name but the generic
  // description.
  for (const char* tag : {InboxTag::PERIODIC_BLITZ_REWARD, InboxTag::EVENT_REWARD})
    if (HasTag(tag)) return tag;
  return "Generic";
}

// --- for analytics

Value InboxItemModel::SummarizeTags() const {
  return tags.empty() ? Value() : Value(fmt::format("{}", fmt::join(tags, ", ")));
}

Value InboxItemModel::ContextualizeTags() const {
  return tags.empty() ? Value() : Value(ValueList(tags.begin(), tags.end()));
}

Value InboxItemModel::ContextualizeRewardSet() const {
  // The cast of a null reward gives null, so an item without one needs no check here.
  const auto* set = dynamic_cast<const RewardSetReward*>(reward.get());
  return set ? Value(set->name) : Value();
}

std::shared_ptr<InboxModel> InboxModel::Clone() const {
  // The way through JSON gives the copy items of its own; copying the vector would share them.
  return JsonUtil::DeserializeObject<InboxModel>(JsonUtil::SerializeObject(*this));
}
