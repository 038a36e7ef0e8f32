#include "engine/audio/Audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <sndfile.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(Sound)
REGISTER_TYPE(AudioSource)

namespace {

constexpr float LONGEST_IN_MEMORY = 5;  // seconds
constexpr int HIGHEST_RATE = 384000;    // a few bytes could otherwise ask for gigabytes
constexpr float SILENCE = -80;          // decibels

// Long sounds are decoded ahead into these. All but the one that plays outlast a frame that takes a second.
constexpr int BUFFERS = 6;
constexpr float BUFFER_LENGTH = 0.25f;  // seconds

/// Left and right in turn, also of files with one channel: devices play those more softly.
using Samples = std::vector<int16_t>;

// --- sound files

/// Reads a sound file that is held in memory, piece by piece.
class Decoder {
 public:
  /// Throws a runtime_error with the reason when it can't be read.
  explicit Decoder(const std::string& file) : m_bytes(file) {
    static SF_VIRTUAL_IO io{Size, Seek, Read, nullptr, Tell};
    m_file.reset(sf_open_virtual(&io, SFM_READ, &m_info, this));
    if (!m_file) throw std::runtime_error(sf_strerror(nullptr));
    if (m_info.channels > 2) throw std::runtime_error("It has more than two channels.");
    if (m_info.samplerate > HIGHEST_RATE) throw std::runtime_error("It has too many samples a second.");
  }
  Decoder(const Decoder&) = delete;

  int Rate() const { return m_info.samplerate; }
  int64_t Frames() const { return m_info.frames; }
  void GoTo(int64_t frame) { sf_seek(m_file.get(), frame, SF_SEEK_SET); }

  /// Fewer than wanted at the end, unless it goes on from the beginning there.
  Samples Decode(int64_t frames, bool loops) {
    Samples samples;
    samples.reserve(frames * 2);
    std::vector<float> piece(frames * m_info.channels);
    bool rewound = false;
    for (int64_t missing = frames; missing > 0;) {
      const int64_t read = sf_readf_float(m_file.get(), piece.data(), missing);
      for (int64_t i = 0; i < read * m_info.channels; ++i)
        samples.insert(samples.end(), 3 - m_info.channels, ToSample(piece[i]));
      missing -= read;
      if (missing == 0 || !loops || (read == 0 && rewound)) break;
      rewound = true;
      GoTo(0);
    }
    return samples;
  }

 private:
  static int16_t ToSample(float value) { return int16_t(std::lround(std::clamp(value, -1.f, 1.f) * 32767)); }

  static Decoder& Self(void* self) { return *static_cast<Decoder*>(self); }
  static sf_count_t Size(void* self) { return sf_count_t(Self(self).m_bytes.size()); }
  static sf_count_t Tell(void* self) { return Self(self).m_at; }
  static sf_count_t Seek(sf_count_t offset, int from, void* self) {
    const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? Tell(self) : Size(self);
    return Self(self).m_at = std::clamp<sf_count_t>(start + offset, 0, Size(self));
  }
  static sf_count_t Read(void* to, sf_count_t count, void* self) {
    const sf_count_t read = std::min(count, Size(self) - Tell(self));
    std::copy_n(Self(self).m_bytes.data() + Tell(self), read, static_cast<char*>(to));
    Self(self).m_at += read;
    return read;
  }

  struct Close {
    void operator()(SNDFILE* file) const { sf_close(file); }
  };
  const std::string& m_bytes;
  sf_count_t m_at = 0;
  SF_INFO m_info{};
  std::unique_ptr<SNDFILE, Close> m_file;
};

// --- the device

class Device {
 public:
  Device(ALCdevice* device, const ALCint* attributes)
      : m_device(device), m_context(device ? alcCreateContext(device, attributes) : nullptr) {
    alcMakeContextCurrent(m_context);
  }
  ~Device() {
    alcMakeContextCurrent(nullptr);
    if (m_context) alcDestroyContext(m_context);
    if (m_device) alcCloseDevice(m_device);
  }
  ALCdevice* Get() const { return m_device; }
  bool IsConnected() const {
    ALCint connected = 0;
    if (m_context) alcGetIntegerv(m_device, ALC_CONNECTED, 1, &connected);
    return connected;
  }

 private:
  ALCdevice* m_device;
  ALCcontext* m_context;
};

/// Its voices and buffers go with it: the next device gives their numbers anew.
std::shared_ptr<Device> g_device;

/// While it lives, nothing is written to the terminal: drivers tell it at length that there is no sound card.
class Hush {
 public:
  Hush() {
    const int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    close(nowhere);
  }
  Hush(const Hush&) = delete;
  ~Hush() {
    dup2(m_terminal, STDERR_FILENO);
    close(m_terminal);
  }

 private:
  const int m_terminal = dup(STDERR_FILENO);
};

ALCdevice* OpenUsualDevice() {
  const Hush hush;
  return alcOpenDevice(nullptr);
}

/// Opens it when it is first asked for, and looks again now and then while there is none: headphones are
/// unplugged and plugged.
bool HasDevice() {
  constexpr double BETWEEN_LOOKS = 3;  // seconds
  static double nextLook = 0;
  if (g_device && g_device->IsConnected()) return true;
  if (Clock::RealTime() < nextLook) return false;

  g_device.reset();
  g_device = std::make_shared<Device>(OpenUsualDevice(), nullptr);
  if (g_device->IsConnected()) return true;
  if (nextLook == 0) Log::Warning("There is no sound device; the game goes on without sound.");
  nextLook = Clock::RealTime() + BETWEEN_LOOKS;
  return false;
}

void Fill(ALuint buffer, const Samples& samples, int rate) {
  alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * sizeof(int16_t)), rate);
}

}  // namespace

// --- sounds

struct Sound::Data {
  const std::shared_ptr<const std::string> file;
  int64_t frames = 0;
  int rate = 0;  // frames a second

  /// Throws a runtime_error with the reason when the file can't be read.
  explicit Data(std::string bytes) : file(std::make_shared<const std::string>(std::move(bytes))) {
    Decoder decoder(*file);
    frames = decoder.Frames();
    rate = decoder.Rate();
    if (decoder.Decode(1, false).empty()) throw std::runtime_error("It holds no sound.");
    if (!IsLong()) DecodeAll();
  }
  ~Data() {
    if (!m_device.expired()) alDeleteBuffers(1, &m_buffer);
  }

  bool IsLong() const { return frames > LONGEST_IN_MEMORY * rate; }

  /// All of a short one.
  ALuint GetBuffer() {
    if (!m_device.expired()) return m_buffer;
    if (!m_samples) DecodeAll();
    alGenBuffers(1, &m_buffer);
    Fill(m_buffer, m_samples.Take(), rate);
    m_device = g_device;
    return m_buffer;
  }

 private:
  void DecodeAll() {
    m_samples =
        Background::Run([file = file, frames = frames] { return Decoder(*file).Decode(frames, false); });
  }

  Job<Samples> m_samples;  // until a device has them
  std::weak_ptr<Device> m_device;
  ALuint m_buffer = 0;  // of that device
};

static std::shared_ptr<Sound> MakeSound(const AssetFile& file) {
  return std::make_shared<Sound>(std::make_shared<Sound::Data>(file.read()));
}

static const Assets::Registration g_ogg{".ogg", MakeSound}, g_wav{".wav", MakeSound};

Sound::Sound(std::shared_ptr<Data> data)
    : m_data(std::move(data)), m_length(m_data ? float(m_data->frames) / float(m_data->rate) : 0) {}

std::shared_ptr<Sound> Sound::Load(std::string_view name) {
  return Assets::Require<Sound>(name);
}

// --- the mixer

void Mixer::OpenDevice() {
  HasDevice();
}

std::vector<float> Mixer::Record(float seconds) {
  constexpr int RATE = 44100;
  static const auto open =
      LPALCLOOPBACKOPENDEVICESOFT(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
  static const auto render = LPALCRENDERSAMPLESSOFT(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
  if (!g_device) {
    const ALCint attributes[][2] = {{ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT},
                                    {ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT},
                                    {ALC_FREQUENCY, RATE},
                                    {0, 0}};
    g_device = std::make_shared<Device>(open(nullptr), attributes[0]);
  }
  std::vector<float> heard(size_t(std::lround(seconds * RATE)) * 2);
  render(g_device->Get(), heard.data(), ALCsizei(heard.size() / 2));
  return heard;
}

static std::map<std::string, float> g_decibels;  // by parameter

void Mixer::SetVolume(const std::string& parameter, float decibels) {
  g_decibels[parameter] = decibels;
}

float Mixer::Volume(const std::string& parameter) {
  const auto it = g_decibels.find(parameter);
  return it == g_decibels.end() ? 0 : it->second;
}

static float GainOf(const std::string& mixerGroup) {
  const float decibels = Mixer::Volume(mixerGroup + "Volume");
  return decibels <= SILENCE ? 0 : std::pow(10.f, std::min(decibels, 0.f) / 20);
}

// --- what is heard

/// One of the device's voices, from its loan to its return.
struct AudioSource::Voice {
  const std::weak_ptr<Device> device = g_device;
  std::shared_ptr<Sound::Data> sound;
  ALuint source = 0;
  std::unique_ptr<Decoder> decoder;  // of a long sound, with the buffers that it fills in turn
  ALuint buffers[BUFFERS] = {};

  /// None when all voices of the device are in use.
  static std::shared_ptr<Voice> Borrow(std::shared_ptr<Sound::Data> sound, double position, bool loops) {
    ALuint source = 0;
    alGenSources(1, &source);
    if (!source) return nullptr;
    return std::make_shared<Voice>(std::move(sound), source, std::llround(position * sound->rate), loops);
  }

  Voice(std::shared_ptr<Sound::Data> played, ALuint source, int64_t frame, bool loops)
      : sound(std::move(played)), source(source) {
    if (sound->IsLong()) {
      decoder = std::make_unique<Decoder>(*sound->file);
      decoder->GoTo(frame);
      alGenBuffers(BUFFERS, buffers);
      for (ALuint buffer : buffers) Queue(buffer, loops);
    } else {
      alSourcei(source, AL_BUFFER, ALint(sound->GetBuffer()));
      alSourcei(source, AL_SAMPLE_OFFSET, ALint(frame));
    }
  }
  ~Voice() {
    if (device.expired()) return;
    alDeleteSources(1, &source);
    if (decoder) alDeleteBuffers(BUFFERS, buffers);
  }

  void Queue(ALuint buffer, bool loops) {
    const Samples samples = decoder->Decode(int64_t(BUFFER_LENGTH * float(sound->rate)), loops);
    if (samples.empty()) return;
    Fill(buffer, samples, sound->rate);
    alSourceQueueBuffers(source, 1, &buffer);
  }

  ALint Get(ALenum value) const {
    ALint result = 0;
    alGetSourcei(source, value, &result);
    return result;
  }
  bool IsSounding() const { return Get(AL_SOURCE_STATE) == AL_PLAYING; }

  void Follow(float gain, float pitch, bool loops) {
    alSourcef(source, AL_GAIN, gain);
    alSourcef(source, AL_PITCH, pitch);
    if (decoder)
      Refill(loops);
    else
      alSourcei(source, AL_LOOPING, loops);

    // A frame that outlasts what was decoded ahead stops a long sound.
    const ALint state = Get(AL_SOURCE_STATE);
    const bool ranDry = decoder && state == AL_STOPPED && Get(AL_BUFFERS_QUEUED) > 0;
    if (state == AL_INITIAL || ranDry) alSourcePlay(source);
  }

  void Refill(bool loops) {
    for (int played = Get(AL_BUFFERS_PROCESSED); played > 0; --played) {
      ALuint buffer = 0;
      alSourceUnqueueBuffers(source, 1, &buffer);
      Queue(buffer, loops);
    }
  }
};

// --- sources

void AudioSource::Play() {
  if (!clip || !IsActive()) return;
  Pause(false);
  if (IsPlaying() && m_playing == clip) return;
  if (m_playing) Stop();
  m_playing = clip;
  m_since = Clock::UnscaledTime();
}

void AudioSource::Stop() {
  m_playing.reset();
  m_voice.reset();
  m_position = 0;
}

void AudioSource::Pause(bool paused) {
  Hold(m_paused, paused);
}

Routine AudioSource::OnAppPause(bool paused) {
  Hold(m_suspended, paused);
  return {};
}

void AudioSource::Hold(bool& reason, bool held) {
  Settle();
  reason = held;
  if (held) m_voice.reset();
}

bool AudioSource::IsPlaying() const {
  return m_playing && !m_paused && !HasEnded();
}
bool AudioSource::HasEnded() const {
  return m_playing && !loops && Reached() >= m_playing->Length();
}

double AudioSource::Reached() const {
  if (!m_playing || m_paused || m_suspended) return m_position;
  const double reached = m_position + (Clock::UnscaledTime() - m_since) * m_pitch;
  return loops ? std::fmod(reached, m_playing->Length()) : reached;
}

void AudioSource::Settle() {
  m_position = Reached();
  m_since = Clock::UnscaledTime();
}

float AudioSource::Position() const {
  return HasEnded() ? 0 : float(Reached());
}

void AudioSource::SetPosition(float seconds) {
  if (HasEnded()) Stop();
  const auto& sound = m_playing ? m_playing : clip;
  const bool isEnd = sound && seconds > sound->Length() - 0.001f;
  m_position = isEnd ? 0 : std::max(seconds, 0.f);
  m_since = Clock::UnscaledTime();
  m_voice.reset();
}

void AudioSource::SetPitch(float pitch) {
  Settle();
  m_pitch = std::max(pitch, 0.f);
}

void AudioSource::OnLateFrame() {
  if (!m_playing) return;
  const double unheardSince = m_position;  // the beginning of a sound is not to be missed
  Settle();

  const float gain = m_volume * GainOf(mixerGroup);
  const bool isHeard = gain > 0 && !m_paused && !m_suspended && HasDevice();
  if (m_voice && (!isHeard || m_voice->device.expired())) m_voice.reset();
  if (isHeard && !m_voice && !HasEnded()) m_voice = Voice::Borrow(m_playing->GetData(), unheardSince, loops);
  if (m_voice) m_voice->Follow(gain, m_pitch, loops);

  // The device is a little behind the clock: the voice may still have the last of the sound to play.
  if (HasEnded() && !(m_voice && m_voice->IsSounding())) Stop();
}

void AudioSource::OnDeactivated() {
  Stop();
  m_paused = m_suspended = false;
}
