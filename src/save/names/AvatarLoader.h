#pragma once

#include "foundation/managers/BaseBehaviour.h"

/// Shows a player's picture: one of the game's own, or one from the web, with a spinner meanwhile. A new
/// request ends the one before.
class AvatarLoader : public BaseBehaviour {
 public:
  static constexpr size_t LARGEST_DOWNLOAD = 512 << 10;  ///< bytes

  Ref<Image> icon;
  Ref<SceneObject> spinner;

  /// The address is a stranger's: whatever is not a small picture behind http(s) shows as the placeholder.
  void LoadWithUrl(const std::string& url);
  void LoadWithPlayFabId(const std::string& playFabId);
  void StopLoadRoutine();

  BOOST_DESCRIBE_CLASS(AvatarLoader, (BaseBehaviour), (icon, spinner), (), ())

 private:
  Routine Download(std::string url);
  void ShowAvatar(std::shared_ptr<Sprite> sprite);

  RoutineHandle m_loadRoutine;
};
