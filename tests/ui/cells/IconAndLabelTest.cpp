/*
 * Tests the small pieces that pair an icon with a text: a counter that runs towards a new amount,
 * a cell with an optional colour, and list rows made from configurations or rewards. The counter
 * tests let stage time pass and compare text, colour and scale part of the way through. The row
 * tests start in the lobby, have IconizedListHelper turn their input into cell data, and look at
 * that data or at a cell filled with it.
 */
#include "economy/resources/ResourceReward.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "modes/events/Events.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "stage/Stage.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/cells/IconAndLabelCell.h"
#include "ui/cells/IconizedListCell.h"
#include "ui/cells/IconizedListHelper.h"
#include "ui/cells/IconizedListItemConfig.h"
#include "ui/root/TrialScreens.h"

namespace {

// These match the colours in the counter's JSON below: blue for the label at rest, green while
// counting up and red while counting down. Change them together.
constexpr Color OWN{0, 0, 1}, UP{0, 1, 0}, DOWN{1, 0, 0};

struct IconsAndLabels : testing::Test {
  IconAndIntegerAmountBehaviour& ShowCounter() {
    return *stage
                .Show(R"({
      "components": { "IconAndIntegerAmountBehaviour": { "icon": "Icon", "label": "Text", "tweenAmount": true,
        "tweenIcon": true, "iconTweenScale": 2, "amountIncrementColor": "#00ff00", "amountDecrementColor": "#ff0000" } },
      "children": [ { "name": "Icon", "components": { "Image": {} } },
                    { "name": "Text", "components": { "Label": { "color": "#0000ff" } } } ] })")
                .GetComponent<IconAndIntegerAmountBehaviour>();
  }

  Stage stage;
};

TEST_F(IconsAndLabels, AnAmountShowsAtOnceAtFirstAndCountsFromThenOn) {
  auto& counter = ShowCounter();
  counter.RefreshAmount(1000);
  EXPECT_EQ(counter.labelText(), "1,000");

  // The count takes one second. At 0.5 the value is 1001.5 and at 0.95 it is 1002.85, shown as
  // 1,001 and 1,002, so fractions are cut off, not rounded.
  counter.RefreshAmount(1003);
  stage.Wait(0.5f);
  // Repeating the same target must not restart the count, or it would end too late for the checks
  // below.
  counter.RefreshAmount(1003);
  EXPECT_EQ(counter.labelText(), "1,001");
  EXPECT_EQ(counter.labelColor(), UP);
  // The icon is near its full scale of 2 half-way through and back at 1 when the count ends.
  EXPECT_GT(counter.iconScale().x, 1.9f);
  stage.Wait(0.45f);
  EXPECT_EQ(counter.labelText(), "1,002");
  stage.Wait(0.1f);
  EXPECT_EQ(counter.labelText(), "1,003");
  EXPECT_EQ(counter.labelColor(), OWN);
  EXPECT_EQ(counter.iconScale().x, 1);
}

TEST_F(IconsAndLabels, ANewAmountDuringACountStartsFromTheOldTarget) {
  auto& counter = ShowCounter();
  counter.RefreshAmount(500);
  counter.RefreshAmount(600);
  stage.Wait(0.1f);
  // The count has reached about 510, yet the next one starts from 600, the old target. A tenth of
  // the way down to 550 is 595, and the colour is that of a decrease.
  counter.RefreshAmount(550);
  stage.Wait(0.1f);
  EXPECT_NEAR(counter.currentAmount(), 595, 2);
  EXPECT_EQ(counter.labelColor(), DOWN);
  stage.Wait(1);
  EXPECT_EQ(counter.labelText(), "550");
  EXPECT_EQ(counter.labelColor(), OWN);
}

TEST_F(IconsAndLabels, TheAmountOfSomethingNewEndsACountAndShowsAtOnce) {
  auto& counter = ShowCounter();
  counter.RefreshAmount(500);
  counter.RefreshAmount(600);
  stage.Wait(0.1f);
  // Unlike RefreshAmount this sets the value without a count. The wait afterwards makes sure that
  // the old count no longer writes to the label.
  counter.SetAmount(0);
  EXPECT_EQ(counter.labelText(), "0");
  EXPECT_EQ(counter.labelColor(), OWN);
  stage.Wait(0.5f);
  EXPECT_EQ(counter.labelText(), "0");
  counter.RefreshAmount(100);
  EXPECT_EQ(counter.labelText(), "0") << "and counts from there";
}

TEST_F(IconsAndLabels, ACellKeepsItsOwnColourUnlessItIsGivenOne) {
  auto& cell = *stage.Show(R"({ "template": "IconAndLabelCell" })").GetComponent<IconAndLabelCell>();
  // A fully transparent colour still counts as one that was given, so it must not be mistaken for
  // a colour left unset.
  const Color own = cell.labelColor(), clear{1, 1, 1, 0};
  const auto data = std::make_shared<IconAndLabelCell::CellData>();
  cell.Populate(data);
  EXPECT_EQ(cell.labelColor(), own);
  data->labelColor = clear;
  cell.Populate(data);
  EXPECT_EQ(cell.labelColor(), clear);
}

TEST_F(IconsAndLabels, AConfiguredRowFollowsTheThemeOfTheRunningEvent) {
  // Row has a plain and a Frost text, while More and the icon exist for Frost alone. The row
  // therefore starts without icon and description and gains both with the event. The placeholder
  // is filled from the key Thing, which gives tea.
  stage.Provide("data/texts/DefaultStrings.csv",
                "Key,English\nRow,Plain {{what}}\nRow_Frost,Cold {{what}}\nMore_Frost,Brr\nThing,tea");
  stage.Provide("data/texts/Sprites.csv", "Key,Name\nRowIcon_Frost,Snowflake");
  StartInLobby(stage);
  auto& cell = *stage.Show(R"({ "template": "IconizedListCell" })").GetComponent<IconizedListCell>();
  const auto config = std::make_shared<IconizedListItemConfig>(
      IconizedListItemConfig{true, "RowIcon", "GemBlue", "Row", "More", {{"what", "Thing"}}});
  // The null entry is dropped, so index 0 is the real row.
  const std::vector<std::shared_ptr<IconizedListItemConfig>> configs{nullptr, config};
  // Makes the data anew at each call, because the theme is applied when the data is made.
  const auto show = [&] { cell.Populate(IconizedListHelper::GetCellDatas(configs).at(0)); };

  show();
  EXPECT_EQ(cell.nameText->GetText(), "Plain tea");
  EXPECT_FALSE(cell.iconImage->IsEnabled() || cell.descriptionText->IsActive());

  Events::Activate(stage, "Frost");
  show();
  EXPECT_EQ(cell.nameText->GetText(), "Cold tea");
  EXPECT_EQ(cell.iconImage->GetSprite()->name, "Snowflake");
  EXPECT_TRUE(cell.iconImage->IsEnabled() && cell.descriptionText->IsActive());
}

TEST_F(IconsAndLabels, ARowOfAResourceSaysOnlyItsAmountUnlessItHasATextOfItsOwn) {
  StartInLobby(stage);
  const auto worded = std::make_shared<ResourceReward>("Premium", 5);
  worded->localizationKey = "Accept";
  // Of three rewards the null one is skipped with a message, which leaves two rows. The first
  // shows its amount, 1,200; the second has a key of its own and shows that text instead.
  const auto rows = IconizedListHelper::GetCellDatas(
      Rewards{std::make_shared<ResourceReward>("Premium", 1200), nullptr, worded});
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0]->name, "1,200");
  EXPECT_TRUE(rows[0]->icon);
  EXPECT_EQ(rows[1]->name, worded->Localize(1));
  EXPECT_TRUE(HasLogged("Cannot get cell data; reward is null."));
}

}  // namespace
