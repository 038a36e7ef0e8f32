#pragma once

#include <memory>

#include "engine/scene/Component.h"

class Button;
class Image;
class Label;
class LeaderboardEntryModel;

/// The player's own rank, and how far it has moved. Each of its parts may be missing.
class LeaderboardPlayerInfoPanel : public Component {
 public:
  Ref<Button> nameInfoButton;  ///< for a player who has no name yet
  Ref<Label> nameLabel, positionLabel;
  Ref<SceneObject> positionChangeContainer;
  Ref<Image> positionUpIcon, positionDownIcon;
  Ref<Label> positionChangeLabel;

  /// A `lastPosition` below 0 stands for none.
  void Populate(const std::shared_ptr<LeaderboardEntryModel>& leaderboardEntry, int lastPosition);
  void OnNameInfoClick();

  BOOST_DESCRIBE_CLASS(LeaderboardPlayerInfoPanel, (Component),
                       (nameInfoButton, nameLabel, positionLabel, positionChangeContainer, positionUpIcon,
                        positionDownIcon, positionChangeLabel, OnNameInfoClick),
                       (), ())

 private:
  void ShowChange(int ranksLost);
};
