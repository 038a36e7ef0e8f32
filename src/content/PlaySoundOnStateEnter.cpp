/*
 * Plays the configured sound effect through the audio manager on each entry into the state.
 */
#include "content/PlaySoundOnStateEnter.h"

#include "content/AudioManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(PlaySoundOnStateEnter)

void PlaySoundOnStateEnter::OnEnter(Animator&) {
  AudioManager::instance().PlayEffect(audioClipName, false, true);
}
