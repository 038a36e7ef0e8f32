#pragma once

#include <string>

#include "engine/Asset.h"
#include "engine/Component.h"

/// A recording. Short ones are held in memory, long ones streamed from their file.
class Sound : public Asset {
 public:
  float Length() const { return m_length; }  ///< seconds
  static std::shared_ptr<Sound> Load(std::string_view name);

  struct Data;
  std::shared_ptr<Data> data;
  float m_length = 0;

  BOOST_DESCRIBE_CLASS(Sound, (Asset), (), (), ())
};

/// Plays one sound at a time.
class AudioSource : public Component {
 public:
  std::shared_ptr<Sound> clip;
  bool loops = false;
  std::string mixerGroup = "Master";        ///< "Music" and "Effects" have volumes of their own

  void Play();                              ///< one that already plays goes on
  void Stop();
  void Pause(bool paused);
  bool IsPlaying() const;                   ///< also at volume 0
  float Volume() const { return m_volume; }
  void SetVolume(float volume);
  float Pitch() const { return m_pitch; }
  void SetPitch(float pitch);
  float Position() const;                   ///< seconds
  void SetPosition(float seconds);          ///< the very end means the beginning

  void OnDeactivated() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(AudioSource, (Component), (clip, loops, mixerGroup), (), (m_volume, m_pitch))

 private:
  friend struct AudioDevice;
  float m_volume = 1, m_pitch = 1;
  struct Voice;
  std::shared_ptr<Voice> m_voice;
};

namespace Mixer {

/// "MusicVolume" and "EffectsVolume", in decibels: -80 is silent, 0 is full.
void SetVolume(const std::string& parameter, float decibels);
float Volume(const std::string& parameter);

}  // namespace Mixer
