/*
 * Checks sound by recording what the mixer would play and comparing it with the test sound. The
 * level of a test sound follows from its frame number, so a recorded value shows which frame was
 * reached. World::Step moves the clock and the sources, then Mixer::Record fetches the samples,
 * and most tests depend on that order. The device tests put their own versions of two OpenAL
 * functions before the library's, or start a new process, to play through a missing sound device.
 */
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "stage/Expect.h"

namespace {

constexpr int RATE = 44100;

/// Every moment of a test sound has a level of its own, for a second at least.
float LevelAt(int64_t frame) {
  // The highest level is 32748 / 32768, so it stays below 1, and multiplying by 32768 in WavFile
  // gives back a whole number that fits 16 bits.
  return float(frame % 32749) / 32768;
}

template <class T>
void Append(std::string& bytes, T value) {
  // Writes as many bytes as the type has, in the machine's own order. WAV wants the lowest byte
  // first, so this relies on a little-endian machine, and callers must choose the type with care.
  bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

/// A WAV file with one channel.
std::string WavFile(float seconds) {
  const int frames = int(std::lround(seconds * RATE));
  std::string bytes = "RIFF";
  // The size leaves out the first 8 bytes: 36 for the rest of the header, plus 2 for each frame.
  // One second has 44100 frames and so 88200 bytes of samples.
  Append(bytes, int32_t(36 + frames * 2));
  bytes += "WAVEfmt ";
  Append(bytes, int32_t(16));
  for (int16_t value : {1, 1}) Append(bytes, value);  // plain numbers, one channel
  for (int32_t value : {RATE, RATE * 2}) Append(bytes, value);
  for (int16_t value : {2, 16}) Append(bytes, value);  // bytes and bits a frame
  bytes += "data";
  Append(bytes, int32_t(frames * 2));
  for (int i = 0; i < frames; ++i) Append(bytes, int16_t(LevelAt(i) * 32768));
  return bytes;
}

std::shared_ptr<Sound> MakeSound(const std::string& bytes, const std::string& path = "Test.wav") {
  // The function captures a copy of the bytes, so it does not depend on the caller's string. A
  // result that is no Sound becomes null through the cast.
  return std::dynamic_pointer_cast<Sound>(Assets::Make({path, "Test", [=] { return bytes; }}));
}

struct Audio : testing::Test {
  AudioSource& source = SceneObject::Create("source").AddComponent<AudioSource>();
  Audio() { Mixer::Record(0); }
  ~Audio() override {
    // The volumes belong to the mixer and not to the source, so without this one test's setting
    // would reach the next. 0 decibels is the full level.
    for (const char* parameter : {"MusicVolume", "EffectsVolume"}) Mixer::SetVolume(parameter, 0);
  }
  void Play(float seconds) {
    source.clip = MakeSound(WavFile(seconds));
    source.Play();
  }
  /// The level a tenth of a second from now: a sound that begins in its middle is faded in for a moment.
  float Hear() {
    World::Step(0);
    return Mixer::Record(0.1f).back();
  }
};

}  // namespace

TEST_F(Audio, PositionsFollowTheClock) {
  Play(2);
  World::Step(0.5);
  EXPECT_FLOAT_EQ(source.Position(), 0.5f);
  // At pitch 2, the step of 0.25 covers 0.5 seconds of sound, from 0.5 to 1. Volume 0 must not
  // hold up the position.
  source.SetPitch(2);
  source.SetVolume(0);
  World::Step(0.25);
  EXPECT_FLOAT_EQ(source.Position(), 1);
  source.Play();
  EXPECT_FLOAT_EQ(source.Position(), 1) << "one that plays goes on";

  source.Pause(true);
  World::Step(1);
  EXPECT_FALSE(source.IsPlaying());
  source.Pause(false);
  // Pausing the source ends IsPlaying, while pausing the world leaves it true. Neither lets the
  // position move.
  World::Pause(true);
  World::Step(1);
  EXPECT_TRUE(source.IsPlaying());
  World::Pause(false);
  EXPECT_FLOAT_EQ(source.Position(), 1);

  // At double pitch this would cover 1.2 seconds, but only 1 is left, so the sound ends and the
  // next Play begins at 0.
  World::Step(0.6);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_FLOAT_EQ(source.Position(), 0);
}

TEST_F(Audio, StartsWhereItIsTold) {
  struct Case {
    float position, reached;
  };
  // A position at the end, beyond it or below 0 begins at 0. So does 1.99999, which is frame
  // 88199.56 of 88200, less than a frame from the end.
  for (const Case& c : {Case{1.5f, 1.5f}, Case{2, 0}, Case{1.99999f, 0}, Case{3, 0}, Case{-1, 0}}) {
    source.Stop();
    source.clip = MakeSound(WavFile(2));
    source.SetPosition(c.position);
    source.Play();
    EXPECT_FLOAT_EQ(source.Position(), c.reached) << c.position;
    // The last of the samples recorded in 0.1 seconds is one frame before that time: from position
    // 0 it is frame 4409.
    EXPECT_NEAR(Hear(), LevelAt(int64_t((c.reached + 0.1) * RATE) - 1), 0.001f) << c.position;
  }
}

TEST_F(Audio, ASoundBegunBetweenTwoFramesKeepsItsAttack) {
  Play(1);
  World::Step(0.02);
  // Frame 4409 is expected although 0.02 seconds have passed. Skipping them would give frame 5291,
  // whose level is about 0.027 higher and far outside the tolerance.
  EXPECT_NEAR(Mixer::Record(0.1f).back(), LevelAt(RATE / 10 - 1), 0.001f);
}

TEST_F(Audio, LoopsWithoutAGapAlsoThroughLongFrames) {
  for (const float length : {1.5f, 6.2f}) {  // held in memory, and decoded while it plays
    source.Stop();
    source.loops = true;
    Play(length);
    source.SetPosition(length - 0.5f);
    const auto frames = int64_t(std::lround(length * RATE));
    Hear();
    // Playing began half a second before the end and Hear used up a tenth, so 0.4 seconds are
    // left: at 1.5 seconds the next frame is 66150 - 17640 = 48510.
    int64_t at = frames - RATE * 4 / 10;
    for (const double frame : {0.1, 1., 0.02, 1., 1., 1., 1., 1., 1.}) {
      World::Step(frame);
      const auto heard = Mixer::Record(float(frame));
      // The recording has two values a frame, one for each channel, so the index moves by two
      // while the sound moves by one frame.
      for (size_t i = 0; i < heard.size(); i += 2, ++at)
        ASSERT_NEAR(heard[i], LevelAt(at % frames), 0.001f) << length << ' ' << at;
    }
    EXPECT_TRUE(source.IsPlaying());
  }
}

TEST_F(Audio, GoesOnAfterAFrameThatOutlastedWhatWasDecoded) {
  Play(20);
  World::Step(0);
  // Four seconds without a step use up all that was decoded, so the next recording begins with
  // silence. The step inside Hear gets the sound going again.
  Mixer::Record(4);
  EXPECT_EQ(Mixer::Record(0.1f)[0], 0);
  EXPECT_GT(Hear(), 0);
}

TEST_F(Audio, GroupsHaveVolumesInDecibels) {
  source.mixerGroup = "Effects";
  source.loops = true;
  Play(2);
  const auto hear = [&](float decibels) {
    Mixer::SetVolume("EffectsVolume", decibels);
    source.SetPosition(0.5f);
    // Half a second plus the tenth that Hear records ends at frame 26459. Dividing by its level
    // leaves just the factor of the volume.
    return Hear() / LevelAt(RATE * 6 / 10 - 1);
  };
  EXPECT_NEAR(hear(0), 1, 0.001);
  EXPECT_NEAR(hear(-20), 0.1, 0.001);
  // By the formula, -80 decibels would still be 0.0001, but here it must be exact silence, and the
  // source plays on regardless.
  EXPECT_EQ(hear(-80), 0);
  EXPECT_TRUE(source.IsPlaying());
  Mixer::SetVolume("MusicVolume", -80);
  EXPECT_NEAR(hear(0), 1, 0.001);
}

TEST_F(Audio, HasMoreSourcesThanVoices) {
  source.clip = MakeSound(WavFile(1));
  for (int i = 0; i < 300; ++i) {
    auto& other = source.Owner().AddComponent<AudioSource>();
    other.clip = source.clip;
    other.Play();
  }
  // Played last, after 300 others, this source must keep its position and go on even if no voice
  // is left for it.
  source.Play();
  World::Step(0.5);
  EXPECT_FLOAT_EQ(source.Position(), 0.5f);
  EXPECT_TRUE(source.IsPlaying());
}

TEST_F(Audio, SilenceFollowsWhoIsHiddenOrDestroyed) {
  source.loops = true;
  Play(2);
  source.SetPosition(1);
  EXPECT_GT(Hear(), 0);
  source.Owner().SetActive(false);
  EXPECT_EQ(Hear(), 0);
  // Showing the object again does not resume the sound; it takes another Play.
  source.Owner().SetActive(true);
  EXPECT_FALSE(source.IsPlaying());
  source.SetPosition(1);
  source.Play();
  EXPECT_GT(Hear(), 0);
  // The source goes with its object, so the reference must not be used after this.
  source.Owner().DestroyNow();
  EXPECT_EQ(Hear(), 0);
}

TEST_F(Audio, ReportsFilesThatItCannotRead) {
  ExpectError("Broken.wav: ");
  const std::string good = WavFile(1);
  for (const std::string& bytes :
       {std::string(), std::string("no sound"), good.substr(0, 30), good.substr(0, 44)})
    EXPECT_EQ(MakeSound(bytes, "Broken.wav"), nullptr) << bytes.size();
  EXPECT_EQ(CountLogged("error: "), 4);

  ExpectError("There is no Sound \"Missing\"");
  EXPECT_EQ(Sound::Load("Missing"), nullptr);
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Audio, PlaysTheGamesOwnMusic) {
  source.clip = Sound::Load("Music_Main");
  ASSERT_TRUE(source.clip);
  EXPECT_NEAR(source.clip->Length(), 75.8, 0.1);
  source.loops = true;
  source.SetPosition(source.clip->Length() - 1);
  source.Play();
  World::Step(0);
  const auto heard = Mixer::Record(1);
  EXPECT_GT(*std::max_element(heard.begin(), heard.end()), 0.01f);
}

// --- the device

static bool g_isPlugged = true;

template <class Function>
static Function* Real(const char* name) {
  // RTLD_NEXT finds the next definition after this program's own. A plain call by name would come
  // back to the function below and never end.
  return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

// These stand before the library's own.
extern "C" ALCdevice* alcOpenDevice(const ALCchar* name) {
  return g_isPlugged ? Real<decltype(alcOpenDevice)>("alcOpenDevice")(name) : nullptr;
}
extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
  Real<decltype(alcGetIntegerv)>("alcGetIntegerv")(device, what, size, values);
  // The real function fills in the answer first; only the one about the connection is replaced, so
  // all other queries stay true.
  if (what == ALC_CONNECTED && !g_isPlugged) *values = 0;
}

TEST(AudioDevice, IsUsedAgainAfterItWasGone) {
  Clock::Drive(DateTime(2026, 1, 1));
  auto& source = SceneObject::Create("source").AddComponent<AudioSource>();
  source.loops = true;
  const auto isHeard = [] {
    // Both sounds are far shorter than three steps of 5 seconds, so only looping keeps them
    // playing.
    World::Step(5);
    ALint state = 0;
    constexpr ALuint FIRST_VOICE = 1;
    // Without a context there is no voice to ask, and the state stays 0, which counts as not
    // heard.
    if (alcGetCurrentContext()) alGetSourcei(FIRST_VOICE, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
  };
  for (const float length : {2.f, 7.f}) {  // held in memory, and decoded while it plays
    source.clip = MakeSound(WavFile(length));
    source.Play();
    EXPECT_TRUE(isHeard()) << length;
    g_isPlugged = false;
    EXPECT_FALSE(isHeard()) << length;
    g_isPlugged = true;
    EXPECT_TRUE(isHeard()) << length;
    source.Stop();
  }
  // The device goes away twice, once for each length, but the warning may appear only once.
  EXPECT_EQ(CountLogged("warning: There is no sound device"), 1);
}

// In a process of its own: the device is opened only once.
TEST(AudioDeathTest, GoesOnWithoutADevice) {
  // In this style the test program is started again for the child, so no device has been opened
  // there yet.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto play = [] {
    // Must be set before the first use of sound, because OpenAL reads it when it starts up.
    setenv("ALSOFT_DRIVERS", "none", true);
    auto& source = SceneObject::Create("source").AddComponent<AudioSource>();
    source.clip = MakeSound(WavFile(2));
    source.Play();
    World::Step(0.5);
    World::Step(0.5);
    // Expectations that fail in the child would not reach the parent, so the exit code carries the
    // result: two half seconds give position 1, and two steps without a device give one warning.
    std::exit(source.Position() == 1 && CountLogged("warning: There is no sound device") == 1 ? 0 : 1);
  };
  EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST(AudioDeathTest, TheTerminalHearsNothingOfAMissingSoundCard) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto open = [] {
    setenv("ALSOFT_DRIVERS", "alsa", true);
    Mixer::OpenDevice();
    std::exit(0);
  };
  // The matcher looks at what the child wrote to its error stream, where the ALSA library puts its
  // messages.
  EXPECT_EXIT(open(), testing::ExitedWithCode(0), testing::Not(testing::HasSubstr("ALSA lib")));
}
