#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/managers/BaseModel.h"
#include "foundation/util/ICellData.h"

struct LeaderboardRow;

/// One row of a board. An empty one is the spacer in a list.
class LeaderboardEntryModel : public BaseModel, public ICellData {
 public:
  std::string playFabId;
  int position = 0;  ///< from 1
  int score = 0;     ///< still packed: see BaseLeaderboardScore
  std::string avatarUrl;
  std::string displayName;  ///< a stranger may have typed it: draw it with markup off

  LeaderboardEntryModel() = default;
  explicit LeaderboardEntryModel(const LeaderboardRow& row);

  std::string GetId() const override { return playFabId; }

  BOOST_DESCRIBE_CLASS(LeaderboardEntryModel, (BaseModel),
                       (playFabId, position, score, avatarUrl, displayName), (), ())
};

/// The rows of one read. The next read brings a new list, so whoever shows one may keep it.
using LeaderboardEntries = std::shared_ptr<std::vector<std::shared_ptr<LeaderboardEntryModel>>>;

/// What is known of one board. Each list is none until the first read of its kind has arrived.
class LeaderboardModel : public BaseModel {
 public:
  std::string name;
  LeaderboardEntries globalEntries;
  LeaderboardEntries aroundPlayerEntries;
  LeaderboardEntries friendEntries;
  LeaderboardEntries friendAroundPlayerEntries;
  std::shared_ptr<LeaderboardEntryModel> currentUserEntry;

  /// A page that the player is not on leaves `currentUserEntry` as it is.
  void SetGlobalEntries(LeaderboardEntries rows);
  void SetFriendEntries(LeaderboardEntries rows);
  /// These two must hold the player; when they don't, `currentUserEntry` is none.
  void SetAroundPlayerEntries(LeaderboardEntries rows);
  void SetFriendAroundPlayerEntries(LeaderboardEntries rows);

  BOOST_DESCRIBE_CLASS(LeaderboardModel, (BaseModel),
                       (name, globalEntries, aroundPlayerEntries, friendEntries, friendAroundPlayerEntries,
                        currentUserEntry),
                       (), ())

 private:
  void TakeCurrentUserEntry(const LeaderboardEntries& rows);
};
