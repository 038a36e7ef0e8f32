/*
 * Tests how a cell layout fills, sorts, refreshes and empties itself, alone and inside a dialog or
 * another cell. Small fruit types stand in for real data, and their ids are single letters, so a
 * whole list can be compared as one string. Fruits turns letters into data, the layout makes cells
 * from it, and Shown reads the ids back from the scene. A static delay makes cells slow to fill,
 * which lets tests interrupt a population half-way.
 */
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/cells/BaseCellLayoutCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"
#include "ui/cells/BaseVisibleCell.h"
#include "ui/dialogs/BaseDialogFrame.h"
#include "ui/root/ViewManager.h"

struct Fruit : ICellData {
  explicit Fruit(std::string name) : name(std::move(name)) {}
  std::string GetId() const override { return name; }

  std::string name;
};

class FruitCell : public BaseVisibleCell<Fruit> {
 public:
  // Static, so it holds for all cells and stays as a test leaves it. A test that depends on slow
  // cells sets it before it starts to populate.
  inline static double secondsToMake = 0;
  int redraws = 0;

  void Populate(std::shared_ptr<Fruit> fruit) override {
    BaseCell::Populate(fruit);
    // Keeps the thread busy for real, as costly work would, so the layout's routine notices the
    // time spent. With 0 the condition fails at once and nothing is delayed.
    for (const double done = Clock::RealTime() + secondsToMake; Clock::RealTime() < done;) continue;
  }
  // Compares ids as strings, so a cell without an id comes before one with a letter.
  int CompareTo(const FruitCell& other) const { return GetId().compare(other.GetId()); }

  BOOST_DESCRIBE_CLASS(FruitCell, (BaseVisibleCell), (), (), ())

 private:
  // Counts the redraws that really happen, which may be fewer than the calls of Refresh.
  void RefreshInternal() override { ++redraws; }
};
REGISTER_TYPE(FruitCell)

class FruitLayout : public BaseCellLayout<FruitCell, Fruit> {
  BOOST_DESCRIBE_CLASS(FruitLayout, (BaseCellLayout), (), (), ())
};
REGISTER_TYPE(FruitLayout)

class BasketCell : public BaseCellLayoutCell<Fruit, FruitLayout, FruitCell, Fruit> {
  BOOST_DESCRIBE_CLASS(BasketCell, (BaseCellLayoutCell), (), (), ())
};
REGISTER_TYPE(BasketCell)

class FruitDialog : public BaseCellLayoutDialog<FruitLayout, FruitCell, Fruit> {
  BOOST_DESCRIBE_CLASS(FruitDialog, (BaseCellLayoutDialog), (), (), ())
};
REGISTER_TYPE(FruitDialog)

namespace {

/// One for each letter; a blank stands for one without an id.
FruitLayout::CellDatas Fruits(std::string_view letters) {
  FruitLayout::CellDatas fruits;
  // The comparison gives the length: 1 makes a string of that letter, 0 for a blank makes an empty
  // id.
  for (char letter : letters) fruits.push_back(std::make_shared<Fruit>(std::string(letter != ' ', letter)));
  return fruits;
}

/// The ids as they stand on the screen.
std::string Shown(const FruitLayout& layout) {
  std::string ids;
  // Goes through the scene and not the layout's own list, so it also reveals a wrong order of the
  // objects. Cells already marked for destruction can still be found there and are left out.
  for (const FruitCell* cell : layout.Owner().GetComponentsInChildren<FruitCell>())
    if (!cell->Owner().IsBeingDestroyed()) ids += cell->GetId().empty() ? " " : cell->GetId();
  return ids;
}

class CellList : public testing::Test {
 protected:
  CellList() {
    // Peel starts active and Stone inactive, so a test can tell whether a cell that hides its
    // children later restores the state each one had.
    stage.Provide("data/templates/FruitCell.json", R"({
      "components": { "Image": {}, "FruitCell": { "spriteRenderer": "" } },
      "children": [ { "name": "Peel" }, { "name": "Stone", "active": false } ] })");
    stage.Provide("data/templates/FruitList.json", R"({ "components": {
      "VerticalGroup": {}, "FruitLayout": { "layoutGroup": "", "cellTemplate": "FruitCell" } } })");
  }
  FruitLayout& ShowList() {
    return *stage.Show(R"({ "template": "FruitList" })").GetComponent<FruitLayout>();
  }

  Stage stage;
};

TEST_F(CellList, ShowsEachIdOnceInTheOrderOfItsCells) {
  auto& list = ShowList();
  list.PopulateCells(Fruits("xy"));
  // Replaces x and y. Of the six fruits the second a is refused, while both blanks stay, as an
  // empty id does not count as a duplicate. Sorted, the blanks take 0 and 1, a is 2, b is 3 and c
  // is 4.
  list.PopulateCells(Fruits("c ab a"));

  EXPECT_EQ(Shown(list), "  abc");
  EXPECT_EQ(CountLogged("Cannot add cell; cell panel already contains a."), 1);
  EXPECT_THAT(list.GetCellIds(), testing::UnorderedElementsAre("a", "b", "c"));
  EXPECT_EQ(list.GetCellIndexOf(list.GetCell("b")), 3);
  EXPECT_EQ(list.GetCell(4), list.GetCell("c"));
  // All four lookups run, since each one before the last gives null. Just the empty id leads to
  // the message counted below.
  EXPECT_FALSE(list.GetCell(-1) || list.GetCell(5) || list.GetCell("x") || list.GetCell(""));
  EXPECT_EQ(CountLogged("Cannot get cell; cellId is null or empty."), 1);

  list.SortCells([](const FruitCell& first, const FruitCell& second) { return second.CompareTo(first); });
  EXPECT_EQ(Shown(list), "cba  ");
}

TEST_F(CellList, ForgetsCellsThatAreRemovedOrDestroyed) {
  auto& list = ShowList();
  list.PopulateCells(Fruits("bcd"));
  list.RemoveCell("c", false);
  // Destroys b behind the layout's back, while c was removed through it. Both ids must be free
  // again, so of d, c and b two are added and d is refused. Refreshing and sorting must then cope
  // with the cell that vanished.
  list.GetCell("b")->Owner().DestroyNow();
  EXPECT_EQ(list.AddCells(Fruits("dcb")).size(), 2u);
  list.RefreshCells();
  list.SortCells();
  EXPECT_EQ(Shown(list), "bcd");

  list.RemoveCells(list.GetCells(), false);
  EXPECT_EQ(Shown(list), "");
  EXPECT_TRUE(list.GetCellIds().empty());
}

TEST_F(CellList, WhatIsMissingOnlyWarns) {
  auto& list = ShowList();
  // One warning each for missing data, a missing template and a missing group, which makes the
  // three counted below.
  EXPECT_FALSE(list.AddCell(nullptr));
  list.cellTemplate = {};
  EXPECT_TRUE(list.AddCells(Fruits("a")).empty());
  list.layoutGroup = nullptr;
  EXPECT_TRUE(list.AddCells(Fruits("a")).empty());
  EXPECT_EQ(list.GetCellCount(), 0);
  EXPECT_EQ(CountLogged("warning: Cannot"), 3);

  // This cell has no layout assigned, so each of its four calls has to warn and return an empty
  // answer.
  auto& basket = list.Owner().AddComponent<BasketCell>();
  basket.PopulateCells(Fruits("a"));
  EXPECT_EQ(basket.GetCellCount(), 0);
  EXPECT_EQ(basket.GetCellIndexOf(nullptr), -1);
  EXPECT_TRUE(basket.SortCells().empty());
  EXPECT_EQ(CountLogged("; cellLayout is null."), 4);
}

TEST_F(CellList, ASlowPopulationGivesFramesBackAndIsNotDisturbed) {
  auto& list = ShowList();
  FruitCell::secondsToMake = 0.04;
  list.StartPopulateCellsRoutine(Fruits("edcba"));
  // The first step runs within the call itself. It makes two cells of 0.04 seconds each before it
  // yields, and they stand in the order of the data, as sorting comes at the end.
  EXPECT_EQ(Shown(list), "ed");

  // A refresh must not redraw cells while the list is filling, and a second start is refused, so z
  // never shows up.
  list.RefreshCells();
  list.StartPopulateCellsRoutine(Fruits("z"));
  EXPECT_TRUE(HasLogged("routine is already running."));
  stage.WaitUntil([&] { return !list.populating(); }, "the list");
  EXPECT_EQ(Shown(list), "abcde");
  EXPECT_EQ(list.GetCell("e")->redraws, 0);
}

TEST_F(CellList, APopulationThatWasCutOffBeginsAnewUnlessTheListWasFilledSince) {
  // What happens while the list is inactive, and what it must show after it is active again. An
  // interrupted population starts over unless later content, even an empty list, has replaced it.
  const std::pair<std::function<void(FruitLayout&)>, std::string> cases[] = {
      {[](FruitLayout&) {}, "abcde"},
      {[](FruitLayout& list) { list.PopulateCells(Fruits("z")); }, "z"},
      {[](FruitLayout& list) { list.StartPopulateCellsRoutine(Fruits("yx")); }, "xy"},
      {[](FruitLayout& list) { list.ClearCells(); }, ""}};
  FruitCell::secondsToMake = 0.04;
  for (const auto& [meanwhile, shown] : cases) {
    auto& list = ShowList();
    list.StartPopulateCellsRoutine(Fruits("edcba"));
    list.SetActive(false);
    meanwhile(list);
    list.SetActive(true);
    stage.Wait(0.2f);
    EXPECT_EQ(Shown(list), shown);

    // A finished population must not run again on activation, which would put a new cell in place
    // of this one. For the cleared list both sides are null.
    const Ref<FruitCell> first = list.GetCell(0);
    list.SetActive(false);
    list.SetActive(true);
    EXPECT_EQ(first, list.GetCell(0)) << "one that has ended is not repeated";
  }
}

TEST_F(CellList, ADialogWaitsForItsCellsWithOnlyItsCloseButtonUsableHoweverItIsInterrupted) {
  stage.Provide("data/templates/FruitDialog.json", R"({
    "components": { "FruitDialog": { "frameTemplate": "DialogFrame", "cellLayout": "List" } },
    "children": [ { "name": "List", "template": "FruitList" }, { "name": "Eat", "template": "TealButton" } ] })");
  stage.Start();
  FruitCell::secondsToMake = 0.04;
  auto& dialog = *ViewManager::instance().StackDialog<FruitDialog>(false);
  const auto& eat = stage.Find<Button>("FruitDialog/Eat");

  // While the cells are made, the list is hidden, the spinner shows and the dialog's own button is
  // locked, but the close button keeps working.
  dialog.StartPopulateCellsRoutine(Fruits("edcba"), true, true);
  EXPECT_FALSE(dialog.cellLayout->IsActive() || eat.IsInteractable());
  EXPECT_TRUE(dialog.frame->spinner->IsActive() && dialog.frame->closeButton->IsInteractable());

  // Hiding stops the routine, and time passing does not finish it. Showing the dialog again has to
  // start it anew and, at its end, free the button and hide the spinner.
  dialog.Hide();  // as another dialog would, half-way
  stage.Wait(0.2f);
  dialog.Show(/*isUnstacking=*/true);
  stage.WaitUntil([&] { return !dialog.populating(); }, "the dialog's list");
  EXPECT_EQ(Shown(*dialog.cellLayout), "abcde");
  EXPECT_TRUE(eat.IsInteractable());
  EXPECT_FALSE(dialog.frame->spinner->IsActive());
}

TEST_F(CellList, ACellOffTheScreenIsRedrawnOnceWhenItComesBack) {
  auto& list = ShowList();
  FruitCell& cell = *list.AddCell(std::make_shared<Fruit>("a"));
  std::string told;
  cell.becameVisible.Add([&](auto&) { told += "seen "; });
  cell.becameInvisible.Add([&](auto&) { told += "gone "; });
  stage.Wait(0.1f);

  // Moves the list far out of sight. One refresh comes before the cell can notice and one after,
  // and neither may redraw it; together they lead to a single redraw on its return.
  list.Place().SetAnchoredPosition({0, 5000});
  cell.Refresh();
  stage.Wait(0.1f);
  cell.Refresh();
  EXPECT_EQ(cell.redraws, 0);
  EXPECT_FALSE(stage.Find("Peel").IsActive());

  list.Place().SetAnchoredPosition({});
  stage.Wait(0.1f);
  EXPECT_EQ(cell.redraws, 1);
  EXPECT_TRUE(stage.Find("Peel").IsActive());
  // Stone was inactive from the start, so coming back must not switch it on.
  EXPECT_FALSE(stage.Find("Stone").IsActive());
  EXPECT_EQ(told, "seen gone seen ");
}

}  // namespace
