/*
 * Checks the story pictures, comics and captions against the game's real progression, and the
 * narrator's faces besides. The story tests walk through the stages from the first position to the
 * last valid one, show the scene prefab on a canvas of its own and play its animator states. They
 * then read which numbered things are active, how opaque the comic is and whether the tap guard is
 * up. The stage has to be started before the progression is read.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include <set>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Animator.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/home/HomeScreenScene.h"
#include "ui/narrator/ComicsPanel.h"

using testing::IsEmpty;

namespace {

class StoryArt : public testing::Test {
 protected:
  // Begins at a default position, which is the first stage, and follows the progression until it
  // yields an invalid one. The result is in playing order.
  static std::vector<ProgressionPosition> AllStages() {
    const auto& progression = ProgressionManager::instance();
    std::vector<ProgressionPosition> stages;
    for (ProgressionPosition at; progression.IsValidProgressionLevel(at.world, at.scene, at.stage);
         at = progression.GetNextPosition(at))
      stages.push_back(at);
    return stages;
  }

  static std::string KeyOf(ProgressionPosition at) {
    return fmt::format("{}_{}_{}", at.world, at.scene, at.stage);
  }

  /// On a canvas of its own, above the game's.
  SceneObject& ShowAlone(const std::string& name) {
    // The former canvas goes at once, so references to a scene shown earlier are dead after this
    // call. On the first call there is none to destroy.
    if (m_canvas) m_canvas->DestroyNow();
    // The name is pasted into the JSON as it stands, so it must contain nothing that needs
    // escaping.
    m_canvas = stage.Show(R"({ "name": "Easel", "components": { "Canvas": { "order": 99 } },
                               "children": [ { "template": ")" +
                          name + R"(" } ] })");
    return *m_canvas->Children().front();
  }

  HomeScreenScene& ShowScene(ProgressionPosition at) {
    // World and scene are written as two hexadecimal digits: world 10, scene 1 gives
    // "World0A_Scene01". The keys above use decimal numbers instead.
    const std::string name = fmt::format("World{:02X}_Scene{:02X}", at.world, at.scene);
    return *ShowAlone(name).GetComponent<HomeScreenScene>();
  }

  /// The numbers of the things that stand in the picture "Now" or "Before", like "12".
  static std::string ThingsIn(const HomeScreenScene& scene, const std::string& picture) {
    std::string things;
    // The fixed ascending order lets callers compare the result with the first characters of
    // "1234".
    for (const char number : {'1', '2', '3', '4'})
      if (scene.Owner().Find("Stage/" + picture + "/Picture/Story/Thing" + number)->IsActive())
        things += number;
    return things;
  }

  static bool TakesTapsAway(const HomeScreenScene& scene) {
    return scene.Owner().Find("Stage/TapGuard")->IsActive();
  }

  static float ComicAlpha(const HomeScreenScene& scene) {
    return scene.Owner().Find("Stage/Comic")->GetComponent<Group>()->alpha;
  }

  Stage stage;

 private:
  Ref<SceneObject> m_canvas;
};

TEST_F(StoryArt, EveryStageHasItsOwnThingItsComicAndItsCaption) {
  stage.Start();
  const std::vector<ProgressionPosition> stages = AllStages();
  ASSERT_THAT(stages, testing::Not(IsEmpty()));

  // Collects the names that no two stages may share. Inserting a name a second time reports false
  // and fails the check.
  std::set<std::string> stagesOwn;
  for (const ProgressionPosition at : stages) {
    const std::string key = KeyOf(at);
    SCOPED_TRACE(key);
    // Resolves the name through the sprite manager first, so an asset counts as present under the
    // name the game would really load.
    const auto spriteOf = [&](const std::string& prefix, const std::string& suffix) {
      const std::string name = SpriteManager::instance().GetSpriteName(prefix + key + suffix);
      EXPECT_TRUE(Assets::Has(name)) << prefix << suffix;
      return name;
    };
    spriteOf("ObjectiveMarker_", "_Background");
    // The first three pictures of a strip merely have to exist and may recur in other stages; the
    // fourth must be unique.
    for (const char* shared : {"_1", "_2", "_3"}) spriteOf("ComicStrip_", shared);
    EXPECT_TRUE(stagesOwn.insert(spriteOf("ComicStrip_", "_4")).second);
    EXPECT_TRUE(stagesOwn.insert(spriteOf("ObjectiveMarker_", "_Icon")).second);
    EXPECT_TRUE(LocalizationManager::instance().HasPrefixedText("ComicsPanelText_", key));
  }
}

TEST_F(StoryArt, ASceneHoldsTheThingsOfTheStagesThatAreDone) {
  stage.Start();
  for (const ProgressionPosition at : AllStages()) {
    // One visit per scene is enough, since the inner loop goes through the scene's stages itself.
    if (at.stage != 1) continue;
    SCOPED_TRACE(KeyOf(at));
    HomeScreenScene& scene = ShowScene(at);
    const int stageCount = ProgressionManager::instance().GetStageCount(at.world, at.scene);
    EXPECT_EQ(int(scene.thoughtBubbleHolders.size()), stageCount);

    // With 2 stages done, stage 3 is played and "12" must stand in the picture. The last round
    // asks for one stage past the end, which must still succeed and show the full scene.
    for (int done = 0; done <= stageCount; ++done) {
      EXPECT_TRUE(scene.TryPlayStage(done + 1, /*revealStage=*/false));
      EXPECT_EQ(ThingsIn(scene, "Now"), std::string("1234", done));
    }
    EXPECT_TRUE(scene.TryPlayLevel());
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(StoryArt, AComicBeginsWithThePlaceAndWhatIsBackThere) {
  stage.Start();
  for (const ProgressionPosition at : AllStages()) {
    HomeScreenScene& scene = ShowScene(at);
    scene.TryPlayStage(at.stage, /*revealStage=*/true);
    std::string things;
    for (const auto& thing : scene.comicsPanel->place->Children())
      if (thing->IsActive()) things += thing->name.back();
    EXPECT_EQ(things, std::string("1234", at.stage - 1)) << KeyOf(at);
  }
}

TEST_F(StoryArt, ARevealShowsTheThingJustWonAndThenGivesWayToTheComic) {
  stage.Start();
  constexpr float ARRIVED = 0.5f;  // of the reveal
  for (const ProgressionPosition at : AllStages()) {
    // Nothing has been won before the very first stage, so it has no reveal; a test of its own
    // covers it below.
    if (at == ProgressionPosition()) continue;
    SCOPED_TRACE(KeyOf(at));
    HomeScreenScene& scene = ShowScene(at);
    const std::string state = HomeScreenScene::GetStateName(at.stage, /*revealStage=*/true, 3);
    // At stage 1 the thing just won is the fourth of the scene before, so it arrives in "Before".
    // At stage 3 it is thing 2 in "Now", which goes from "1" to "12".
    const std::string picture = at.stage == 1 ? "Before" : "Now";
    const int won = at.stage == 1 ? 4 : at.stage - 1;

    scene.targetAnimator->Play(state);
    EXPECT_EQ(ThingsIn(scene, picture), std::string("1234", won - 1));
    // Jumps straight to the middle of the state instead of waiting for it, so the check doesn't
    // depend on the animation's length.
    scene.targetAnimator->Play(state, 0, ARRIVED);
    EXPECT_EQ(ThingsIn(scene, picture), std::string("1234", won));
    EXPECT_EQ(ComicAlpha(scene), 0);
    EXPECT_TRUE(TakesTapsAway(scene));

    scene.targetAnimator->Play(state, 0, 1);
    // At the end the scene's own picture counts again, so stage 1 shows an empty one. The comic is
    // visible now and taps get through.
    EXPECT_EQ(ThingsIn(scene, "Now"), std::string("1234", at.stage - 1));
    EXPECT_EQ(ComicAlpha(scene), 1);
    EXPECT_FALSE(TakesTapsAway(scene));
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(StoryArt, ANewPlayerSeesTheComicAtOnce) {
  stage.Start();
  // The empty braces mean the first position. A reveal is requested, yet the comic must be there
  // without any time passing.
  HomeScreenScene& scene = ShowScene({});
  ASSERT_TRUE(scene.TryPlayStage(1, /*revealStage=*/true));
  EXPECT_EQ(ComicAlpha(scene), 1);
  EXPECT_FALSE(TakesTapsAway(scene));
}

TEST_F(StoryArt, QuillWearsOneFaceAtATime) {
  const std::string moods[] = {"Happy", "Sad", "Angry", "Neutral"};
  Animator& quill = *ShowAlone("Narrator_Default").GetComponentInChildren<Animator>();
  const auto shows = [&](const std::string& part) { return quill.Owner().Find("Body/" + part)->IsActive(); };

  for (const std::string& mood : moods) {
    quill.Play(mood);
    stage.Wait(1);
    for (const std::string& face : moods) EXPECT_EQ(shows(face), face == mood) << face << " while " << mood;
    // Exactly one pair of eyes may be active, since two equal answers would mean both or neither.
    EXPECT_NE(shows("Eyes"), shows("SmilingEyes")) << mood;
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

}  // namespace
