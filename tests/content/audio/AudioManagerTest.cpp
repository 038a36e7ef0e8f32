/*
 * Plays effects and music through AudioManager and reads the outcome from its AudioSource
 * components. Effects use sources on the manager's own object, which are added on demand and used
 * again once free; each music track has a source on a child object. Effects need Initialize, which
 * loads the clips, while the music tests run without it. Since fades and delays take time, most
 * tests check state at chosen moments between waits.
 */
#include <set>

#include "content/audio/AudioManager.h"
#include "engine/core/Clock.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Each entry serves one case: a fixed pitch offset, a random pitch range, a minimum delay, an
// empty entry, and a clip that cannot be loaded. Hush, used below, is left out on purpose so that
// it has no entry.
constexpr const char* EFFECTS = R"({ "clips": [
  { "name": "Tap", "clip": "Sound_Button", "volume": 0.5, "pitchOffset": 0.25 },
  { "name": "Pop", "clip": "Sound_Bubble", "pitchRange": 0.1 },
  { "name": "Coin", "clip": "Sound_Coin", "minimumDelay": 0.5 },
  null,
  { "name": "Roar", "clip": "Sound_Lion" } ] })";

struct GameAudio : testing::Test {
  Stage stage;
  AudioManager& audio = *stage.Show(R"({ "template": "AudioManager" })").GetComponent<AudioManager>();

  // Null keeps the AudioConfig already in place, and a text replaces it for this test. The
  // environment is initialized first because its audio section takes part in the starting mute
  // state.
  void Initialize(const char* config = nullptr) {
    if (config) stage.Provide("data/config/AudioConfig.json", config);
    EnvironmentManager::instance().Initialize();
    const RoutineHandle start = audio.StartRoutine(audio.Initialize());
    stage.WaitUntil([&] { return !start.IsRunning(); }, "the sounds");
  }
  // Only the manager's own object is asked, so music sources on its children are not counted.
  std::vector<AudioSource*> Sources() const { return audio.Owner().GetComponents<AudioSource>(); }
  // A track that has faded out may keep playing at volume 0, so being heard takes both a running
  // source and some volume.
  std::vector<std::string> TracksHeard() const {
    std::vector<std::string> names;
    for (const auto& track : audio.Owner().Children()) {
      const auto& source = *track->GetComponent<AudioSource>();
      if (source.IsPlaying() && source.Volume() > 0) names.push_back(track->name);
    }
    return names;
  }
};

}  // namespace

TEST_F(GameAudio, EveryEffectThatTheGameAsksForHasAClip) {
  Initialize();
  std::vector<std::string> names = {"UI_DialogShow",
                                    "UI_DialogClose",
                                    "UI_HomeScreenPage",
                                    "UI_LockPress",
                                    "UI_UnlockPress",
                                    "Toaster",
                                    "Plate_ValidSpell",
                                    "Plate_InvalidSpell",
                                    "Plate_ShuffleLetters",
                                    "Plate_Reroll",
                                    "Level_Hint",
                                    "Mechanic_armor",
                                    "Collect_Objective",
                                    "Collect_Trophy",
                                    "Collect_Inbox",
                                    "Purchase_Upgrade",
                                    "EmojiDisappear",
                                    "Doober_Resource_Premium",
                                    "TimedCrossLevelScreen_Intro",
                                    "TimedCrossLevelScreen_Outro"};
  for (const char* mechanic :
       {"KeyCrossMechanic", "ResourceCrossMechanic_Premium", "RewardBlitzWordMechanic",
        "AddMovePuzzleSlotMechanic", "PointObstaclePuzzleSlotMechanic", "MultiplyTileScorePuzzleSlotMechanic",
        "ContainerPuzzleSlotMechanic", "PuzzleRowTriggerMechanicsScreenMechanic",
        "PuzzleSlotTriggerMechanicsScreenMechanic"})
    names.push_back(std::string("Mechanic_Triggered_") + mechanic);
  // Both ends are included, so Plate_Letter_ runs from 0 to 8 and gives nine names, while the
  // other series start at 1.
  const std::tuple<std::string, int, int> series[] = {{"Plate_Letter_", 0, 8},
                                                      {"Level_Combo_", 1, 8},
                                                      {"Level_RankEarned_", 1, 3},
                                                      {"Level_CompleteRank_", 1, 3}};
  for (const auto& [prefix, first, last] : series)
    for (int i = first; i <= last; ++i) names.push_back(prefix + std::to_string(i));
  for (const std::string& name : names) EXPECT_TRUE(audio.GetAudioClip(name)) << name;

  // The second half goes the other way, from the document to the clips: each entry needs a name of
  // its own and a clip that is not empty.
  std::set<std::string> seen;
  for (const auto& entry : ConfigManager::instance().GetConfig<AudioConfig>("config", "AudioConfig")->clips) {
    EXPECT_TRUE(seen.insert(entry->name).second) << entry->name;
    EXPECT_GT(audio.GetAudioClip(entry->name)->Length(), 0) << entry->name;
  }
  for (const MusicName track :
       {MusicName::Main, MusicName::LevelPlay, MusicName::TimedLevelIntro, MusicName::TimedLevelOutro})
    EXPECT_GT(audio.GetMusicSource(track)->clip->Length(), 1);
}

TEST_F(GameAudio, AnEffectPlaysAsConfiguredAndItsSourceIsUsedAgain) {
  Initialize(EFFECTS);
  audio.PlayEffect("Tap");
  const AudioSource& source = *Sources().at(0);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_EQ(source.mixerGroup, "Effects");
  EXPECT_EQ(source.Volume(), 0.5f);
  // The offset is added to the normal pitch: 1 + 0.25 = 1.25.
  EXPECT_EQ(source.Pitch(), 1.25f);

  std::set<float> pitches;
  for (int i = 0; i < 10; ++i) {
    // A source disables itself when its sound ends. Waiting for that lets each Pop take over the
    // same source, which is why only one exists after eleven effects.
    stage.WaitUntil([&] { return !source.IsEnabled(); }, "the source to be free");
    audio.PlayEffect("Pop");
    // The range of 0.1 allows 0.9 to 1.1; the small extra leaves room for rounding at the ends.
    EXPECT_NEAR(source.Pitch(), 1, 0.1001f);
    pitches.insert(source.Pitch());
  }
  EXPECT_GT(pitches.size(), 1u);
  EXPECT_EQ(Sources().size(), 1u);
}

TEST_F(GameAudio, TheThirteenthEffectAtOnceIsDroppedSilently) {
  Initialize(EFFECTS);
  // These sounds are started so that they go on. After three seconds all twelve sources are still
  // taken, and Pop can neither reuse one nor add a thirteenth.
  for (int i = 0; i < 12; ++i) audio.PlayEffect("Tap", true);
  stage.Wait(3);
  // Initialize has already warned about Sound_Lion, which would spoil the check for silence.
  ForgetLogged();
  audio.PlayEffect("Pop");
  EXPECT_EQ(Sources().size(), 12u);
  for (const AudioSource* source : Sources()) EXPECT_EQ(source->clip->name, "Sound_Button");
  EXPECT_THAT(LoggedLines(), IsEmpty());
}

TEST_F(GameAudio, RefusesRepeatsAndUnknownEffects) {
  Initialize(EFFECTS);
  EXPECT_TRUE(HasLogged(R"(warning: Unable to load audio clip resource "Sound_Lion".)"));
  ForgetLogged();
  audio.PlayEffect("Coin", true);
  stage.Wait(0.2f);
  // The quiet round comes first and must leave no trace, so the three warnings below all belong to
  // the second round.
  for (const bool quiet : {true, false})
    for (const char* name : {"Coin", "Roar", "Hush"}) audio.PlayEffect(name, false, quiet);
  // Now 0.6 seconds have passed since Coin played, more than its delay of 0.5, but only 0.4 since
  // it was refused. It plays, so a refusal does not restart the delay. The first Coin still
  // sounds, hence two sources.
  stage.Wait(0.4f);
  audio.PlayEffect("Coin");
  EXPECT_EQ(Sources().size(), 2u);
  EXPECT_THAT(
      LoggedLines(),
      ElementsAre("warning: Coin cannot be played, not enough time has passed since last playing this sound.",
                  "warning: Roar has not been added.", "warning: Hush does not have an audio config."));
}

TEST_F(GameAudio, StaysUninitializedWithoutItsDocument) {
  ExpectError("");
  Initialize("");
  EXPECT_TRUE(HasLogged("error: Unable to load resources config."));
  // Before a successful Initialize an effect only warns, and no source is added for it.
  audio.PlayEffect("UI_DialogShow");
  EXPECT_TRUE(HasLogged("warning: AudioManager is not initialized yet."));
  EXPECT_THAT(Sources(), IsEmpty());
}

TEST_F(GameAudio, StartsMutedByTheEnvironmentOrByThePlayer) {
  // The environment mutes the music and the player's preference the effects. Either is enough,
  // even though the environment explicitly leaves effects on.
  stage.Amend("data/config/environment.json", R"({ "audio": { "muteMusic": true, "muteEffects": false } })");
  LocalPrefsManager::instance().SetMuteEffects(true);
  // Setting the volume to 0 beforehand means that the -80 below must come from Initialize.
  Mixer::SetVolume("EffectsVolume", 0);
  Initialize();
  // The environment's choice also ends up in the player's preferences, not just in the mixer.
  EXPECT_TRUE(LocalPrefsManager::instance().muteMusic());
  EXPECT_EQ(Mixer::Volume("MusicVolume"), -80);
  EXPECT_EQ(Mixer::Volume("EffectsVolume"), -80);
}

TEST_F(GameAudio, AnAnimationStatePlaysItsSound) {
  Initialize(EFFECTS);
  // Both behaviours run when the state is entered. Hush has no entry in the document, but a state
  // asks quietly, so no warning names it.
  stage.Provide("data/animations/TestChime.json", R"({ "states": { "Ring": { "behaviours": [
    { "$type": "PlaySoundOnStateEnter", "audioClipName": "Coin" },
    { "$type": "PlaySoundOnStateEnter", "audioClipName": "Hush" } ] } } })");
  stage.Show(R"({ "components": { "Animator": { "controller": "TestChime" } } })");
  stage.Wait(0.05f);
  EXPECT_EQ(Sources().at(0)->clip->name, "Sound_Coin");
  EXPECT_FALSE(HasLogged("Hush"));
}

TEST_F(GameAudio, MusicFadesOutThenInEvenWhileTheGameStandsStill) {
  // With game time stopped, a fade that followed the game clock would stay where it began.
  Clock::SetTimeScale(0);
  audio.PlayMusic(MusicName::TimedLevelIntro, false, 0);
  // The last argument is the position to start from, in seconds. A fade takes one second out and
  // one second in: after 0.5 the old track is at half volume, and after 1.5 the new one is at half
  // volume and at 12 + 0.5 = 12.5.
  audio.PlayMusic(MusicName::TimedLevelOutro, true, 12);
  // While the old track fades out, no track counts as active; the new name is set once its own
  // part begins.
  EXPECT_EQ(audio.activeMusicName, MusicName::None);
  stage.Wait(0.5f);
  EXPECT_NEAR(audio.timedLevelIntroMusicSource->Volume(), 0.5f, 0.05f);
  stage.Wait(1);
  EXPECT_EQ(audio.activeMusicName, MusicName::TimedLevelOutro);
  EXPECT_NEAR(audio.timedLevelOutroMusicSource->Volume(), 0.5f, 0.05f);
  EXPECT_NEAR(audio.timedLevelOutroMusicSource->Position(), 12.5f, 0.05f);
  EXPECT_TRUE(audio.timedLevelIntroMusicSource->IsPlaying());
  EXPECT_THAT(TracksHeard(), ElementsAre("TimedLevelOutro"));
}

TEST_F(GameAudio, FadingToTheActiveTrackBeginsItAnew) {
  audio.PlayMusic(MusicName::Main, false, 8);
  audio.PlayMusic(MusicName::Main, true, 2);
  stage.Wait(2.5f);
  EXPECT_EQ(audio.mainMusicSource->Volume(), 1);
  // Main fades out for one second, starts again at 2 and plays for the remaining 1.5 seconds,
  // which gives 3.5. Without the restart it would be past 10.
  EXPECT_NEAR(audio.mainMusicSource->Position(), 3.5f, 0.05f);

  // Fading to None has only the fade out, so just over one second is enough.
  audio.PlayMusic(MusicName::None, true, 0);
  stage.Wait(1.1f);
  EXPECT_THAT(TracksHeard(), IsEmpty());
}

TEST_F(GameAudio, TheLastTrackAskedForWins) {
  for (const bool fade : {true, false})
    for (const auto& [last, name] :
         {std::pair{MusicName::TimedLevelIntro, "TimedLevelIntro"}, {MusicName::Main, "Main"}}) {
      audio.PlayMusic(MusicName::Main, false, 0);
      audio.PlayMusic(MusicName::LevelPlay, true, 0);
      stage.Wait(0.3f);
      // At 0.3 seconds the fade to LevelPlay is still on its way out. The new request has to
      // cancel it, or LevelPlay would come in later and be heard as well. The last round asks for
      // Main itself, the track being faded out.
      audio.PlayMusic(last, fade, 0);
      stage.Wait(2.5f);
      EXPECT_THAT(TracksHeard(), ElementsAre(name));
    }
}

TEST_F(GameAudio, TurningOnAllTracksLeavesOnlyTheActiveOneHeard) {
  audio.PlayMusic(MusicName::TimedLevelOutro, true, 0);
  audio.PlayMusic(MusicName::LevelPlay, false, 0);
  audio.PlayMusic(MusicName::Main, false, 0);
  audio.TurnOnExistingMusicSources();
  // Two seconds would let the fade to TimedLevelOutro finish if the later requests had not ended
  // it. LevelPlay, asked for earlier, runs unheard, while TimedLevelIntro was not asked for and
  // stays off.
  stage.Wait(2);
  EXPECT_TRUE(audio.levelPlayMusicSource->IsPlaying());
  EXPECT_FALSE(audio.timedLevelIntroMusicSource->IsPlaying());
  EXPECT_THAT(TracksHeard(), ElementsAre("Main"));

  // An unsupported track is reported, and the music that was playing falls silent all the same.
  audio.PlayMusic(MusicName(9), false, 0);
  EXPECT_TRUE(HasLogged("warning: MusicName.9 is not supported!"));
  EXPECT_THAT(TracksHeard(), IsEmpty());
}

TEST(AudioAtStartUp, IsThatOfTheFirstSceneAndReadyToPlay) {
  Stage stage;
  // The manager here comes with the first scene rather than from the fixture, so this covers the
  // real start: clips loaded and the main track running without a call from the test.
  stage.Start();
  EXPECT_TRUE(AudioManager::instance().GetAudioClip("UI_DialogShow"));
  EXPECT_TRUE(AudioManager::instance().mainMusicSource->IsPlaying());
}
