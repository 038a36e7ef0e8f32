#pragma once

#include <functional>
#include <string>

#include "engine/core/Ref.h"

class Canvas;

namespace VideoPlayerHelper {

/// Plays a clip of the game, or of a pack, above all that a canvas shows. Each canvas has one player, which
/// is kept for the next clip unless it is to be destroyed. One that loops goes on until it is switched off.
void PlayVideo(const Ref<Canvas>& camera, const std::string& videoPath, std::function<void()> onPlayBackReady,
               std::function<void()> onPlayBackCompleted, bool loopVideo, bool destroyPlayer);

}  // namespace VideoPlayerHelper
