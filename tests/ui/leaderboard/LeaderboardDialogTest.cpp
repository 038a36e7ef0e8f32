/*
 * Checks a leaderboard from the choice of its rows up to the dialog that shows them. The first
 * test hands made-up entries to GetLeaderboardRows, and the tests on the fixture run
 * SampleLeaderboardDialog on the boards of LeaderboardManager. There a score is sent, time is
 * passed on the stage, and the reads noted by the fixture are compared with what the dialog shows
 * and where it is scrolled to.
 */
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/dialogs/BaseDialogFrame.h"
#include "ui/leaderboard/LeaderboardPlayerInfoPanel.h"
#include "ui/leaderboard/SampleLeaderboard.h"
#include "ui/root/TrialScreens.h"
#include "ui/root/ViewManager.h"

namespace {

std::shared_ptr<LeaderboardEntryModel> Row(int position) {
  auto row = std::make_shared<LeaderboardEntryModel>();
  row->position = position;
  // The id is the position as text, so a test can name the player by rank alone.
  row->playFabId = std::to_string(position);
  row->displayName = "<b>Bold";
  return row;
}

// Both ends are included. A last below first gives an empty list and not a null one, as Ranks(1,
// 0) does for the empty board.
LeaderboardEntries Ranks(int first, int last) {
  auto rows = std::make_shared<LeaderboardEntries::element_type>();
  for (int position = first; position <= last; ++position) rows->push_back(Row(position));
  return rows;
}

TEST(LeaderboardRows, AreTheTopPageAndThePlayersNeighboursWithNoRankTwice) {
  // The top page is ranks 1 to 3. Neighbours 5 to 7 leave rank 4 out, so a spacer stands in the
  // gap, while 4 to 6 join on without one and 2 to 6 add only 4, 5 and 6. A player at rank 3 is
  // already on the top page, so not even neighbour 4 is added.
  const struct {
    int from, to, player;
    std::string rows;  // 0 is the spacer
  } cases[] = {{6, 8, 7, "1 2 3 0 6 7 8"}, {5, 7, 6, "1 2 3 0 5 6 7"}, {4, 6, 5, "1 2 3 4 5 6"},
               {2, 6, 4, "1 2 3 4 5 6"},   {2, 4, 3, "1 2 3"},         {6, 8, 0, "1 2 3"}};
  for (const auto& [from, to, player, expected] : cases) {
    LeaderboardModel board;
    board.globalEntries = Ranks(1, 3);
    board.aroundPlayerEntries = Ranks(from, to);
    // A player of 0 stands for somebody without an entry, who sees the top page alone.
    if (player) board.currentUserEntry = Row(player);
    std::vector<int> positions;
    for (const auto& row : GetLeaderboardRows(board, std::to_string(player)))
      positions.push_back(row->position);
    EXPECT_EQ(fmt::format("{}", fmt::join(positions, " ")), expected);
  }
}

struct LeaderboardView : testing::Test {
  LeaderboardView() {
    StartInLobby(stage);
    // Both events write to the same string, so it shows the order of the reads as well as their
    // number.
    LeaderboardManager::getGlobalLeaderboardSuccessEvent.Add(ears,
                                                             [this](const std::string&) { reads += "top "; });
    LeaderboardManager::getAroundPlayerLeaderboardSuccessEvent.Add(
        ears, [this](const std::string&) { reads += "around "; });
  }
  static LeaderboardManager& Boards() { return LeaderboardManager::instance(); }
  SampleLeaderboardDialog& Open() {
    ViewManager::instance().CloseAllDialogs(false);
    // Cleared between the closing of the old dialogs and the opening of the new one, so that reads
    // holds only what this opening caused.
    reads.clear();
    auto& dialog = SampleLeaderboardDialog::Open(stage, "Sample");
    stage.Wait(0.5f);
    return dialog;
  }

  Stage stage;
  std::string reads;
  Object ears;  // what it hears ends with the test
};

TEST_F(LeaderboardView, ReadsOnlyWhatIsMissingOrOutOfDate) {
  // The rows around the player are fetched ahead, which leaves only the top for the first opening
  // to read.
  Boards().QueueGetAroundPlayerLeaderboard("Sample", 5);
  stage.Wait(0.5f);
  Open();
  EXPECT_EQ(reads, "top ");
  EXPECT_EQ(Open().GetCellCount(), 10);
  EXPECT_EQ(reads, "");

  Boards().UpdateLeaderboard("Sample", 1);
  // A new score puts both lists out of date, but they are read again only once the waiting period
  // after the update is over.
  stage.Wait(Boards().GetAfterUpdateWaitPeriod() + 0.5f);
  Open();
  EXPECT_EQ(reads, "top around ");
}

TEST_F(LeaderboardView, ScrollsToThePlayerEvenIfTheRowsArriveWhileItIsHidden) {
  Boards().UpdateLeaderboard("Sample", 1);
  stage.Wait(0.5f);
  auto& dialog = SampleLeaderboardDialog::Open(stage, "Sample");
  EXPECT_TRUE(dialog.frame->spinner->IsActive());
  EXPECT_FALSE(dialog.frame->closeButton->IsInteractable());
  // The rows arrive during the half second in which the dialog is hidden, so the scrolling has to
  // be made up for when it is shown again.
  dialog.SetDialogActive(false);
  stage.Wait(0.5f);
  dialog.SetDialogActive(true);
  stage.Wait(0.1f);

  EXPECT_FALSE(dialog.frame->spinner->IsActive());
  // Cells 0 to 9 are the top 10, so the spacer before the player's neighbours is cell 10.
  EXPECT_TRUE(dialog.GetCell(10)->IsSpacer());
  const SampleLeaderboardCell& own = *dialog.GetCell(PlayFabManager::instance().playFabId);
  EXPECT_TRUE(dialog.scrollRect->Place().Contains(own.Place().Position()));
  EXPECT_EQ(own.nameText->GetColor(), own.highlightColor);
  EXPECT_TRUE(own.highlightGlow->IsActive());
  EXPECT_FALSE(dialog.GetCell(0)->highlightGlow->IsActive());
  // Cell 2 is rank 3, the last with an icon. Cell 3 is rank 4 and has none.
  EXPECT_EQ(dialog.GetCell(2)->positionIcon->GetSprite()->name, "RankBronze");
  EXPECT_FALSE(dialog.GetCell(3)->positionIcon->IsActive());
}

TEST_F(LeaderboardView, StaysWhereThePlayerReadsWhenTheGameReadsTheBoardAgain) {
  Boards().UpdateLeaderboard("Sample", 1);
  stage.Wait(0.5f);
  auto& view = *Open().scrollRect;
  // A place well above the player's own row, which lies in the lower half, as the last check
  // shows. A jump back to the player would therefore be noticed.
  view.SetNormalisedPosition({0, 0.8f});
  const float place = view.NormalisedPosition().y;
  reads.clear();
  Boards().QueueGetAroundPlayerLeaderboard("Sample", 5);
  stage.Wait(0.5f);
  EXPECT_EQ(reads, "around ");
  EXPECT_NEAR(view.NormalisedPosition().y, place, 0.01f);

  // Just over a minute, after which the refresh button can be pressed again.
  stage.Wait(61);
  stage.Tap("RefreshButton").Wait(0.5f);
  EXPECT_LT(view.NormalisedPosition().y, 0.5f) << "asked for, they begin at the player again";
}

TEST_F(LeaderboardView, ScrollsToThePlayerWhoseFirstScoreArrivesWhileItIsOpen) {
  auto& dialog = Open();
  ASSERT_FALSE(dialog.GetCell(PlayFabManager::instance().playFabId));
  Boards().UpdateLeaderboard("Sample", 1);
  stage.Wait(0.5f);
  Boards().QueueGetAroundPlayerLeaderboard("Sample", 5);
  stage.Wait(0.5f);
  const SampleLeaderboardCell& own = *dialog.GetCell(PlayFabManager::instance().playFabId);
  EXPECT_TRUE(dialog.scrollRect->Place().Contains(own.Place().Position()));
}

TEST_F(LeaderboardView, CanBeRefreshedOnceAMinuteHoweverOftenItIsOpened) {
  Open();
  // 550 frames of 0.1 seconds make 55, and the half second in Open still leaves the minute
  // unfinished. The 6 seconds after the first check carry it past 60. Opening the dialog again
  // must not start the count anew.
  for (int second = 0; second < 550; ++second) PlayFrame({}, 0.1);
  auto& dialog = Open();
  EXPECT_FALSE(dialog.refreshButton->IsInteractable());
  stage.Wait(6);
  stage.Tap(*dialog.refreshButton).Wait(0.5f);
  EXPECT_EQ(reads, "top around ");
  EXPECT_FALSE(dialog.refreshButton->IsInteractable());
}

TEST_F(LeaderboardView, AnEmptyBoardSaysSo) {
  const auto board = Boards().GetLeaderboard("Sample", /*createIfEmpty=*/true);
  board->globalEntries = board->aroundPlayerEntries = Ranks(1, 0);
  EXPECT_TRUE(Open().emptyNotice->IsActive());
}

TEST_F(LeaderboardView, ThePlayersPanelShowsTheWayTheRankHasMoved) {
  auto& panel = Template<LeaderboardPlayerInfoPanel>("LeaderboardPlayerInfoPanel").Copy();
  const auto change = [&](int lastPosition) -> std::string {
    // The rank is now 12. From 15 it has risen by 3 and from 10 it has fallen by 2, while 12 shows
    // a 0 without an arrow. A last position of -1 means that there is nothing to compare with, and
    // the whole container is hidden.
    panel.Populate(Row(12), lastPosition);
    if (!panel.positionChangeContainer->IsActive()) return "";
    // A bool as the count gives the arrow once or not at all.
    return std::string(panel.positionUpIcon->IsActive(), '^') +
           std::string(panel.positionDownIcon->IsActive(), 'v') + panel.positionChangeLabel->GetText();
  };
  for (const auto& [lastPosition, shown] : {std::pair{15, "^3"}, {10, "v2"}, {12, "0"}, {-1, ""}})
    EXPECT_EQ(change(lastPosition), shown);
  EXPECT_EQ(panel.positionLabel->GetText(), "#12");
}

}  // namespace
