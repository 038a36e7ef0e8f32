#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/IReward.h"
#include "engine/core/Value.h"
#include "foundation/managers/BaseModel.h"
#include "foundation/util/ICellData.h"

/// A reward that waits in an inbox.
class InboxItemModel : public BaseModel, public ICellData {
 public:
  using Tags = std::vector<std::string>;

  std::shared_ptr<IReward> reward;
  Tags tags;
  /// In place of the texts that the tags choose: each the end of a text key, or else the text itself.
  std::string customName, customDescription;
  int64_t awardTimestamp = 0;  ///< server time
  int64_t claimTimestamp = 0;  ///< only items of the admin inbox outlast their claim

  std::string GetId() const override { return ""; }

  bool HasTag(const std::string& tagToCheck) const;
  bool HaveTags(const Tags& tagsToCheck) const;  ///< every one; false for none at all
  bool IsClaimed() const { return claimTimestamp > 0; }
  bool CanBeClaimed() const;  ///< not while the player has no room for the reward

  std::shared_ptr<Sprite> GetIcon() const;
  std::string LocalizeName() const;
  std::string LocalizeDescription() const;

  // --- for analytics; each is null when there is nothing to tell
  Value SummarizeTags() const;
  Value ContextualizeTags() const;
  Value ContextualizeRewardSet() const;

  BOOST_DESCRIBE_CLASS(InboxItemModel, (BaseModel),
                       (reward, tags, customName, customDescription, awardTimestamp, claimTimestamp), (), ())

 private:
  const char* GetNameKey() const;
  const char* GetDescriptionKey() const;
};

using InboxItems = std::vector<std::shared_ptr<InboxItemModel>>;

/// The admin inbox, as the backend's tools write it.
class InboxModel : public BaseModel {
 public:
  InboxItems inboxItems;

  std::shared_ptr<InboxModel> Clone() const;

  BOOST_DESCRIBE_CLASS(InboxModel, (BaseModel), (inboxItems), (), ())
};
