/*
 * Hands the clip name set on the state to the audio manager at each entry.
 */
#include "content/animation/PlaySoundOnStateEnter.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(PlaySoundOnStateEnter)

void PlaySoundOnStateEnter::OnEnter(Animator&) {
  AudioManager::instance().PlayEffect(audioClipName, false, true);
}
