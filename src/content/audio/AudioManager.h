#pragma once

#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/audio/Audio.h"
#include "foundation/managers/BaseManager.h"

/// A sound effect under the name by which the game asks for it.
struct AudioClipConfig {
  std::string name;
  std::string clip;  ///< one of the manager's clips
  float volume = 1;
  float pitchOffset = 0;   ///< added to the pitch, which is 1
  float pitchRange = 0;    ///< each play is by up to this much higher or lower
  float minimumDelay = 0;  ///< seconds from one play to the next

  BOOST_DESCRIBE_CLASS(AudioClipConfig, (), (name, clip, volume, pitchOffset, pitchRange, minimumDelay), (),
                       ())
};

struct AudioConfig {
  std::vector<std::shared_ptr<AudioClipConfig>> clips;

  BOOST_DESCRIBE_CLASS(AudioConfig, (), (clips), (), ())
};

enum class MusicName { None, Main, LevelPlay, LevelWin, LevelLose, TimedLevelIntro, TimedLevelOutro };
BOOST_DESCRIBE_ENUM(MusicName, None, Main, LevelPlay, LevelWin, LevelLose, TimedLevelIntro, TimedLevelOutro)

/// Plays sound effects by name and one music track at a time. The template "AudioManager" has its clips and
/// tracks.
class AudioManager : public BaseManager<AudioManager> {
 public:
  static constexpr float VOLUME_MUTE = -80, VOLUME_UNMUTE = 0;  // decibels
  static constexpr float MUSIC_FADE_DURATION = 1;               // seconds
  static constexpr int MAX_SOURCES = 12;
  static constexpr const char* MIXER_PARAM_MUSIC_VOLUME = "MusicVolume";
  static constexpr const char* MIXER_PARAM_EFFECTS_VOLUME = "EffectsVolume";

  std::string effectsMixerGroup = "Effects";
  float yieldPeriod = 0.03f;  ///< real seconds after which Initialize lets a frame pass
  std::vector<std::shared_ptr<Sound>> audioClips;
  /// Each on an object of its own, which is what its fades belong to.
  Ref<AudioSource> mainMusicSource, levelPlayMusicSource, levelWinMusicSource, levelLoseMusicSource,
      timedLevelIntroMusicSource, timedLevelOutroMusicSource;
  MusicName activeMusicName = MusicName::None;  ///< the track that plays or fades in; for others to read

  Routine Initialize();

  void PlayEffect(const std::string& clipName, bool loop = false, bool supressWarning = false);
  std::shared_ptr<AudioClipConfig> GetAudioClipConfig(const std::string& clipName) const;
  std::shared_ptr<Sound> GetAudioClip(const std::string& clipName) const;
  /// Lends a source for an effect; null when all are busy. It is taken back when it has played.
  AudioSource* GetAudioSource();
  void ReleaseAudioSource(AudioSource& source);

  /// Begins at `time`, in seconds. With `fade` the active track fades out first. The last track asked for
  /// wins, whatever is still fading.
  void PlayMusic(MusicName musicName, bool fade, float time);
  void StopActiveMusic();
  /// Sets all tracks going but those of timed levels. Only the active one is heard.
  void TurnOnExistingMusicSources();
  AudioSource* GetMusicSource(MusicName musicName) const;

  void MuteMusic(bool mute);
  void MuteEffects(bool mute);

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(AudioManager, (BaseManager),
                       (effectsMixerGroup, yieldPeriod, audioClips, mainMusicSource, levelPlayMusicSource,
                        levelWinMusicSource, levelLoseMusicSource, timedLevelIntroMusicSource,
                        timedLevelOutroMusicSource, Initialize),
                       (), ())

 private:
  struct Effect {
    std::shared_ptr<AudioClipConfig> config;
    std::shared_ptr<Sound> clip;  // none when the manager has no such clip
    double lastPlayTime = -1e9;   // game time
  };

  Routine AddEffects(std::shared_ptr<AudioConfig> config);
  void ApplySettings();
  const Effect* FindEffect(const std::string& clipName) const;
  void StartMusic(MusicName musicName, float time, float volume);
  void FadeInMusic(MusicName musicName, float time);

  std::unordered_map<std::string, Effect> m_effects;
  std::vector<Ref<AudioSource>> m_activeSources;
  std::deque<Ref<AudioSource>> m_freeSources;
  int m_totalSources = 0;
  int m_musicRequests = 0;
};
