#pragma once

#include <memory>
#include <string>

#include "modes/common/leaderboards/ModeLeaderboardConfig.h"

class Component;
class LeaderboardEntryModel;

/// The boards of one mode: all of a BaseLeaderboardManager that does not depend on the mode's classes.
class ModeLeaderboards {
 public:
  virtual ~ModeLeaderboards() = default;

  bool IsEnabled() const;           ///< there is a document, and its conditions pass
  virtual bool IsUnlocked() const;  ///< unless the mode says otherwise: for all but cheaters
  bool IsEnabledAndUnlocked() const { return IsEnabled() && IsUnlocked(); }
  bool CanPost() const;  ///< a cheater never can, but may be allowed to look

  // Empty or 0 without a document.
  Prerequisites GetPrerequisites() const;
  int GetGlobalMaxResults() const;
  int GetAroundPlayerMaxResults() const;

 protected:
  /// Does nothing unless CanPost. Without a name it warns that it cannot update `what`: "daily leaderboard".
  void Post(const char* what, const std::string& leaderboardName, int progressValue, int scoreValue) const;
  /// As it was last read; none for an empty name.
  static std::shared_ptr<LeaderboardEntryModel> GetOwnRow(const std::string& leaderboardName);

  // What BaseLeaderboardManager fills in.
  virtual const ModeLeaderboardConfig* FindConfig() const = 0;
  virtual int Pack(int progressValue, int scoreValue) const = 0;

  // What it calls; an override runs the inherited one first.
  virtual void Listen(Component& manager) {}  ///< when it is created
  virtual void Start() {}                     ///< in Initialize
  virtual void Update() {}                    ///< in each frame of a game that is ready
};
