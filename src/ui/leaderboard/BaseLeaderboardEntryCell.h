#pragma once

#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "save/leaderboards/LeaderboardModel.h"
#include "ui/cells/BaseCell.h"

class AvatarLoader;

/// A row of a leaderboard: rank and name. Each mode's row adds what its score means.
class BaseLeaderboardEntryCell : public BaseCell<LeaderboardEntryModel> {
 public:
  // The player's own row.
  Ref<SceneObject> highlightGlow;
  std::shared_ptr<Sprite> highlightSprite;
  Color highlightColor;

  Ref<Image> backgroundImage;
  Ref<Image> positionIcon;
  std::vector<std::shared_ptr<Sprite>> positionSprites;  ///< from the first rank on
  Ref<Label> positionText, nameText;
  Ref<AvatarLoader> avatarLoader;  ///< for subclasses to drive

  void Populate(std::shared_ptr<LeaderboardEntryModel> leaderboardEntry) override;
  const std::shared_ptr<LeaderboardEntryModel>& leaderboardEntry() const { return data; }
  bool IsSpacer() const { return GetId().empty(); }

  BOOST_DESCRIBE_CLASS(BaseLeaderboardEntryCell, (BaseCell),
                       (highlightGlow, highlightSprite, highlightColor, backgroundImage, positionIcon,
                        positionSprites, positionText, nameText, avatarLoader),
                       (), ())

 private:
  void ShowAsPlayer();
  void ShowPosition(int position);
};
