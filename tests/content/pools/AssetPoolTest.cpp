/*
 * Checks how the asset pools hand out objects made from templates, take them back and tell their
 * parts about it. The parts and rows defined here write what they hear into one shared list, whose
 * order the tests compare. The fixture provides the templates and clears that list, and the later
 * tests let a list of cells borrow from the pools and go down before, after or together with them.
 */
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/cells/BaseAssetPoolCellLayout.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Global because templates create the parts, so a test has no chance to hand them a list of its
// own.
std::vector<std::string> g_heard;

struct PooledPart : Component, IAssetPoolable {
  void AssetPoolAwake() override { g_heard.push_back("awake " + Owner().name); }
  void AssetPoolStart() override { g_heard.push_back("start " + Owner().name); }
  void AssetPoolRelease() override { g_heard.push_back("release " + Owner().name); }
  BOOST_DESCRIBE_CLASS(PooledPart, (Component), (), (), ())
};

struct PooledRowData : ICellData {
  std::string GetId() const override { return ""; }
};
struct PooledRow : BaseCell<PooledRowData> {
  void OnDestroyed() override { g_heard.push_back("destroyed " + Owner().name); }
  BOOST_DESCRIBE_CLASS(PooledRow, (BaseCell), (), (), ())
};
struct PooledList : BaseAssetPoolCellLayout<PooledRow, PooledRowData> {
  // All rows share one data object, since just their number matters here.
  void Fill(size_t rows) { PopulateCells(CellDatas(rows, std::make_shared<PooledRowData>())); }
  BOOST_DESCRIBE_CLASS(PooledList, (BaseAssetPoolCellLayout), (), (), ())
};

struct Pools : testing::Test {
  // Comes first because members are initialised in this order, and the pools and the board need a
  // running stage.
  Stage stage;
  AssetPoolManager& pools = AssetPoolManager::instance();
  SceneObject& board = SceneObject::Create("Board");

  Pools() {
    g_heard.clear();
    // Nothing leads out of Selected, so a token stays at scale 2 until its animator is reset. Glow
    // is inactive, to show that the hooks reach such children too.
    stage.Provide("data/animations/TestToken.json", R"({ "parameters": { "Select": false }, "states": {
      "Idle": { "to": { "Selected": "Select" } }, "Selected": { "clip": { "scale": [[0, 2]] } } } })");
    stage.Provide("data/templates/Token.json", R"({
      "components": { "PooledPart": {}, "Animator": { "controller": "TestToken" } },
      "children": [ { "name": "Glow", "active": false, "components": { "PooledPart": {} } } ] })");
    stage.Provide("data/templates/Row.json", R"({ "components": { "PooledRow": {} } })");
  }
  // Gives the token a parent of its own, for a token fresh from LoadAsset still hangs under its
  // inactive pool and does not show.
  SceneObject& Take() {
    SceneObject& token = *pools.LoadAsset("Token");
    token.SetParent(&board);
    return token;
  }
  PooledList& ShowList() {
    return *stage
                .Show(R"({ "components": { "VerticalGroup": {},
      "PooledList": { "layoutGroup": "", "cellTemplate": "Row" } } })")
                .GetComponent<PooledList>();
  }
};

}  // namespace

REGISTER_TYPE(PooledPart)
REGISTER_TYPE(PooledRow)
REGISTER_TYPE(PooledList)

TEST_F(Pools, HandOutTheOldestFirstAndEachOnlyOnce) {
  SceneObject &first = Take(), &second = Take();
  pools.ReleaseAsset(second);
  pools.ReleaseAsset(first);
  // Releasing twice must not put the token into the pool twice, or two users would get the same
  // object.
  pools.ReleaseAsset(first);
  EXPECT_EQ(pools.GetPoolCount("Token"), 2);
  EXPECT_EQ(first.Path(), "AssetPoolManager/(Pool) Token/Token");

  // second was released before first, so it is handed out first.
  EXPECT_EQ(pools.LoadAsset("Token"), &second);
  EXPECT_TRUE(second.IsActiveSelf() && !second.IsActive());
  EXPECT_EQ(pools.LoadAsset(Template<>("Token")), &first);
  const SceneObject* third = pools.LoadAsset("Token");
  EXPECT_TRUE(third != &first && third != &second);
  EXPECT_EQ(third->name, "Token");
}

TEST_F(Pools, TellAllPartsAndStartThemAFrameLaterWhateverHappens) {
  pools.ReleaseAsset(Take());
  EXPECT_THAT(std::exchange(g_heard, {}),
              ElementsAre("awake Token", "awake Glow", "release Token", "release Glow"));
  // The token is back in its pool before its first frame, and its start hooks are called
  // nevertheless.
  stage.Wait(1 / 60.f);
  EXPECT_THAT(g_heard, ElementsAre("start Token", "start Glow"));
}

TEST_F(Pools, GoByTheCurrentName) {
  SceneObject& token = Take();
  token.name = "Crown";
  pools.ReleaseAsset(token);
  EXPECT_EQ(pools.GetPoolCount("Token"), 0);
  EXPECT_EQ(pools.LoadAsset("Crown"), &token);
}

TEST_F(Pools, NeverHandOutWhatIsAboutToBeDestroyed) {
  SceneObject& token = Take();
  pools.ReleaseAsset(token);
  token.Destroy();
  // Destroy takes effect later, so the token is still in the pool at this moment and has to be
  // passed over.
  EXPECT_NE(pools.LoadAsset("Token"), &token);
}

TEST_F(Pools, ResetAnimators) {
  SceneObject& token = Take();
  token.GetComponent<Animator>()->SetBool("Select", true);
  stage.Wait(0.1f);
  ASSERT_EQ(token.placement.Scale().x, 2);

  pools.ReleaseAsset(token);
  // The pool holds nothing but this token, so it is the one handed out again.
  Take();
  stage.Wait(0.1f);
  EXPECT_EQ(token.GetComponent<Animator>()->CurrentState(), "Idle");
  EXPECT_EQ(token.placement.Scale().x, 1);
}

TEST_F(Pools, ADelayedReleaseWaitsInGameTime) {
  SceneObject &token = Take(), &doomed = Take();
  Clock::SetTimeScale(0.5f);
  pools.ReleaseAsset(token, 2);
  pools.ReleaseAsset(doomed, 2);
  // The release hooks run at once, and only the return to the pool is delayed.
  EXPECT_EQ(g_heard.back(), "release Glow");
  doomed.Destroy();
  // At half speed 2 seconds of game time take 4 seconds: the token is still out after 3.9 and back
  // after 4.1.
  stage.Wait(3.9f);
  EXPECT_TRUE(token.IsActive());
  stage.Wait(0.2f);
  EXPECT_EQ(pools.GetPoolCount("Token"), 1);
  EXPECT_TRUE(HasLogged("warning: Cannot add to pool; asset instance is null."));
}

TEST_F(Pools, ALateReturnDoesNotRobTheNextUser) {
  SceneObject& token = Take();
  pools.ReleaseAsset(token, 1);
  // The immediate release overtakes the delayed one, which must lapse. Otherwise it would take the
  // token away from whoever got it in the meantime.
  pools.ReleaseAsset(token);
  ASSERT_EQ(&Take(), &token);
  stage.Wait(2);
  EXPECT_EQ(token.Parent(), &board);
}

TEST_F(Pools, PrewarmOneOfEachWithoutHooks) {
  // The empty name is skipped, and the repeated one adds no second token.
  pools.StartRoutine(pools.PrewarmAssets({"Token", "", "Row", "Token"}));
  stage.Wait(0.1f);
  EXPECT_EQ(pools.GetPoolCount("Token"), 1);
  EXPECT_EQ(pools.GetPoolCount("Row"), 1);
  EXPECT_THAT(g_heard, IsEmpty());
}

TEST_F(Pools, WarnOfWhatTheyCannotFind) {
  EXPECT_FALSE(pools.LoadAsset(""));
  EXPECT_FALSE(pools.LoadAsset("Unicorn"));
  EXPECT_FALSE(pools.LoadAsset(Template<>()));
  EXPECT_FALSE(pools.LoadComponentAsset<PooledRow>(Template<PooledRow>()));
  EXPECT_FALSE(pools.LoadComponentAsset<PooledRow>("Token"));
  pools.ReleaseAsset(nullptr);
  for (const char* warning :
       {"Cannot load asset; asset name is null or empty.",
        "Unable to instantiate asset Unicorn; unable to find asset.", "Cannot load asset; template is null.",
        "Cannot load component asset PooledRow; componentInstance is null.",
        "Token does not have a PooledRow component."})
    EXPECT_TRUE(HasLogged(warning)) << warning;
}

TEST_F(Pools, AListReusesItsCellsAndLeavesThemToTheNext) {
  PooledList& list = ShowList();
  list.Fill(3);
  const Ref<PooledRow> first = list.GetCell(0);
  list.Fill(2);
  // Filling again keeps the cells in their places and returns just the surplus third one to the
  // pool.
  EXPECT_EQ(list.GetCell(0), first.get());
  EXPECT_EQ(list.Owner().ChildCount(), 2);

  list.Owner().Destroy();
  stage.Wait(0.1f);
  EXPECT_EQ(pools.GetPoolCount("Row"), 3);
  // Uses up all three pooled rows, so the first cell must be among them.
  ShowList().Fill(3);
  EXPECT_TRUE(first->IsActive());
}

TEST_F(Pools, AListLeavesItsCellsAloneWhileTheGameQuits) {
  PooledList& list = ShowList();
  list.Fill(2);
  // While the game quits, the cells are destroyed with their list instead of going back to the
  // pool.
  GameManager::quitting = true;
  list.Owner().DestroyNow();
  EXPECT_EQ(pools.GetPoolCount("Row"), 0);
}

TEST_F(Pools, AListThatOutlivesThemMakesNoNewOnes) {
  PooledList& list = ShowList();
  list.Fill(2);
  pools.Owner().DestroyNow();
  // Going down, the list must not call up a new pool manager just to return its cells.
  list.Owner().DestroyNow();
  EXPECT_FALSE(AssetPoolManager::exists());
}

TEST_F(Pools, CellsHearOfTheirEndWhenTheirListGoesDownTogetherWithThePools) {
  PooledList& list = ShowList();
  list.Fill(2);
  // The pools come before the list under the board. The rows can no longer be returned then, but
  // each still has to hear of its end exactly once.
  pools.Owner().SetParent(&board);
  list.Owner().SetParent(&board);
  board.DestroyNow();
  EXPECT_THAT(g_heard, ElementsAre("destroyed Row", "destroyed Row"));
}
