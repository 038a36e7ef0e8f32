/*
 * Builds scene objects from JSON on a Stage, lets game time pass with Wait, and checks what
 * particles, a walker, a batched mesh and a video player then do. Most checks come in pairs around
 * a wait, so the lengths matter: they are chosen against a delay, a walking time or the length of
 * the film. Expected warnings are compared through the log, and drawing is checked by reading
 * pixels from a Picture.
 */
#include "content/animation/AIMovement.h"
#include "content/animation/BatchedStaticGroup.h"
#include "content/animation/ParticleSystemGroup.h"
#include "content/animation/VideoPlayerHelper.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Video.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Stage.h"

// Smoke starts by itself, while the root system and Stars wait to be told. That difference lets
// the tests tell a start by the group from a start by activation.
constexpr const char* SPARKS = R"({
  "components": { "ParticleSystemGroup": {}, "Particles": { "loops": true, "playsOnActivation": false } },
  "children": [ { "name": "Smoke", "components": { "Particles": { "loops": true } } },
                { "name": "Stars", "components": { "Particles": { "loops": true, "playsOnActivation": false } } } ] })";

TEST(ParticleSystemGroup, CollectsItsSystemsAtTheFirstPlay) {
  Stage stage;
  auto& group = *stage.Show(SPARKS).GetComponent<ParticleSystemGroup>();
  // Smoke already runs, yet the group reports that it is not playing, because it takes in its
  // systems only at the first Play.
  ASSERT_TRUE(stage.Find<Particles>("Smoke").IsPlaying());
  EXPECT_FALSE(group.IsPlaying());

  group.Play();
  for (const Particles* system : group.Owner().GetComponentsInChildren<Particles>())
    EXPECT_TRUE(system->IsPlaying());

  // The group has collected Smoke by now, so Stop and IsPlaying both have to get past a system
  // that no longer exists.
  stage.Find("Smoke").DestroyNow();
  group.Stop();
  stage.Wait(2);
  EXPECT_FALSE(group.IsPlaying());
}

TEST(ParticleSystemGroup, PlaysFreshFromItsPool) {
  Stage stage;
  stage.Provide("data/templates/TestSparks.json", SPARKS);
  auto& pools = AssetPoolManager::instance();
  pools.PrewarmAsset("TestSparks");
  auto& group = *pools.LoadComponentAsset<ParticleSystemGroup>("TestSparks");
  group.Play();
  // Play comes before the object is moved to the root, so the start has to survive the change of
  // parent. Stars does not play on activation, so its particles can only come from the group.
  group.Owner().SetParent(nullptr);
  stage.Wait(0.5f);
  EXPECT_GT(stage.Find<Particles>("Stars").Count(), 0);
}

TEST(ParticleSystemGroup, ScalesAwayAndBack) {
  Stage stage;
  auto& group = *stage.Show(SPARKS).GetComponent<ParticleSystemGroup>();
  stage.Wait(0.1f);
  // Shrinking comes first, because growing back only means something from scale 0. The comparison
  // is exact, so the animation must land on its end value within 0.7 seconds.
  for (const bool up : {false, true}) {
    group.Scale(up);
    stage.Wait(0.7f);
    EXPECT_EQ(group.Place().Scale().x, up ? 1 : 0);
  }
}

TEST(AIMovement, WalksToTheLastDestinationAtASteadyPace) {
  Stage stage;
  auto& walker = SceneObject::Create("Walker").AddComponent<AIMovement>();
  walker.Place().SetLocalPosition({});
  walker.MoveToPosition({500, 0}, 1);
  // The second call replaces the first, target and delay alike. From the origin to (-600, 800) is
  // 1000 units, which at about 700 a second takes 1.43 seconds, after a delay of 0.5. One second
  // in, the walker is therefore on its way, heading left.
  walker.MoveToPosition({-600, 800}, 0.5f);
  const double start = Clock::GameTime();
  stage.Wait(1);
  EXPECT_EQ(walker.moveDirection(), AIMovement::Direction::Left);

  stage.WaitUntil([&] { return !walker.movement(); }, "the walker to arrive");
  EXPECT_NEAR(Clock::GameTime() - start, 0.5 + 1.43, 0.06);
  EXPECT_EQ(walker.Place().LocalPosition(), (Vector2{-600, 800}));
  // Arrival resets the destination to the zero vector, so a walker at rest does not report its
  // last target.
  EXPECT_EQ(walker.destination(), Vector2());
}

TEST(BatchedStaticGroup, DrawsAllBelowItAsOneWhereItWas) {
  Stage stage({.screenSize = {200, 100}});
  auto& group = *stage
                     .Show(R"({
    "components": { "BatchedStaticGroup": {} }, "position": [20, 0],
    "children": [
      { "name": "Left", "size": [20, 20], "position": [-60, 0], "components": { "Image": { "color": "#ff0000" } } },
      { "name": "Hidden", "active": false, "size": [20, 20], "components": { "Image": { "color": "#00ff00" } } },
      { "name": "Bare", "size": [0, 0], "components": { "Image": {} } },
      { "name": "Star", "size": [20, 20], "position": [60, 0], "components": { "Image": { "sprite": "StarIcon" } } } ] })")
                     .GetComponent<BatchedStaticGroup>();
  stage.Wait(0.1f);
  // The mesh draws in place of its parts, so those are switched off. Bare has no area, adds
  // nothing to the mesh and stays active.
  for (const auto& part : group.Owner().Children())
    EXPECT_EQ(part->IsActive(), part->name == "Bare") << part->name;
  EXPECT_EQ(group.GetMesh().Parts().size(), 1u);
  EXPECT_EQ(LoggedWarnings(), std::vector<std::string>{"warning: Bad material found in batch: Star"});

  const Picture picture;
  // The screen centre is (100, 50) and the group stands 20 to the right of it. Left is at 100 + 20
  // - 60 = 60, Hidden at 120 and Star at 180. Hidden is drawn although it was inactive before
  // batching.
  EXPECT_THAT(picture.At(60, 50), Looks("#ff0000"));
  EXPECT_THAT(picture.At(120, 50), Looks("#00ff00"));
  EXPECT_THAT(picture.At(180, 50), Looks("#ffffff"));  // without its texture
}

// Members are initialized in the order they are declared, so the stage has to stay above the
// canvas that is shown on it.
struct Cinema : testing::Test {
  static constexpr const char* FILM = "data/videos/FirstWord";  // 270 by 480 pixels, 2.7 seconds

  Stage stage{{.screenSize = {400, 400}}};
  const Ref<Canvas> canvas = stage.Show(R"({ "components": { "Canvas": {} } })").GetComponent<Canvas>();
  int prepared = 0, completed = 0;

  void Play(const std::string& path, bool loops = false, bool destroysPlayer = false) {
    VideoPlayerHelper::PlayVideo(
        canvas, path, [this] { ++prepared; }, [this] { ++completed; }, loops, destroysPlayer);
  }
  VideoPlayer* Player() const { return canvas->GetComponentInChildren<VideoPlayer>(true); }
};

TEST_F(Cinema, FillsTheScreenUntilTheFilmEnds) {
  Play(FILM);
  // A Ref turns false once its object is destroyed, which the end of this test relies on; a plain
  // pointer would dangle there.
  const Ref<VideoPlayer> player = Player();
  stage.Wait(0.1f);
  EXPECT_EQ(std::pair(prepared, completed), std::pair(1, 0));
  const Picture picture;
  // Fitted by height, the film would be 225 pixels wide and leave bars at both sides of the 400
  // pixel screen. Colour at x = 1 and x = 398 shows that it is scaled to cover: 400 wide and about
  // 711 high.
  for (const int x : {1, 398}) EXPECT_THAT(picture.At(x, 200), testing::Not(Looks("#000000")));

  stage.Wait(2.8f);
  EXPECT_EQ(std::pair(prepared, completed), std::pair(1, 1));
  EXPECT_FALSE(player->IsEnabled());

  Play(FILM, /*loops=*/false, /*destroysPlayer=*/true);
  // The second film reuses the player that the first one left disabled, and only destroysPlayer
  // removes it at the end.
  EXPECT_EQ(Player(), player.get());
  stage.Wait(2.9f);
  EXPECT_FALSE(player);
  EXPECT_EQ(completed, 2);
}

TEST_F(Cinema, ALoopGoesOn) {
  Play(FILM, /*loops=*/true);
  // Seven seconds hold two full passes of 2.7 seconds, yet neither callback fires again.
  stage.Wait(7);
  EXPECT_TRUE(Player()->IsPlaying());
  EXPECT_EQ(std::pair(prepared, completed), std::pair(1, 0));
}

TEST_F(Cinema, WhatCannotBePlayedIsRefused) {
  stage.Provide("data/videos/Torn.webp", "RIFF");
  ExpectError("data/videos/Torn.webp: no WebP file");
  for (const char* path : {"", "data/videos/Unknown", "data/videos/Torn"}) Play(path);
  canvas->Owner().DestroyNow();
  Play(FILM);
  // One warning for each refusal: the empty path, the unknown file, the torn file, and the good
  // film on a destroyed canvas.
  EXPECT_EQ(LoggedWarnings().size(), 4u);
}
