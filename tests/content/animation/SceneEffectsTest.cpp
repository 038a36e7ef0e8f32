#include "content/animation/AIMovement.h"
#include "content/animation/ParticleSystemGroup.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

constexpr const char* SPARKS = R"({
  "components": { "ParticleSystemGroup": {}, "Particles": { "loops": true, "playsOnActivation": false } },
  "children": [ { "name": "Smoke", "components": { "Particles": { "loops": true } } },
                { "name": "Stars", "components": { "Particles": { "loops": true, "playsOnActivation": false } } } ] })";

TEST(ParticleSystemGroup, CollectsItsSystemsAtTheFirstPlay) {
  Stage stage;
  auto& group = *stage.Show(SPARKS).GetComponent<ParticleSystemGroup>();
  ASSERT_TRUE(stage.Find<Particles>("Smoke").IsPlaying());
  EXPECT_FALSE(group.IsPlaying());

  group.Play();
  for (const Particles* system : group.Owner().GetComponentsInChildren<Particles>())
    EXPECT_TRUE(system->IsPlaying());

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
  group.Owner().SetParent(nullptr);
  stage.Wait(0.5f);
  EXPECT_GT(stage.Find<Particles>("Stars").Count(), 0);
}

TEST(ParticleSystemGroup, ScalesAwayAndBack) {
  Stage stage;
  auto& group = *stage.Show(SPARKS).GetComponent<ParticleSystemGroup>();
  stage.Wait(0.1f);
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
  walker.MoveToPosition({-600, 800}, 0.5f);
  const double start = Clock::GameTime();
  stage.Wait(1);
  EXPECT_EQ(walker.moveDirection(), AIMovement::Direction::Left);

  stage.WaitUntil([&] { return !walker.movement(); }, "the walker to arrive");
  EXPECT_NEAR(Clock::GameTime() - start, 0.5 + 1.43, 0.06);
  EXPECT_EQ(walker.Place().LocalPosition(), (Vector2{-600, 800}));
  EXPECT_EQ(walker.destination(), Vector2());
}
