#pragma once

#include <memory>
#include <string>
#include <vector>

class Sprite;

/// The game's own pictures for players: always the same for one id.
namespace AvatarHelper {

const std::vector<std::string>& GetAvatarFileNames();
std::string GetAvatarFileNameForPlayFabId(const std::string& playFabId);             ///< "" without the table
std::shared_ptr<Sprite> LoadAvatarSpriteForPlayFabId(const std::string& playFabId);  ///< the placeholder then

}  // namespace AvatarHelper
