#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

/// A recording: an OGG or WAV file. Short ones are held in memory, long ones decoded while they play.
class Sound : public Asset {
 public:
  float Length() const { return m_length; }  ///< seconds
  static std::shared_ptr<Sound> Load(std::string_view name);

  // For the sources that play it.
  struct Data;
  explicit Sound(std::shared_ptr<Data> data = nullptr);
  const std::shared_ptr<Data>& GetData() const { return m_data; }

  BOOST_DESCRIBE_CLASS(Sound, (Asset), (), (), ())

 private:
  std::shared_ptr<Data> m_data;
  float m_length = 0;
};

/// Plays one sound at a time. Where it stands in it follows the clock, whether anybody hears it or not: at
/// volume 0, without a sound device, or with more sources at once than the device has voices.
class AudioSource : public Component {
 public:
  std::shared_ptr<Sound> clip;
  bool loops = false;
  std::string mixerGroup = "Master";  ///< "Music" and "Effects" have volumes of their own

  void Play();  ///< one that already plays its clip goes on
  void Stop();
  void Pause(bool paused);
  bool IsPlaying() const;  ///< also at volume 0
  float Volume() const { return m_volume; }
  void SetVolume(float volume) { m_volume = volume; }
  float Pitch() const { return m_pitch; }
  void SetPitch(float pitch);
  float Position() const;           ///< seconds
  void SetPosition(float seconds);  ///< the very end means the beginning

  void OnLateFrame() override;
  void OnDeactivated() override;
  Routine OnAppPause(bool paused) override;

  BOOST_DESCRIBE_CLASS(AudioSource, (Component), (clip, loops, mixerGroup), (), (m_volume, m_pitch))

 private:
  struct Voice;
  double Reached() const;
  bool HasEnded() const;
  void Settle();
  void Hold(bool& reason, bool held);

  float m_volume = 1, m_pitch = 1;
  std::shared_ptr<Sound> m_playing;    // none while it is stopped
  double m_position = 0, m_since = 0;  // seconds into the sound, and the time at which it stood there
  bool m_paused = false, m_suspended = false;
  std::shared_ptr<Voice> m_voice;  // one of the device's, while it is heard
};

namespace Mixer {

/// "MusicVolume" and "EffectsVolume", in decibels: -80 is silent, 0 is full.
void SetVolume(const std::string& parameter, float decibels);
float Volume(const std::string& parameter);

/// What the first sound would do otherwise, and hold up its frame.
void OpenDevice();

/// For tests: what would be heard next, 44100 pairs of left and right a second. The first call must come
/// before the first sound; from then on nothing goes to the sound device.
std::vector<float> Record(float seconds);

}  // namespace Mixer
