#include "content/audio/AudioManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsManager.h"

REGISTER_TYPE(AudioClipConfig)
REGISTER_TYPE(AudioConfig)
REGISTER_TYPE(AudioManager)

// --- start

Routine AudioManager::Initialize() {
  m_effects.clear();
  const auto config = ConfigManager::instance().GetConfig<AudioConfig>("config", "AudioConfig");
  if (!config) {
    GiveUp("Unable to load resources config.");
    co_return;
  }
  co_await AddEffects(config);
  ApplySettings();
  Mixer::OpenDevice();
  initialized = true;
  co_await NextFrame();
}

Routine AudioManager::AddEffects(std::shared_ptr<AudioConfig> config) {
  double frameStart = Clock::RealTime();
  const auto isFrameFull = [&] {
    const double now = Clock::RealTime();
    const bool isFull = now - frameStart > yieldPeriod;
    if (isFull) frameStart = now;
    return isFull;
  };

  std::unordered_map<std::string, std::shared_ptr<Sound>> clips;
  for (const auto& clip : audioClips) {
    if (clip) clips[clip->name] = clip;
    if (isFrameFull()) co_await NextFrame();
  }
  for (const auto& entry : config->clips) {
    if (!entry) continue;
    const auto& clip = clips[entry->clip];
    if (!clip) Log::Warning("Unable to load audio clip resource \"" + entry->clip + "\".", this);
    m_effects[entry->name] = {entry, clip};
    if (isFrameFull()) co_await NextFrame();
  }
}

void AudioManager::ApplySettings() {
  LocalPrefsManager& prefs = LocalPrefsManager::instance();
  const Value environment = EnvironmentManager::instance().GetConfigValue("audio");
  if (environment["muteMusic"].ToBool()) prefs.SetMuteMusic(true);
  if (environment["muteEffects"].ToBool()) prefs.SetMuteEffects(true);
  MuteMusic(prefs.muteMusic());
  MuteEffects(prefs.muteEffects());
}

void AudioManager::MuteMusic(bool mute) {
  Mixer::SetVolume(MIXER_PARAM_MUSIC_VOLUME, mute ? VOLUME_MUTE : VOLUME_UNMUTE);
}

void AudioManager::MuteEffects(bool mute) {
  Mixer::SetVolume(MIXER_PARAM_EFFECTS_VOLUME, mute ? VOLUME_MUTE : VOLUME_UNMUTE);
}

// --- effects

const AudioManager::Effect* AudioManager::FindEffect(const std::string& clipName) const {
  if (IsNotInitialized()) return nullptr;
  const auto it = m_effects.find(clipName);
  return it == m_effects.end() ? nullptr : &it->second;
}

std::shared_ptr<AudioClipConfig> AudioManager::GetAudioClipConfig(const std::string& clipName) const {
  const Effect* effect = FindEffect(clipName);
  return effect ? effect->config : nullptr;
}

std::shared_ptr<Sound> AudioManager::GetAudioClip(const std::string& clipName) const {
  const Effect* effect = FindEffect(clipName);
  return effect ? effect->clip : nullptr;
}

void AudioManager::PlayEffect(const std::string& clipName, bool loop, bool supressWarning) {
  const auto refuse = [&](const char* reason) {
    if (!supressWarning) Log::Warning(clipName + reason, this);
  };
  if (!FindEffect(clipName)) return refuse(" does not have an audio config.");

  auto& [config, clip, lastPlayTime] = m_effects[clipName];
  if (config->minimumDelay > 0 && Clock::GameTime() - lastPlayTime < config->minimumDelay)
    return refuse(" cannot be played, not enough time has passed since last playing this sound.");
  if (!clip) return refuse(" has not been added.");

  AudioSource* source = GetAudioSource();
  if (!source) return;
  source->mixerGroup = effectsMixerGroup;
  source->clip = clip;
  source->loops = loop;
  source->SetVolume(config->volume);
  const float range = config->pitchRange;
  source->SetPitch(1 + config->pitchOffset + (range > 0 ? Random::Range(-range, range) : 0));
  source->Play();
  lastPlayTime = Clock::GameTime();
}

AudioSource* AudioManager::GetAudioSource() {
  Ref<AudioSource> source;
  if (!m_freeSources.empty()) {
    source = m_freeSources.front();
    m_freeSources.pop_front();
  } else if (m_totalSources < MAX_SOURCES) {
    source = Owner().AddComponent<AudioSource>();
    ++m_totalSources;
  } else {
    return nullptr;
  }
  source->Stop();  // the device may still be at the last of what it played before
  source->SetEnabled(true);
  m_activeSources.push_back(source);
  return source.get();
}

void AudioManager::ReleaseAudioSource(AudioSource& source) {
  if (std::erase(m_activeSources, source) == 0) return;
  source.Stop();
  source.SetEnabled(false);
  m_freeSources.push_back(source);
}

void AudioManager::OnFrame() {
  if (!initialized) return;
  for (size_t i = 0; i < m_activeSources.size();) {
    if (m_activeSources[i]->IsPlaying())
      ++i;
    else
      ReleaseAudioSource(*m_activeSources[i]);
  }
}

// --- music

AudioSource* AudioManager::GetMusicSource(MusicName musicName) const {
  switch (musicName) {
    case MusicName::None:
      return nullptr;
    case MusicName::Main:
      return mainMusicSource.get();
    case MusicName::LevelPlay:
      return levelPlayMusicSource.get();
    case MusicName::LevelWin:
      return levelWinMusicSource.get();
    case MusicName::LevelLose:
      return levelLoseMusicSource.get();
    case MusicName::TimedLevelIntro:
      return timedLevelIntroMusicSource.get();
    case MusicName::TimedLevelOutro:
      return timedLevelOutroMusicSource.get();
  }
  Log::Warning("MusicName." + std::to_string(int(musicName)) + " is not supported!", this);
  return nullptr;
}

static Tween Fade(AudioSource& source, float volume) {
  Tween::CancelAll(source.Owner());
  return Tween::Value(source.Owner(), source.Volume(), volume, AudioManager::MUSIC_FADE_DURATION,
                      [source = Ref(source)](float value) { source->SetVolume(value); });
}

void AudioManager::PlayMusic(MusicName musicName, bool fade, float time) {
  const int request = ++m_musicRequests;
  if (!fade) {
    StartMusic(musicName, time, 1);
    return;
  }
  AudioSource* fadingOut = GetMusicSource(activeMusicName);
  if (!fadingOut) {
    FadeInMusic(musicName, time);
    return;
  }
  activeMusicName = MusicName::None;
  Fade(*fadingOut, 0).OnComplete(Bound(*this, [=, this] {
    if (request == m_musicRequests) FadeInMusic(musicName, time);
  }));
}

void AudioManager::FadeInMusic(MusicName musicName, float time) {
  StartMusic(musicName, time, 0);
  if (AudioSource* source = GetMusicSource(activeMusicName)) Fade(*source, 1);
}

void AudioManager::StartMusic(MusicName musicName, float time, float volume) {
  StopActiveMusic();
  AudioSource* source = GetMusicSource(musicName);
  if (!source) return;
  activeMusicName = musicName;
  Tween::CancelAll(source->Owner());
  source->SetVolume(volume);
  source->SetPosition(time);
  source->Play();
}

void AudioManager::StopActiveMusic() {
  AudioSource* source = GetMusicSource(activeMusicName);
  if (!source) return;
  activeMusicName = MusicName::None;
  source->Stop();
  // Left silent, like one that has faded out: TurnOnExistingMusicSources may set it going again.
  Tween::CancelAll(source->Owner());
  source->SetVolume(0);
}

void AudioManager::TurnOnExistingMusicSources() {
  for (const auto& source :
       {mainMusicSource, levelPlayMusicSource, levelWinMusicSource, levelLoseMusicSource})
    if (source) source->Play();
}
