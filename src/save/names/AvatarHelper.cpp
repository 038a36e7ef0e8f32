/*
 * Picks a picture file for a player id from a table of names and loads it as a sprite. One
 * PlayerLottery holds the table for all calls.
 */
#include "save/names/AvatarHelper.h"

#include "content/assets/SpriteManager.h"
#include "save/names/PlayerLottery.h"

namespace AvatarHelper {

static PlayerLottery g_avatars("data/Avatars", "Cannot get avatar file names; asset is null.");

const std::vector<std::string>& GetAvatarFileNames() {
  return g_avatars.Entries();
}

std::string GetAvatarFileNameForPlayFabId(const std::string& playFabId) {
  // The warning does not end the call; the result still comes from Draw, and the sprite loader
  // below checks it for an empty name.
  if (GetAvatarFileNames().empty())
    Log::Warning("Cannot get avatar file name for PlayFab id; avatarFileNames is null or empty.");
  return g_avatars.Draw(playFabId);
}

std::shared_ptr<Sprite> LoadAvatarSpriteForPlayFabId(const std::string& playFabId) {
  const std::string fileName = GetAvatarFileNameForPlayFabId(playFabId);
  if (!fileName.empty()) return SpriteManager::instance().LoadSprite(fileName);
  Log::Warning("Cannot load avatar sprite for PlayFab id; avatarFileName is null or empty.");
  return SpriteManager::instance().missingSprite;
}

}  // namespace AvatarHelper
