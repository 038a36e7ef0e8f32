/*
 * Looks up a clip and plays it on a screen object under the canvas, which is created on first use
 * and found by name afterwards. Each failed check logs a warning and returns without calling
 * either callback, so a caller must not count on completion being reported.
 */
#include "content/animation/VideoPlayerHelper.h"

#include "content/assets/AssetManager.h"
#include "engine/drawing/Video.h"

static VideoPlayer& PlayerOf(SceneObject& canvas) {
  constexpr const char* NAME = "VideoPlayer";
  // The name is reserved: a child called so must carry a VideoPlayer, because the result is
  // dereferenced directly.
  if (const SceneObject* screen = canvas.Find(NAME)) return *screen->GetComponent<VideoPlayer>();
  SceneObject& screen = SceneObject::Create(NAME, &canvas);
  screen.placement.Stretch();
  screen.AddComponent<Layer>().layer = Drawing::TopLayer();
  return screen.AddComponent<VideoPlayer>();
}

void VideoPlayerHelper::PlayVideo(const Ref<Canvas>& camera, const std::string& videoPath,
                                  std::function<void()> onPlayBackReady,
                                  std::function<void()> onPlayBackCompleted, bool loopVideo,
                                  bool destroyPlayer) {
  if (videoPath.empty()) return Log::Warning("Cannot play video; video path is empty");
  const std::string cannot = "Cannot play video at \"" + videoPath + "\"; ";
  if (!camera) return Log::Warning(cannot + "camera object is null");
  const auto clip = AssetManager::instance().LoadAsset<VideoClip>(videoPath);
  if (!clip) return Log::Warning(cannot + "there is none");

  VideoPlayer& player = PlayerOf(camera->Owner());
  // A kept player was switched off when its last clip ended.
  player.SetEnabled(true);
  player.loops = loopVideo;
  player.onPrepared = std::move(onPlayBackReady);
  player.onEnd = [screen = Ref(player), completed = std::move(onPlayBackCompleted), destroyPlayer] {
    // The callback comes first because it may start another clip on this player or destroy it; the
    // test after it covers both, which is why the screen is held as a Ref.
    if (completed) completed();
    if (!screen || screen->IsPlaying()) return;  // the next clip
    if (destroyPlayer)
      screen->Owner().Destroy();
    else
      screen->SetEnabled(false);
  };
  player.Play(clip);
}
