/*
 * Fills the icon with a player's picture, either at once from the game's own sprites or after a
 * download that runs as a routine. Both ways first stop a routine in progress and end in
 * ShowAvatar.
 */
#include "save/names/AvatarLoader.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/system/Http.h"
#include "save/names/AvatarHelper.h"

REGISTER_TYPE(AvatarLoader)

namespace {

/// A transfer goes on when its reply is dropped. This one ends with the routine that waits for it.
struct OwnedTransfer {
  std::shared_ptr<HttpReply> reply;
  // Also runs after a finished transfer, and needs a reply that is not null.
  ~OwnedTransfer() { reply->Cancel(); }
};

std::shared_ptr<Sprite> ReadAvatar(const HttpReply& reply) {
  const auto sprite = reply.Succeeded() ? Sprite::FromPicture(reply.body, "Avatar") : nullptr;
  if (!sprite) return SpriteManager::instance().missingSprite;
  // Set only after the check above, because missingSprite is shared and must keep its own pivot.
  sprite->pivot = {0, 0};
  return sprite;
}

}  // namespace

void AvatarLoader::LoadWithUrl(const std::string& url) {
  StopLoadRoutine();
  if (url.empty()) {
    Log::Warning("Cannot load avatar, url is null.", this);
    return;
  }
  m_loadRoutine = StartRoutine(Download(url));
}

void AvatarLoader::LoadWithPlayFabId(const std::string& playFabId) {
  // Comes first, or a late download for the previous player could replace this picture.
  StopLoadRoutine();
  if (playFabId.empty()) {
    Log::Warning("Cannot load avatar, playfabId is null.", this);
    return;
  }
  ShowAvatar(AvatarHelper::LoadAvatarSpriteForPlayFabId(playFabId));
}

void AvatarLoader::StopLoadRoutine() {
  m_loadRoutine.Stop();
}

// Takes the url by value, since the routine can outlive the caller's string.
Routine AvatarLoader::Download(std::string url) {
  SetActive(icon, false);
  SetActive(spinner, true);
  const OwnedTransfer transfer{Http::Get(url, {.largest = LARGEST_DOWNLOAD})};
  co_await Until([&] { return transfer.reply->done; });
  ShowAvatar(ReadAvatar(*transfer.reply));
}

void AvatarLoader::ShowAvatar(std::shared_ptr<Sprite> sprite) {
  SetSprite(icon, std::move(sprite));
  SetActive(icon, true);
  SetActive(spinner, false);
}
